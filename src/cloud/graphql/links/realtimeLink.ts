import { ApolloLink } from '@apollo/client';
import { print } from 'graphql';
import { Observable } from 'rxjs';
import { config } from '@/base/config';
import { RealtimeConnection, type SubscriptionRequest } from '@/cloud/graphql/realtime/RealtimeConnection';
import { getAuthToken } from '@/cloud/identityToken';

const gaps = new Set<() => void>();

/** Hears that subscriptions run again after a gap, whose events are lost; answers how to stop. */
export function onRealtimeGap(listener: () => void): () => void {
  gaps.add(listener);
  return () => void gaps.delete(listener);
}

const starts = new Set<(request: SubscriptionRequest) => void>();

/** Hears of each subscription that has begun, for those who must not miss what happened just before; answers how to stop. */
export function onRealtimeStart(listener: (request: SubscriptionRequest) => void): () => void {
  starts.add(listener);
  return () => void starts.delete(listener);
}

const connection = new RealtimeConnection({
  get endpoint() {
    return config.GRAPHQL_ENDPOINT;
  },
  getToken: getAuthToken,
  onGap() {
    for (const listener of gaps) listener();
  },
  onStart(request) {
    for (const listener of starts) listener(request);
  },
});

export const realtimeLink = new ApolloLink(
  ({ query, variables }) =>
    new Observable((subscriber) => connection.subscribe({ query: print(query), variables }, subscriber)),
);
