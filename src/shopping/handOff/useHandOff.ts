import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { wait } from '@/base/wait';
import { GetBasketCartLinkDocument, type Platform } from '@/cloud/graphql/documents/baskets';
import { BasketStatus } from '@/cloud/graphql/enums';
import { useClient } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { i18n } from '@/i18n/i18n';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { ClickEventParams } from '@/platform/analytics/types';
import { openLink } from '@/platform/links/openLink';
import { getStore } from '@/state/access/store';
import { finishChanges } from '../changes/sendChanges';
import { readCurrentBasket } from '../useCurrentBasket';
import { useStatusChanges } from './useStatusChanges';

/** For as long, the screen says that the app is about to be left. */
const NOTICE_MS = 3000;

interface Handed {
  basketId: string;
  status?: BasketStatus;
  platform: Platform | null;
  /** What is told of the visit to the shop. */
  platformName: string;
  itemCount: number;
  tickedCount: number;
}

const tell = (details: ClickEventParams) =>
  logClick(SCREENS.BASKET, { feature_code: 'shopping', ...details });

const countTicked = () => readCurrentBasket().ingredients?.filter(({ selected }) => selected).length ?? 0;

/** Takes the basket to its shop, and asks afterwards whether it was bought. */
export function useHandOff({ basketId, status, platform, platformName, itemCount, tickedCount }: Handed) {
  const client = useClient();
  const isFocused = useIsFocused();
  const changes = useStatusChanges(basketId);
  const [isAskingForLink, setAskingForLink] = useState(false);
  const [linkError, setLinkError] = useState<string>();
  const [failedLink, setFailedLink] = useState<string>();
  const [isLeaving, setLeaving] = useState(false);

  const [lastCount, setLastCount] = useState(tickedCount);
  if (lastCount !== tickedCount) {
    setLastCount(tickedCount);
    setLinkError(undefined);
  }

  /** The visit that is being prepared; none once the person has gone elsewhere. */
  const visit = useRef<object>(undefined);
  function stay() {
    visit.current = undefined;
    setLeaving(false);
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the way out counts
  useEffect(() => (isFocused ? stay : undefined), [isFocused]);

  /** The shop gets what the service knows of the list, and people may change it while the link is made. */
  async function askForLink(): Promise<string | null | undefined> {
    await finishChanges();
    const { ticks, removed } = getStore().getState().Shopping;
    const { data } = await client.query({
      query: GetBasketCartLinkDocument,
      variables: { basket_id: basketId },
      fetchPolicy: 'no-cache',
    });
    const now = getStore().getState().Shopping;
    return now.ticks === ticks && now.removed === removed ? data?.basketCartLink?.link : askForLink();
  }

  async function getLink(): Promise<string | undefined> {
    setLinkError(undefined);
    setAskingForLink(true);
    try {
      await finishChanges();
      await changes.movePreferred({ basket_id: basketId, platform });
      const link = await askForLink();
      if (link) return link;
      setLinkError(i18n.t('screens:basket.errorModalTitle'));
    } catch (reason) {
      setLinkError(getServiceErrorText(reason as Error));
    } finally {
      setAskingForLink(false);
    }
  }

  async function shopWithPlatform() {
    if (visit.current) return;
    const own = {};
    visit.current = own;
    const isOff = () => visit.current !== own;

    const link = await getLink();
    if (isOff()) return;
    // With the last tick the person has taken the visit back.
    if (!link || countTicked() === 0) return stay();
    setLeaving(true);
    await wait(NOTICE_MS);
    if (isOff()) return;
    tell({
      component_name: ComponentNames.shop_button,
      component_content: 'basket',
      component_content_id: basketId,
      extra_attributes: { platform: platformName, num_total_ing: itemCount, num_sent_ing: countTicked() },
    });
    const hasOpened = await openLink(link);
    // The person is in the shop now. One who comes back early must not wait here for the service.
    if (!isOff()) stay();
    if (hasOpened) changes.requestBasketStatus(BasketStatus.Inactive);
    else setFailedLink(link);
  }

  const isInactive = status === BasketStatus.Inactive;
  const [hasAnswered, setAnswered] = useState(false);
  if (hasAnswered && !isInactive) setAnswered(false);
  const isAsking = isInactive && !hasAnswered && !isLeaving && isFocused;

  /** The drawer's way down follows each answer, and is none itself. */
  function answer(wasBought: boolean) {
    if (!isAsking) return;
    setAnswered(true);
    tell({
      component_name: ComponentNames[wasBought ? 'confirm_basket_purchase' : 'confirm_did_not_purchase'],
      extra_attributes: { platform: platformName },
    });
    changes.requestBasketStatus(wasBought ? BasketStatus.Purchased : BasketStatus.Active);
  }

  return {
    shopWithPlatform,
    isAskingForLink,
    /** The screen says that the app is about to be left. */
    isLeaving,
    stay,
    isUpdating: changes.isUpdating,
    error: linkError ?? changes.error,
    /** The shop's address, which the phone could not open. */
    failedLink,
    forgetLink: () => setFailedLink(undefined),
    /** It is unknown whether the basket was bought. */
    isAsking,
    answer,
  };
}
