import { useEffect } from 'react';
import { watchLostAccount } from '@/account/lostAccount';
import { type AppStore, getStore } from '@/state/access/store';
import { userIdSelector } from '@/state/auth/selectors';
import { watchState } from './watchState';

/** Begins with the first user, since a person who is new here needn't wait for the identity provider's kit. */
function watchAccount(store: AppStore): () => void {
  let stop: (() => void) | undefined;
  const begin = (userId: string | undefined) => {
    if (userId) stop ??= watchLostAccount();
  };
  const stopWaiting = watchState(store, userIdSelector, begin);
  begin(userIdSelector(store.getState()));
  return () => {
    stopWaiting();
    stop?.();
  };
}

export function useAccountEvent(): void {
  useEffect(() => watchAccount(getStore()), []);
}
