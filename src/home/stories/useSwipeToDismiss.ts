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
import { allowHorizontalScroll } from '@/platform/gestures/browserScroll';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** Content that is dragged further than this distance in points leaves the screen when it is released. */
const SWIPE_THRESHOLD = 100;
/** Distance in points that a finger must move before the drag starts. */
const START_DISTANCE = 20;
/** Time that a finger must rest on the content before this counts as holding the content. */
const HOLD_MS = 200;
const MOVE_MS = 300;

type Direction = 'up' | 'down';

interface Options {
  /** Called when a finger starts or stops dragging or holding the content. */
  onGesture: (isActive: boolean) => void;
  onDismissed: (direction: Direction) => void;
}

/**
 * Returns the gesture and the animated style for content that fills the screen. The content slides in from below and
 * follows vertical drags. It leaves the screen after a long drag or through `leave`.
 */
export function useSwipeToDismiss({ onGesture, onDismissed }: Options) {
  const { height } = useWindowDimensions();
  const duration = useReduceMotion() ? 0 : MOVE_MS;
  const offset = useSharedValue(height);
  const isLeaving = useSharedValue(false);
  const notifyGesture = useStableCallback(onGesture);
  const notifyDismissed = useStableCallback(onDismissed);

  useEffect(() => {
    if (!isLeaving.value) offset.value = withTiming(0, { duration });
  }, [offset, isLeaving, duration]);

  const leave = useCallback(
    (direction: Direction) => {
      'worklet';
      if (isLeaving.value) return;
      isLeaving.value = true;
      offset.value = withTiming(direction === 'up' ? -height : height, { duration }, (hasFinished) => {
        if (hasFinished) scheduleOnRN(notifyDismissed, direction);
      });
    },
    [isLeaving, offset, height, duration, notifyDismissed],
  );

  // Moves the content off the screen. Without an animation, calls `onDismissed` before returning, because the caller
  // may be handling the browser's back button. The browser then goes forward again, which would reopen content that
  // isn't closed yet.
  const dismiss = useStableCallback((direction: Direction) => {
    if (duration > 0 || isLeaving.value) return leave(direction);
    isLeaving.value = true;
    onDismissed(direction);
  });

  const [up, down] = useMemo(() => {
    const createDragGesture = (direction: Direction) => {
      const sign = direction === 'up' ? -1 : 1;
      return {
        ...allowHorizontalScroll,
        activeOffsetY: sign * START_DISTANCE,
        // Give up this gesture if the finger moves sideways, because such a movement turns the pages.
        failOffsetX: [-START_DISTANCE, START_DISTANCE] as [number, number],
        onActivate: () => {
          'worklet';
          scheduleOnRN(notifyGesture, true);
        },
        onUpdate: ({ translationY }: PanGestureActiveEvent) => {
          'worklet';
          if (!isLeaving.value && translationY * sign >= 0) offset.value = translationY;
        },
        onDeactivate: ({ canceled }: { canceled: boolean }) => {
          'worklet';
          if (isLeaving.value) return;
          if (!canceled && offset.value * sign > SWIPE_THRESHOLD) return leave(direction);
          scheduleOnRN(notifyGesture, false);
          offset.value = withTiming(0, { duration });
        },
      };
    };
    return [createDragGesture('up'), createDragGesture('down')] as const;
  }, [notifyGesture, isLeaving, offset, leave, duration]);

  const holdGesture = useMemo(
    () => ({
      ...allowHorizontalScroll,
      minDuration: HOLD_MS,
      onActivate: () => {
        'worklet';
        scheduleOnRN(notifyGesture, true);
      },
      onDeactivate: () => {
        'worklet';
        scheduleOnRN(notifyGesture, false);
      },
    }),
    [notifyGesture],
  );

  return {
    gesture: useExclusiveGestures(
      useLongPressGesture(holdGesture),
      useCompetingGestures(usePanGesture(up), usePanGesture(down)),
    ),
    style: useAnimatedStyle(() => ({ transform: [{ translateY: offset.value }] })),
    leave: dismiss,
  };
}
