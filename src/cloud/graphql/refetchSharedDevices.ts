/*
 * Refetches the shared device list wherever an active query shows it.
 */
import type { ApolloClient } from '@apollo/client';
import { refetchActiveQuery } from './refetchActiveQuery';

export const refetchSharedDevices = (client: ApolloClient): void =>
  refetchActiveQuery(client, 'GetSharedDevices');
