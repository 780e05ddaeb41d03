import { useCallback, useEffect, useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import {
  type PanGestureActiveEvent,
  useCompetingGestures,
  useExclusiveGestures,
  useLongPressGesture,
  usePanGesture,
} from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { scrollsSideways } from '@/platform/gestures/browserScroll';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useStable } from '@/ui/shared/useStable';

/** How far (points) content is dragged up or down until letting go throws it off the screen. */
const SWIPE_THRESHOLD = 100;
/** How far the finger goes until it drags. */
const START_DISTANCE = 20;
/** How long (ms) a finger rests until it holds the content. */
const HOLD_MS = 200;
const MOVE_MS = 300;

type Way = 'up' | 'down';

interface Options {
  /** Whether a finger drags or holds the content. */
  onGesture: (isActive: boolean) => void;
  /** The content has left the screen. */
  onLeft: (way: Way) => void;
}

/**
 * Content that fills the screen. It comes in from below, follows a finger up and down, and leaves the screen when it is
 * let go far enough or told to.
 */
export function useThrownContent({ onGesture, onLeft }: Options) {
  const { height } = useWindowDimensions();
  const duration = useReduceMotion() ? 0 : MOVE_MS;
  const offset = useSharedValue(height);
  const isLeaving = useSharedValue(false);
  const tellGesture = useStable(onGesture);
  const tellLeft = useStable(onLeft);

  useEffect(() => {
    if (!isLeaving.value) offset.value = withTiming(0, { duration });
  }, [offset, isLeaving, duration]);

  const leave = useCallback(
    (way: Way) => {
      'worklet';
      if (isLeaving.value) return;
      isLeaving.value = true;
      offset.value = withTiming(way === 'up' ? -height : height, { duration }, (hasFinished) => {
        if (hasFinished) scheduleOnRN(tellLeft, way);
      });
    },
    [isLeaving, offset, height, duration, tellLeft],
  );

  // A browser whose "Back" was answered goes forward again: content that doesn't move leaves before that, or it would return.
  const throwOut = useStable((way: Way) => {
    if (duration > 0 || isLeaving.value) return leave(way);
    isLeaving.value = true;
    onLeft(way);
  });

  const [up, down] = useMemo(() => {
    const makeDrag = (way: Way) => {
      const sign = way === 'up' ? -1 : 1;
      return {
        ...scrollsSideways,
        activeOffsetY: sign * START_DISTANCE,
        // The pages' own way.
        failOffsetX: [-START_DISTANCE, START_DISTANCE] as [number, number],
        onActivate: () => {
          'worklet';
          scheduleOnRN(tellGesture, true);
        },
        onUpdate: ({ translationY }: PanGestureActiveEvent) => {
          'worklet';
          if (!isLeaving.value && translationY * sign >= 0) offset.value = translationY;
        },
        onDeactivate: ({ canceled }: { canceled: boolean }) => {
          'worklet';
          if (isLeaving.value) return;
          if (!canceled && offset.value * sign > SWIPE_THRESHOLD) return leave(way);
          scheduleOnRN(tellGesture, false);
          offset.value = withTiming(0, { duration });
        },
      };
    };
    return [makeDrag('up'), makeDrag('down')] as const;
  }, [tellGesture, isLeaving, offset, leave, duration]);

  const hold = useMemo(
    () => ({
      ...scrollsSideways,
      minDuration: HOLD_MS,
      onActivate: () => {
        'worklet';
        scheduleOnRN(tellGesture, true);
      },
      onDeactivate: () => {
        'worklet';
        scheduleOnRN(tellGesture, false);
      },
    }),
    [tellGesture],
  );

  return {
    gesture: useExclusiveGestures(
      useLongPressGesture(hold),
      useCompetingGestures(usePanGesture(up), usePanGesture(down)),
    ),
    style: useAnimatedStyle(() => ({ transform: [{ translateY: offset.value }] })),
    leave: throwOut,
  };
}
