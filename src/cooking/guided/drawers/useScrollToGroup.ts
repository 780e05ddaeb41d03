import type { BottomSheetScrollViewMethods } from '@gorhom/bottom-sheet';
import { useEffect, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';

type Key = string | number;

/** Time in ms until the drawer has opened and can scroll. */
const SCROLL_DELAY_MS = 500;

/** Scrolls a list of ingredients to the current group. Returns the props that the list and its groups need for this. */
export function useScrollToGroup(shownKey: Key | undefined) {
  const ref = useRef<BottomSheetScrollViewMethods>(null);
  const tops = useRef<Record<Key, number>>({});
  useEffect(() => {
    if (shownKey === undefined) return;
    const timer = setTimeout(
      () => ref.current?.scrollTo({ y: tops.current[shownKey] ?? 0, animated: true }),
      SCROLL_DELAY_MS,
    );
    return () => clearTimeout(timer);
  }, [shownKey]);
  return {
    ref,
    placeOf: (key: Key) => ({
      onLayout({ nativeEvent }: LayoutChangeEvent) {
        tops.current[key] = nativeEvent.layout.y;
      },
    }),
  };
}
