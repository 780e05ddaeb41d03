import { useLayoutEffect, useRef } from 'react';
import { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { selectionTick } from '@/platform/haptics';
import { useStable } from '@/ui/shared/useStable';
import { getRowOffset, type TabRow } from './tabRow';
import { useMeasuredTabs } from './useMeasuredTabs';
import { PILL_MARGIN, spring, useTabRowGestures } from './useTabRowGestures';

interface Options {
  count: number;
  selectedIndex: number;
  onSelect: (index: number) => void;
}

/** Moves a row of tabs so that the selected one stands in the middle, where a pill takes its width. */
export function useTabRow({ count, selectedIndex, onSelect }: Options) {
  const { tabs, onWindowLayout, onTabLayout } = useMeasuredTabs(count);
  const row = useSharedValue<TabRow | undefined>(undefined);
  const offset = useSharedValue(0);
  const restOffset = useSharedValue(0);
  const pillWidth = useSharedValue(100);
  const pillShift = useSharedValue(0);
  const middle = useSharedValue(selectedIndex);

  /** The last tab that the owner was told, or that it chose itself. */
  const told = useRef(selectedIndex);
  /** Where the row stands or goes to, and the window it was placed for. */
  const placed = useRef({ index: selectedIndex, tabs });
  const tell = useStable((index: number) => {
    if (index === told.current || index < 0 || index >= count) return;
    told.current = index;
    selectionTick();
    onSelect(index);
  });
  const begin = useStable(() => {
    told.current = selectedIndex;
  });
  /** The display thread has already moved the row. */
  const follow = useStable((index: number) => {
    placed.current.index = index;
    tell(index);
  });
  const press = useStable((index: number) => {
    // Also before anything is measured: the row is then placed where the owner wants it.
    if (index !== selectedIndex) {
      // After a drag whose outcome the owner didn't take, the same tab may be asked for again.
      told.current = selectedIndex;
      tell(index);
    }
  });

  // Before the finger's next move, so that an answer to the last one doesn't pull the row back.
  useLayoutEffect(() => {
    const before = placed.current;
    if (!tabs || (before.tabs === tabs && before.index === selectedIndex)) return;
    const index = Math.min(Math.max(selectedIndex, 0), count - 1);
    const isStill = before.tabs?.windowWidth !== tabs.windowWidth;
    const move = (to: number) => (isStill ? to : withSpring(to, spring));
    placed.current = { index: selectedIndex, tabs };
    told.current = selectedIndex;
    row.value = tabs;
    middle.value = index;
    offset.value = move(getRowOffset(tabs, index));
    restOffset.value = getRowOffset(tabs, index);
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
