import { ApolloLink } from '@apollo/client';
import { print } from 'graphql';
import { Observable } from 'rxjs';
import { config } from '@/base/config';
import { RealtimeConnection, type SubscriptionRequest } from '@/cloud/graphql/realtime/RealtimeConnection';
import { getAuthToken } from '@/cloud/identityToken';
import { getStore } from '@/state/access/store';
import { netInfoSelector } from '@/state/network/selectors';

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

/** Renews the connection whenever the internet is back. Answers how to stop. */
function followNetwork(): () => void {
  const store = getStore();
  const isReachable = () => netInfoSelector(store.getState()).isInternetReachable;
  let wasAway = isReachable() === false;
  return store.subscribe(() => {
    const isBack = wasAway && isReachable() === true;
    wasAway = !isBack && (wasAway || isReachable() === false);
    if (isBack) connection.renew();
  });
}

let subscribers = 0;
let stopFollowing: (() => void) | undefined;

export const realtimeLink = new ApolloLink(
  ({ query, variables }) =>
    new Observable((subscriber) => {
      const stop = connection.subscribe({ query: print(query), variables }, subscriber);
      subscribers += 1;
      stopFollowing ??= followNetwork();
      return () => {
        stop();
        subscribers -= 1;
        if (subscribers > 0) return;
        stopFollowing?.();
        stopFollowing = undefined;
      };
    }),
);
