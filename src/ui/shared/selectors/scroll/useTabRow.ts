import { useLayoutEffect, useRef } from 'react';
import { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { selectionTick } from '@/platform/haptics';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getTabRowOffset, type TabRowLayout } from './tabRow';
import { useMeasuredTabs } from './useMeasuredTabs';
import { PILL_MARGIN, spring, useTabRowGestures } from './useTabRowGestures';

interface Options {
  count: number;
  selectedIndex: number;
  onSelect: (index: number) => void;
}

/** Moves a row of tabs so that the selected one is in the middle, and gives the pill the width of that tab. */
export function useTabRow({ count, selectedIndex, onSelect }: Options) {
  const { tabs, onWindowLayout, onTabLayout } = useMeasuredTabs(count);
  const row = useSharedValue<TabRowLayout | undefined>(undefined);
  const offset = useSharedValue(0);
  const restOffset = useSharedValue(0);
  const pillWidth = useSharedValue(100);
  const pillShift = useSharedValue(0);
  const middle = useSharedValue(selectedIndex);

  /** The last tab that was reported to the parent, or that the parent has selected. */
  const reportedIndex = useRef(selectedIndex);
  /** Index of the tab that the row has put in the middle, and the layout that was used for that. */
  const placed = useRef({ index: selectedIndex, tabs });
  const reportIndex = useStableCallback((index: number) => {
    if (index === reportedIndex.current || index < 0 || index >= count) return;
    reportedIndex.current = index;
    selectionTick();
    onSelect(index);
  });
  const begin = useStableCallback(() => {
    reportedIndex.current = selectedIndex;
  });
  /** Called when a gesture has put another tab in the middle. */
  const follow = useStableCallback((index: number) => {
    placed.current.index = index;
    reportIndex(index);
  });
  const press = useStableCallback((index: number) => {
    // Report the pressed tab even before anything is measured. The row moves later, when it knows the parent's
    // `selectedIndex`.
    if (index !== selectedIndex) {
      // Allow the same tab to be reported again, because the parent may have ignored it after a drag.
      reportedIndex.current = selectedIndex;
      reportIndex(index);
    }
  });

  // Use a layout effect, so that it runs before the finger's next movement. Otherwise the parent's response to the last
  // movement would pull the row back.
  useLayoutEffect(() => {
    const before = placed.current;
    if (!tabs || (before.tabs === tabs && before.index === selectedIndex)) return;
    const index = Math.min(Math.max(selectedIndex, 0), count - 1);
    const hasNewWidth = before.tabs?.windowWidth !== tabs.windowWidth;
    const move = (to: number) => (hasNewWidth ? to : withSpring(to, spring));
    placed.current = { index: selectedIndex, tabs };
    reportedIndex.current = selectedIndex;
    row.value = tabs;
    middle.value = index;
    offset.value = move(getTabRowOffset(tabs, index));
    restOffset.value = getTabRowOffset(tabs, index);
    pillWidth.value = move((tabs.widths[index] ?? 0) + PILL_MARGIN);
  }, [tabs, selectedIndex, count, row, middle, offset, restOffset, pillWidth]);

  return {
    gesture: useTabRowGestures(
      { row, offset, restOffset, pillWidth, pillShift, middle },
      { begin, follow, press },
    ),
    isMeasured: !!tabs,
    press,
    onWindowLayout,
    onTabLayout,
    rowStyle: useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] })),
    pillStyle: useAnimatedStyle(() => ({
      left: ((row.value?.windowWidth ?? 0) - pillWidth.value) / 2 + pillShift.value,
      width: pillWidth.value,
    })),
  };
}
