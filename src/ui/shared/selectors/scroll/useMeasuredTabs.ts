import { useCallback, useMemo, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { layOutTabs } from './tabRow';

/** Measures the tabs of a row, and the window inside which the row slides. */
export function useMeasuredTabs(count: number) {
  const [windowWidth, setWindowWidth] = useState(0);
  const [measured, setMeasured] = useState<readonly number[]>([]);
  return {
    tabs: useMemo(
      () =>
        layOutTabs(
          Array.from({ length: count }, (_, index) => measured[index] ?? 0),
          windowWidth,
        ),
      [count, measured, windowWidth],
    ),
    onWindowLayout: ({ nativeEvent }: LayoutChangeEvent) => setWindowWidth(nativeEvent.layout.width),
    onTabLayout: useCallback(
      (index: number, { nativeEvent }: LayoutChangeEvent) =>
        setMeasured((widths) => {
          const { width } = nativeEvent.layout;
          if (width <= 0 || widths[index] === width) return widths;
          const next = [...widths];
          next[index] = width;
          return next;
        }),
      [],
    ),
  };
}
