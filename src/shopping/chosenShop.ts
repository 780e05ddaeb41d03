import { useSyncExternalStore } from 'react';
import { showSettingFailure } from '@/devices/settings/showSettingFailure';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';

interface Choice {
  basketId: string;
  platformId: string;
}

let latest: Choice | undefined;
const listeners = new Set<() => void>();

function keep(choice: Choice | undefined): void {
  latest = choice;
  for (const listener of listeners) listener();
}

function listen(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/**
 * Keeps a shop as the person's own. For this basket it holds in any case: where the service refuses to remember it, only the next
 * basket begins with the old one, and the person hears of it.
 */
export function chooseShop(choice: Choice): void {
  const store = getStore();
  keep(choice);
  store.dispatch(
    authActionCreators.updateUserSettings({ shopping: { preferred_platform_id: choice.platformId } }),
  );
  const stop = store.subscribe(() => {
    const request = store.getState().Auth.updateUserSettingsState;
    if (request?.loading) return;
    stop();
    if (request?.error) showSettingFailure(request.error);
    else if (latest === choice) keep(undefined);
  });
}

/** The shop that the person wants for a basket, if they have chosen one. */
export function useWantedShop(basketId: string): string | undefined {
  const choice = useSyncExternalStore(listen, () => latest);
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  return choice?.basketId === basketId ? choice.platformId : preferredId;
}
