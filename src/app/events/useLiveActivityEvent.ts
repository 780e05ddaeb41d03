import { useEffect } from 'react';
import { liveActivities } from '@/platform/liveActivities';
import { type AppStore, getStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

/**
 * Sends the users service the token with which the cloud starts live activities. Returns a function that stops
 * watching.
 */
export function watchLiveActivityToken(store: AppStore): () => void {
  const { dispatch, getState } = store;
  let subscription: { remove(): void } | undefined;
  // Subscribe again whenever this phone's client id changes. A new listener receives the current token, which must be
  // sent for the new id as well.
  const listen = () => {
    subscription?.remove();
    subscription = liveActivities.onPushToStartTokenUpdate(({ token: pushToStartToken }) => {
      const clientId = clientIdSelector(getState());
      if (clientId) dispatch(userClientActionCreators.updateUserClient({ clientId, pushToStartToken }));
    });
  };
  const stopWatching = watchState(store, clientIdSelector, listen);
  listen();
  return () => {
    stopWatching();
    subscription?.remove();
  };
}

export function useLiveActivityEvent(): void {
  useEffect(() => watchLiveActivityToken(getStore()), []);
}
