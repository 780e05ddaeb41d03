import { useMemo } from 'react';
import {
  type PanGestureActiveEvent,
  type TapGestureActiveEvent,
  useCompetingGestures,
  usePanGesture,
  useTapGesture,
} from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { allowVerticalScroll } from '@/platform/gestures/browserScroll';
import { usePressFilter } from '@/ui/design/controls/presses';
import { SIDEWAYS_LIMITS } from '@/ui/shared/useFingerPan';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { findMiddleTab, findTabAt, getTabRowOffset, type TabRowLayout } from './tabRow';

/**
 * The row moves by a fraction of the finger's movement: `FOLLOW` on the way to the next tab, `STRETCH` beyond the last
 * tab.
 */
const FOLLOW = 0.3;
const STRETCH = 0.4;
/** Minimum speed of a flick, in points per second. */
const FLICK_SPEED = 400;
/**
 * If the finger rests for this time (in ms) before it is lifted, it doesn't flick. The gesture itself would still
 * report the last speed.
 */
const HOLD_MS = 100;
/** If the row is this close to its target, in points, it counts as arrived. */
const ARRIVED = 1;

/** Difference between the widths of the pill and of its tab. */
export const PILL_MARGIN = 32;
export const spring = { damping: 25, stiffness: 180, mass: 1 };

/**
 * Values that gestures change on the UI thread. The JavaScript thread is only notified when another tab is in the
 * middle.
 */
interface Motion {
  row: SharedValue<TabRowLayout | undefined>;
  offset: SharedValue<number>;
  /** Offset at which the row stops when the finger is lifted. */
  restOffset: SharedValue<number>;
  pillWidth: SharedValue<number>;
  pillShift: SharedValue<number>;
  /** Index of the tab in the middle. */
  middle: SharedValue<number>;
}

interface Listeners {
  /** Called when a finger starts to drag the row. */
  begin: () => void;
  /** Called when another tab has reached the middle. */
  follow: (index: number) => void;
  press: (index: number) => void;
}

/** Gestures for a row of tabs: drag the row, flick to the next tab, or press a tab. */
export function useTabRowGestures(motion: Motion, { begin, follow, press }: Listeners) {
  const { row, offset, restOffset, pillWidth, pillShift, middle } = motion;
  const startOffset = useSharedValue(0);
  const startIndex = useSharedValue(0);
  const isArriving = useSharedValue(false);
  const movedAt = useSharedValue(0);
  const { counts } = usePressFilter();
  const take = useStableCallback((index: number, pageX: number, pageY: number) => {
    if (counts({ pageX, pageY })) press(index);
  });
  // Memoize the gestures: a running gesture ends if it is replaced.
  const { drag, tap } = useMemo(() => {
    const goTo = (tabRow: TabRowLayout, index: number) => {
      'worklet';
      middle.value = index;
      restOffset.value = getTabRowOffset(tabRow, index);
      offset.value = withSpring(restOffset.value, spring);
      pillWidth.value = withSpring((tabRow.widths[index] ?? 0) + PILL_MARGIN, spring);
      scheduleOnRN(follow, index);
    };
    const drag = {
      ...allowVerticalScroll,
      ...SIDEWAYS_LIMITS,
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
        const draggedOffset = startOffset.value + translationX;
        const index = findMiddleTab(tabRow, draggedOffset);
        const rest = getTabRowOffset(tabRow, index);
        if (index !== middle.value) {
          goTo(tabRow, index);
          // Measure the finger's next movements from its current position.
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
        const first = getTabRowOffset(tabRow, 0);
        const last = getTabRowOffset(tabRow, tabRow.centers.length - 1);
        const beyond = Math.max(draggedOffset - first, 0) + Math.min(draggedOffset - last, 0);
        pillShift.value = STRETCH * beyond;
        offset.value = beyond
          ? rest + STRETCH * beyond
          : restOffset.value + FOLLOW * (draggedOffset - restOffset.value);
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
      ...allowVerticalScroll,
      onActivate({ x, absoluteX, absoluteY }: TapGestureActiveEvent) {
        'worklet';
        const index = row.value ? findTabAt(row.value, x - offset.value) : -1;
        if (index >= 0) scheduleOnRN(take, index, absoluteX, absoluteY);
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
    take,
  ]);

  return useCompetingGestures(usePanGesture(drag), useTapGesture(tap));
}
