import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import {
  type PanGestureActiveEvent,
  type TapGestureActiveEvent,
  useCompetingGestures,
  usePanGesture,
  useTapGesture,
} from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { selectionTick } from '@/platform/haptics';
import { useStable } from '@/ui/shared/useStable';
import { findMiddleTab, findTabAt, getRowOffset, layOutTabs, type TabRow } from './tabRow';

interface Options {
  count: number;
  selectedIndex: number;
  onSelect: (index: number) => void;
}

/** The pill is so much wider than its tab. */
const PILL_MARGIN = 32;
/** How much of a finger's way the row goes along, up to the next tab and beyond the last one. */
const FOLLOW = 0.3;
const STRETCH = 0.4;
/** In points per second. */
const FLICK_SPEED = 400;
/** A finger that has rested this long doesn't flick; its speed is still the last one. */
const HOLD_MS = 100;
/** In points. */
const ARRIVED = 1;
const spring = { damping: 25, stiffness: 180, mass: 1 };
/** Moves up and down belong to what scrolls below the finger. */
const sideways = { activeOffsetX: [-4, 4] as [number, number], failOffsetY: [-12, 12] as [number, number] };

/** Moves a row of tabs so that the selected one stands in the middle, where a pill takes its width. */
export function useTabRow({ count, selectedIndex, onSelect }: Options) {
  const [windowWidth, setWindowWidth] = useState(0);
  const [measured, setMeasured] = useState<readonly number[]>([]);
  const tabs = useMemo(
    () =>
      layOutTabs(
        Array.from({ length: count }, (_, index) => measured[index] ?? 0),
        windowWidth,
      ),
    [count, measured, windowWidth],
  );

  // What moves lives on the display thread; the logic thread hears only that the tab in the middle has changed.
  const row = useSharedValue<TabRow | undefined>(undefined);
  const offset = useSharedValue(0);
  /** Where the row comes to rest when the finger lets go. */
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
    if (tabs && index !== selectedIndex) {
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

  const startOffset = useSharedValue(0);
  const startIndex = useSharedValue(0);
  const isArriving = useSharedValue(false);
  const movedAt = useSharedValue(0);
  // The same between drawings: a gesture that changes while it runs ends.
  const { drag, tap } = useMemo(() => {
    const goTo = (tabRow: TabRow, index: number) => {
      'worklet';
      middle.value = index;
      restOffset.value = getRowOffset(tabRow, index);
      offset.value = withSpring(restOffset.value, spring);
      pillWidth.value = withSpring((tabRow.widths[index] ?? 0) + PILL_MARGIN, spring);
      scheduleOnRN(follow, index);
    };
    const drag = {
      ...sideways,
      shouldCancelWhenOutside: false,
      onActivate() {
        'worklet';
        startOffset.value = offset.value;
        startIndex.value = middle.value;
        isArriving.value = false;
        scheduleOnRN(begin);
      },
      onUpdate({ translationX }: PanGestureActiveEvent) {
        'worklet';
        movedAt.value = Date.now();
        const tabRow = row.value;
        if (!tabRow) return;
        const wanted = startOffset.value + translationX;
        const index = findMiddleTab(tabRow, wanted);
        const rest = getRowOffset(tabRow, index);
        if (index !== middle.value) {
          goTo(tabRow, index);
          // From here the finger begins anew.
          startOffset.value = rest - translationX;
          isArriving.value = true;
          pillShift.value = 0;
          return;
        }
        if (isArriving.value) {
          if (Math.abs(offset.value - rest) > ARRIVED) return;
          isArriving.value = false;
          startOffset.value = rest - translationX;
          restOffset.value = rest;
          return;
        }
        const first = getRowOffset(tabRow, 0);
        const last = getRowOffset(tabRow, tabRow.centers.length - 1);
        const beyond = Math.max(wanted - first, 0) + Math.min(wanted - last, 0);
        pillShift.value = STRETCH * beyond;
        offset.value = beyond
          ? rest + STRETCH * beyond
          : restOffset.value + FOLLOW * (wanted - restOffset.value);
      },
      onDeactivate({ velocityX }: Pick<PanGestureActiveEvent, 'velocityX'>) {
        'worklet';
        pillShift.value = withSpring(0, spring);
        const tabRow = row.value;
        if (!tabRow) return;
        const isFlick =
          middle.value === startIndex.value &&
          Math.abs(velocityX) > FLICK_SPEED &&
          Date.now() - movedAt.value < HOLD_MS;
        const index = middle.value + (isFlick ? -Math.sign(velocityX) : 0);
        goTo(tabRow, Math.min(Math.max(index, 0), tabRow.centers.length - 1));
      },
    };
    const tap = {
      onActivate({ x }: TapGestureActiveEvent) {
        'worklet';
        const index = row.value ? findTabAt(row.value, x - offset.value) : -1;
        if (index >= 0) scheduleOnRN(press, index);
      },
    };
    return { drag, tap };
  }, [
    row,
    offset,
    restOffset,
    pillWidth,
    pillShift,
    middle,
    startOffset,
    startIndex,
    isArriving,
    movedAt,
    begin,
    follow,
    press,
  ]);

  return {
    gesture: useCompetingGestures(usePanGesture(drag), useTapGesture(tap)),
    isMeasured: !!tabs,
    press,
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
    rowStyle: useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] })),
    pillStyle: useAnimatedStyle(() => ({
      left: ((row.value?.windowWidth ?? 0) - pillWidth.value) / 2 + pillShift.value,
      width: pillWidth.value,
    })),
  };
}
