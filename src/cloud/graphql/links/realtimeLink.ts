import { ApolloLink } from '@apollo/client';
import { print } from 'graphql';
import { Observable } from 'rxjs';
import { config } from '@/base/config';
import { RealtimeConnection } from '@/cloud/graphql/realtime/RealtimeConnection';
import { getAuthToken } from '@/cloud/identityToken';

const gaps = new Set<() => void>();

/** Hears that subscriptions run again after a gap, whose events are lost; answers how to stop. */
export function onRealtimeGap(listener: () => void): () => void {
  gaps.add(listener);
  return () => void gaps.delete(listener);
}

const connection = new RealtimeConnection({
  get endpoint() {
    return config.GRAPHQL_ENDPOINT;
  },
  getToken: getAuthToken,
  onGap() {
    for (const listener of gaps) listener();
  },
});

export const realtimeLink = new ApolloLink(
  ({ query, variables }) =>
    new Observable((subscriber) => connection.subscribe({ query: print(query), variables }, subscriber)),
);
