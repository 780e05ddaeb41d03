import { useEffect } from 'react';
import { watchInvalidAccount } from '@/account/invalidAccount';
import { type AppStore, getStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { userIdSelector } from '@/state/auth/selectors';

/**
 * Signs out users whose account is no longer valid. Begins with the first signed-in user, so that new users don't have
 * to wait for the identity provider's library.
 */
function watchAccount(store: AppStore): () => void {
  let stop: (() => void) | undefined;
  const begin = (userId: string | undefined) => {
    if (userId) stop ??= watchInvalidAccount();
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
