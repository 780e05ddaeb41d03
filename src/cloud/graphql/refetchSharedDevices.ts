import type { ApolloClient } from '@apollo/client';
import { refetchActive } from './refetchActive';

export const refetchSharedDevices = (client: ApolloClient): void => refetchActive(client, 'GetSharedDevices');
