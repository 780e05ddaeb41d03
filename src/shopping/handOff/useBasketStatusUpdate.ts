import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Basket, BasketInput } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { ACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { loadCurrentBasket, updateBasket } from '@/shopping/updateBasket';
import { readCurrentBasket } from '@/shopping/useCurrentBasket';
import { useAppSelector } from '@/state/access/hooks';
import { userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';

interface StatusChange {
  basketId: string;
  status: BasketStatus;
}

const isAlreadyApplied = (basket: Basket | null, { basketId, status }: StatusChange) =>
  basket?.basket_id !== basketId || basket.status === status;

/**
 * Returns a function that sends a basket's new status to the service, for example "purchased". Retries until the
 * service has received the status.
 */
export function useBasketStatusUpdate(basketId: string) {
  const client = useGraphqlClient();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const [running, setRunning] = useState(0);
  const [error, setError] = useState<string>();
  /** The latest change. Undefined once the service has received it. */
  const pendingChange = useRef<StatusChange>(undefined);
  const last = useRef<Promise<void>>(Promise.resolve());

  async function update(id: string, change: BasketInput) {
    setRunning((count) => count + 1);
    try {
      return await updateBasket(client, id, change);
    } finally {
      setRunning((count) => count - 1);
    }
  }

  /**
   * Moves a basket to the user's preferred shop. Errors are ignored, because the basket can also stay at its previous
   * shop.
   */
  async function movePreferred(basket: Pick<Basket, 'basket_id' | 'platform'>): Promise<void> {
    if (!preferredId || basket.platform?.platform_id === preferredId) return;
    await update(basket.basket_id, { platform_id: preferredId }).catch(() => undefined);
  }

  async function send(isRepeated: boolean) {
    const change = pendingChange.current;
    if (!change) return;
    try {
      // Don't repeat a change that the service already has: maybe only its response was lost.
      const isDone = isRepeated && isAlreadyApplied(await loadCurrentBasket(client), change);
      const next = isDone ? null : await update(change.basketId, { status: change.status });
      if (pendingChange.current === change) pendingChange.current = undefined;
      setError(undefined);
      if (next && change.status === BasketStatus.Purchased) await movePreferred(next);
    } catch (reason) {
      // Give up without an error if the basket was already bought with another phone.
      const isOver = readCurrentBasket().basket_id !== change.basketId;
      if (isOver && pendingChange.current === change) pendingChange.current = undefined;
      setError(isOver ? undefined : getServiceErrorText(reason as Error));
    }
  }

  /**
   * Sends a new status as soon as the previous changes have been sent. After a failure, sends it again when the user
   * opens the app or the phone is online again.
   */
  function requestBasketStatus(status: BasketStatus): Promise<void> {
    pendingChange.current = { basketId, status };
    last.current = last.current.then(() => send(false));
    return last.current;
  }
  const sendAgain = useEffectEvent(() => {
    if (pendingChange.current) last.current = last.current.then(() => send(true));
  });
  useAppStateChanged((change) => {
    if (ACTIVE_APP_STATE.includes(change)) sendAgain();
  });
  useEffect(() => {
    if (isOnline) sendAgain();
  }, [isOnline]);

  return { requestBasketStatus, movePreferred, isUpdating: running > 0, error };
}
