import type { ApolloClient } from '@apollo/client';
import { refetchActive } from './refetchActive';

/** Brings the lists of shared appliances up to date that somebody is reading. */
export const refetchSharedDevices = (client: ApolloClient): void => refetchActive(client, 'GetSharedDevices');
