import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { wait } from '@/base/wait';
import { GetBasketCartLinkDocument, type OnlineShop } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { i18n } from '@/i18n/i18n';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { ClickEventParams } from '@/platform/analytics/types';
import { openLink } from '@/platform/links/openLink';
import { getStore } from '@/state/access/store';
import { ensureBasketChangesSent } from '../changes/sendBasketChanges';
import { readCurrentBasket } from '../useCurrentBasket';
import { useBasketStatusUpdate } from './useBasketStatusUpdate';

/** Time for which the app announces the shop before opening it. */
const NOTICE_MS = 3000;

interface HandOffOptions {
  basketId: string;
  status?: BasketStatus;
  platform: OnlineShop | null;
  /** Details of the visit to the shop, for analytics. */
  platformName: string;
  itemCount: number;
  tickedCount: number;
}

const logHandOff = (details: ClickEventParams) =>
  logClick(SCREENS.BASKET, { feature_code: 'shopping', ...details });

const countTicked = () => readCurrentBasket().ingredients?.filter(({ selected }) => selected).length ?? 0;

/**
 * Returns a function that opens the basket in the shop. When the user returns to the app, `isQuestionOpen` is true, so
 * that the page asks whether the ingredients were bought.
 */
export function useShopHandOff({
  basketId,
  status,
  platform,
  platformName,
  itemCount,
  tickedCount,
}: HandOffOptions) {
  const client = useGraphqlClient();
  const isFocused = useIsFocused();
  const changes = useBasketStatusUpdate(basketId);
  const [isRequestingLink, setRequestingLink] = useState(false);
  const [linkError, setLinkError] = useState<string>();
  const [failedLink, setFailedLink] = useState<string>();
  const [isLeaving, setLeaving] = useState(false);

  const [lastCount, setLastCount] = useState(tickedCount);
  if (lastCount !== tickedCount) {
    setLastCount(tickedCount);
    setLinkError(undefined);
  }

  /**
   * Identifies the visit to the shop that is being prepared. Undefined if there is none, or if the user has left the
   * screen meanwhile.
   */
  const visit = useRef<object>(undefined);
  function stay() {
    visit.current = undefined;
    setLeaving(false);
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs only when the user leaves the screen
  useEffect(() => (isFocused ? stay : undefined), [isFocused]);

  /**
   * Returns the shop's link to the basket. The service creates the link from the changes that it has received, so the
   * app sends all changes first. If the user changes the basket meanwhile, requests another link.
   */
  async function requestLink(): Promise<string | null | undefined> {
    await ensureBasketChangesSent();
    const { ticks, removed } = getStore().getState().Shopping;
    const { data } = await client.query({
      query: GetBasketCartLinkDocument,
      variables: { basket_id: basketId },
      fetchPolicy: 'no-cache',
    });
    const now = getStore().getState().Shopping;
    return now.ticks === ticks && now.removed === removed ? data?.basketCartLink?.link : requestLink();
  }

  async function getLink(): Promise<string | undefined> {
    setLinkError(undefined);
    setRequestingLink(true);
    try {
      await ensureBasketChangesSent();
      await changes.movePreferred({ basket_id: basketId, platform });
      const link = await requestLink();
      if (link) return link;
      setLinkError(i18n.t('screens:basket.errorModalTitle'));
    } catch (reason) {
      setLinkError(getServiceErrorText(reason as Error));
    } finally {
      setRequestingLink(false);
    }
  }

  async function shopWithPlatform() {
    if (visit.current) return;
    const thisVisit = {};
    visit.current = thisVisit;
    const isCancelled = () => visit.current !== thisVisit;

    const link = await getLink();
    if (isCancelled()) return;
    // Stay in the app if there is no link, or if the user has unticked all ingredients meanwhile.
    if (!link || countTicked() === 0) return stay();
    setLeaving(true);
    await wait(NOTICE_MS);
    if (isCancelled()) return;
    logHandOff({
      component_name: ComponentNames.shop_button,
      component_content: 'basket',
      component_content_id: basketId,
      extra_attributes: { platform: platformName, num_total_ing: itemCount, num_sent_ing: countTicked() },
    });
    const hasOpened = await openLink(link);
    // Hide the announcement now: users who return early must not wait for the service.
    if (!isCancelled()) stay();
    if (hasOpened) changes.requestBasketStatus(BasketStatus.Inactive);
    else setFailedLink(link);
  }

  const isInactive = status === BasketStatus.Inactive;
  const [hasAnswered, setAnswered] = useState(false);
  if (hasAnswered && !isInactive) setAnswered(false);
  const isQuestionOpen = isInactive && !hasAnswered && !isLeaving && isFocused;

  /** Saves the user's answer. The drawer calls this again when it closes, which is only logged. */
  function answer(wasBought: boolean) {
    // Log `confirm_did_not_purchase` whenever the drawer closes, even after a purchase. The maker's reports may rely on
    // it.
    logHandOff({
      component_name: ComponentNames[wasBought ? 'confirm_basket_purchase' : 'confirm_did_not_purchase'],
      extra_attributes: { platform: platformName },
    });
    if (!isQuestionOpen) return;
    setAnswered(true);
    changes.requestBasketStatus(wasBought ? BasketStatus.Purchased : BasketStatus.Active);
  }

  return {
    shopWithPlatform,
    isRequestingLink,
    /** Whether to announce that the shop is about to open. */
    isLeaving,
    stay,
    isUpdating: changes.isUpdating,
    error: linkError ?? changes.error,
    /** Web address of the shop, if the phone couldn't open it. */
    failedLink,
    forgetLink: () => setFailedLink(undefined),
    /** Whether to ask if the ingredients were bought. */
    isQuestionOpen,
    answer,
  };
}
