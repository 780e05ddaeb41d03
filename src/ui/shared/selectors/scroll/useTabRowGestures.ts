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
import { scrollsUpAndDown } from '@/platform/gestures/browserScroll';
import { usePressJudge } from '@/ui/design/controls/presses';
import { SIDEWAYS } from '@/ui/shared/useFingerPan';
import { useStable } from '@/ui/shared/useStable';
import { findMiddleTab, findTabAt, getRowOffset, type TabRow } from './tabRow';

/** How much of a finger's way the row goes along, up to the next tab and beyond the last one. */
const FOLLOW = 0.3;
const STRETCH = 0.4;
/** In points per second. */
const FLICK_SPEED = 400;
/** A finger that has rested this long doesn't flick; its speed is still the last one. */
const HOLD_MS = 100;
/** In points. */
const ARRIVED = 1;

/** The pill is so much wider than its tab. */
export const PILL_MARGIN = 32;
export const spring = { damping: 25, stiffness: 180, mass: 1 };

/** What moves. It lives on the display thread; the logic thread hears only that the tab in the middle has changed. */
interface Motion {
  row: SharedValue<TabRow | undefined>;
  offset: SharedValue<number>;
  /** Where the row comes to rest when the finger lets go. */
  restOffset: SharedValue<number>;
  pillWidth: SharedValue<number>;
  pillShift: SharedValue<number>;
  /** The tab in the middle. */
  middle: SharedValue<number>;
}

interface Listeners {
  /** A finger begins to drag the row. */
  begin: () => void;
  /** Another tab has come to the middle. */
  follow: (index: number) => void;
  press: (index: number) => void;
}

/** A finger drags a row of tabs, flicks it to the next one or presses a tab. */
export function useTabRowGestures(motion: Motion, { begin, follow, press }: Listeners) {
  const { row, offset, restOffset, pillWidth, pillShift, middle } = motion;
  const startOffset = useSharedValue(0);
  const startIndex = useSharedValue(0);
  const isArriving = useSharedValue(false);
  const movedAt = useSharedValue(0);
  const { counts } = usePressJudge();
  const take = useStable((index: number, pageX: number, pageY: number) => {
    if (counts({ pageX, pageY })) press(index);
  });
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
      ...scrollsUpAndDown,
      ...SIDEWAYS,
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
      ...scrollsUpAndDown,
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
