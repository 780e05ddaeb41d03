import { ApolloLink } from '@apollo/client';
import { print } from 'graphql';
import { Observable } from 'rxjs';
import { config } from '@/base/config';
import { RealtimeConnection } from '@/cloud/graphql/realtime/RealtimeConnection';
import { getAuthToken } from '@/cloud/identityToken';

const connection = new RealtimeConnection({ endpoint: config.GRAPHQL_ENDPOINT, getToken: getAuthToken });

export const realtimeLink = new ApolloLink(
  ({ query, variables }) =>
    new Observable((subscriber) => connection.subscribe({ query: print(query), variables }, subscriber)),
);
