import { type RefObject, useEffect, useRef } from 'react';
import type { ScrollViewInstance, ViewInstance } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** Scrolls once to the card of the appliance that the route names. Each card's view goes into the answered map. */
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
        const way = card.getBoundingClientRect().top - list.getBoundingClientRect().top;
        list.scrollTo({ y: list.scrollTop + way, animated: true });
      }
      setParams({ scrollToDeviceId: undefined });
    });
  }, [deviceId, scrollView, cards, setParams]);
  return cards;
}
