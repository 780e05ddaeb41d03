import { useEffect, useRef } from 'react';

interface Scrolling {
  scrollTo(place: { y: number }): void;
}

/** Scrolls up when a message comes at the top. A person who pressed a button at the foot may not see it otherwise. */
export function useScrollToMessage<ScrollView extends Scrolling>(message: string | undefined) {
  const scrollView = useRef<ScrollView>(null);
  useEffect(() => {
    if (message) scrollView.current?.scrollTo({ y: 0 });
  }, [message]);
  return scrollView;
}
