import { useEffect, useRef } from 'react';

interface Scrolling {
  scrollTo(place: { y: number }): void;
}

/**
 * Scrolls to the top when a message appears there. Users who pressed a button at the bottom would otherwise miss it.
 * Returns the ref for the scroll view.
 */
export function useScrollToMessage<ScrollView extends Scrolling>(message: string | undefined) {
  const scrollView = useRef<ScrollView>(null);
  useEffect(() => {
    if (message) scrollView.current?.scrollTo({ y: 0 });
  }, [message]);
  return scrollView;
}
