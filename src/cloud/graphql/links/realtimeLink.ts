import { ApolloLink } from '@apollo/client';
import { print } from 'graphql';
import { Observable } from 'rxjs';
import { config } from '@/base/config';
import { RealtimeConnection, type SubscriptionRequest } from '@/cloud/graphql/realtime/RealtimeConnection';
import { getAuthToken } from '@/cloud/identityToken';
import { getStore } from '@/state/access/store';
import { netInfoSelector } from '@/state/network/selectors';

const reconnectListeners = new Set<() => void>();

/**
 * Calls the listener when subscriptions resume after an interruption, during which events were lost. Returns a function
 * that stops listening.
 */
export function onRealtimeReconnect(listener: () => void): () => void {
  reconnectListeners.add(listener);
  return () => void reconnectListeners.delete(listener);
}

const startListeners = new Set<(request: SubscriptionRequest) => void>();

/**
 * Calls the listener when a subscription starts, so that it can load what happened just before. Returns a function that
 * stops listening.
 */
export function onRealtimeStart(listener: (request: SubscriptionRequest) => void): () => void {
  startListeners.add(listener);
  return () => void startListeners.delete(listener);
}

const connection = new RealtimeConnection({
  get endpoint() {
    return config.GRAPHQL_ENDPOINT;
  },
  getToken: getAuthToken,
  onMissedEvents() {
    for (const listener of reconnectListeners) listener();
  },
  onStart(request) {
    for (const listener of startListeners) listener(request);
  },
});

/** Renews the connection when the internet is back. Returns a function that stops this. */
function reconnectWhenOnline(): () => void {
  const store = getStore();
  const isReachable = () => netInfoSelector(store.getState()).isInternetReachable;
  let wasOffline = isReachable() === false;
  return store.subscribe(() => {
    const isOnlineAgain = wasOffline && isReachable() === true;
    wasOffline = !isOnlineAgain && (wasOffline || isReachable() === false);
    if (isOnlineAgain) connection.reconnect();
  });
}

let subscribers = 0;
let stopFollowing: (() => void) | undefined;

export const realtimeLink = new ApolloLink(
  ({ query, variables }) =>
    new Observable((subscriber) => {
      const stop = connection.subscribe({ query: print(query), variables }, subscriber);
      subscribers += 1;
      stopFollowing ??= reconnectWhenOnline();
      return () => {
        stop();
        subscribers -= 1;
        if (subscribers > 0) return;
        stopFollowing?.();
        stopFollowing = undefined;
      };
    }),
);
