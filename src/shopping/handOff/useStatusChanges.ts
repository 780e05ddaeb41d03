import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Basket, BasketInput } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { useClient } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { ACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { loadCurrentBasket, updateBasket } from '@/shopping/updateBasket';
import { useAppSelector } from '@/state/access/hooks';
import { userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';

interface StatusChange {
  basketId: string;
  status: BasketStatus;
}

const hasHappened = (basket: Basket | null, { basketId, status }: StatusChange) =>
  basket?.basket_id !== basketId || basket.status === status;

/** Tells the service what became of a basket, until it has heard it. */
export function useStatusChanges(basketId: string) {
  const client = useClient();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const [running, setRunning] = useState(0);
  const [error, setError] = useState<string>();
  /** The latest change, until the service has taken it. */
  const owed = useRef<StatusChange>(undefined);
  const last = useRef<Promise<void>>(Promise.resolve());

  async function update(id: string, change: BasketInput) {
    setRunning((count) => count + 1);
    try {
      return await updateBasket(client, id, change);
    } finally {
      setRunning((count) => count - 1);
    }
  }

  /** Before the visit to the shop a basket may stay at its old shop, so nobody hears of a failure. */
  async function movePreferred(basket: Pick<Basket, 'basket_id' | 'platform'>): Promise<void> {
    if (!preferredId || basket.platform?.platform_id === preferredId) return;
    await update(basket.basket_id, { platform_id: preferredId }).catch(() => undefined);
  }

  const isAnotherBasket = (id: string) =>
    loadCurrentBasket(client).then(
      (basket) => basket?.basket_id !== id,
      () => false,
    );

  async function send(isRepeated: boolean) {
    const change = owed.current;
    if (!change) return;
    try {
      // Perhaps the service took it, and only its answer was lost.
      const isDone = isRepeated && hasHappened(await loadCurrentBasket(client), change);
      const next = isDone ? null : await update(change.basketId, { status: change.status });
      if (owed.current === change) owed.current = undefined;
      setError(undefined);
      if (next && change.status === BasketStatus.Purchased) await movePreferred(next);
    } catch (reason) {
      // The service may refuse because another phone has bought this basket already.
      const isRefused = (reason as Error).name === 'CombinedGraphQLErrors';
      const isOver = isRefused && (await isAnotherBasket(change.basketId));
      if (isOver && owed.current === change) owed.current = undefined;
      setError(isOver ? undefined : getServiceErrorText(reason as Error));
    }
  }

  /** Waits for the changes before it. One that fails is sent again when the phone is back. */
  function requestBasketStatus(status: BasketStatus): Promise<void> {
    owed.current = { basketId, status };
    last.current = last.current.then(() => send(false));
    return last.current;
  }
  const sendAgain = useEffectEvent(() => {
    if (owed.current) last.current = last.current.then(() => send(true));
  });
  useAppStateChanged((change) => {
    if (ACTIVE_APP_STATE.includes(change)) sendAgain();
  });
  useEffect(() => {
    if (isOnline) sendAgain();
  }, [isOnline]);

  return { requestBasketStatus, movePreferred, isUpdating: running > 0, error };
}
