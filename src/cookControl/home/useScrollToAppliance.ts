import { type RefObject, useEffect, useRef } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/**
 * Scrolls once to the card of the appliance `deviceId`, for which the page was opened. The caller adds the view of each
 * card to the returned map.
 */
export function useScrollToAppliance(
  scrollView: RefObject<ScrollViewInstance | null>,
  deviceId: string | undefined,
): Map<string, ViewInstance> {
  const cards = useRef(new Map<string, ViewInstance>()).current;
  const { setParams } = useAppNavigation();
  useEffect(() => {
    if (!deviceId) return;
    return whenIdle(() => {
      const [list, card] = [scrollView.current, cards.get(deviceId)];
      if (list && card) {
        const distance = card.getBoundingClientRect().top - list.getBoundingClientRect().top;
        list.scrollTo({ y: list.scrollTop + distance, animated: true });
      }
      setParams({ scrollToDeviceId: undefined });
    });
  }, [deviceId, scrollView, cards, setParams]);
  return cards;
}
