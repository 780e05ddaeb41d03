import { useEffect } from 'react';
import { liveActivities } from '@/platform/liveActivities';
import { type AppStore, getStore } from '@/state/access/store';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';
import { watchState } from './watchState';

/** Tells the users service with which token the cloud starts live activities here. Answers how to stop. */
export function watchLiveActivityToken(store: AppStore): () => void {
  const { dispatch, getState } = store;
  let subscription: { remove(): void } | undefined;
  // A new subscription also hears the present token, which a new registration lacks.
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
