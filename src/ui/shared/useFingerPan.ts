import { useMemo, useState } from 'react';
import { type PanGesture, type PanGestureActiveEvent, usePanGesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { allowVerticalScroll } from '@/platform/gestures/browserScroll';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** Data of a drag, in points. `x` and `y` are relative to the view, `absoluteY` is relative to the window. */
export type PanEvent = Pick<PanGestureActiveEvent, 'translationX' | 'translationY' | 'x' | 'y' | 'absoluteY'>;

interface Options {
  /** Whether the gesture can start. A running gesture continues until the finger is lifted. */
  enabled: boolean;
  /** Time in ms that the finger must rest before the gesture starts. With 0, a sideways movement starts it. */
  holdDuration?: number;
  /**
   * Gesture of a surrounding view that may run at the same time. Without this, the gesture that starts first ends the
   * other one.
   */
  alongside?: PanGesture;
  onGestureStart?: (event: PanEvent) => void;
  onGestureChange?: (event: PanEvent) => void;
  /**
   * Called when the finger is lifted. `isCancelled` is true if the phone has taken over the touch instead, for example
   * for a call or a system gesture.
   */
  onGestureEnd?: (isCancelled: boolean) => void;
}

/** Limits with which only sideways movements start the gesture, in points. Vertical movements scroll the page. */
export const SIDEWAYS_LIMITS = {
  activeOffsetX: [-4, 4] as [number, number],
  failOffsetY: [-12, 12] as [number, number],
};

/** Distance that a finger must move before the gesture starts, in points. */
const START_DISTANCE = 8;

/**
 * Returns the data of an event that can be passed between threads. Measures the sideways distance from the start of the
 * touch. The library measures it only from where it has recognised the gesture, and a quick finger has moved far by
 * then.
 */
function pick(
  { translationY, x, y, absoluteX, absoluteY }: PanGestureActiveEvent,
  originX: number,
): PanEvent {
  'worklet';
  return { translationX: absoluteX - originX, translationY, x, y, absoluteY };
}

/**
 * Returns a gesture that follows a finger. Pass `gesture` to the `GestureDetector` of the view. `isActive`, `x` and `y`
 * are shared values of the UI thread. The callbacks run in order on the JavaScript thread.
 * Don't give this hook the name that the gesture library uses for its own hook. Builds for phones would then move the
 * callbacks to the UI thread.
 */
export function useFingerPan({
  enabled,
  holdDuration = 300,
  alongside,
  onGestureStart,
  onGestureChange,
  onGestureEnd,
}: Options) {
  const isActive = useSharedValue(false);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  const originX = useSharedValue(0);

  // Keep the gesture unchanged while it is running. Otherwise a render during a drag would end it.
  const [isRunning, setRunning] = useState(false);
  const start = useStableCallback((event: PanEvent) => {
    setRunning(true);
    onGestureStart?.(event);
  });
  const change = useStableCallback((event: PanEvent) => onGestureChange?.(event));
  const end = useStableCallback((isCancelled: boolean) => {
    setRunning(false);
    onGestureEnd?.(isCancelled);
  });

  const [settings, setSettings] = useState({ enabled, holdDuration });
  if (!isRunning && (settings.enabled !== enabled || settings.holdDuration !== holdDuration)) {
    setSettings({ enabled, holdDuration });
  }

  const config = useMemo(
    () => ({
      ...allowVerticalScroll,
      enabled: settings.enabled,
      simultaneousWith: alongside,
      ...(settings.holdDuration > 0 ? { activateAfterLongPress: settings.holdDuration } : SIDEWAYS_LIMITS),
      onBegin: ({ absoluteX }: Pick<PanGestureActiveEvent, 'absoluteX'>) => {
        'worklet';
        originX.value = absoluteX;
      },
      onActivate: (event: PanGestureActiveEvent) => {
        'worklet';
        const distance = event.absoluteX - originX.value;
        originX.value += Math.min(Math.max(distance, -START_DISTANCE), START_DISTANCE);
        const first = pick(event, originX.value);
        scheduleOnRN(start, first);
        if (first.translationX !== 0) scheduleOnRN(change, first);
        // Set the position as soon as the gesture starts, so that a view that follows the finger needn't wait for the
        // next movement.
        x.value = event.x;
        y.value = event.y;
        isActive.value = true;
      },
      onUpdate: (event: PanGestureActiveEvent) => {
        'worklet';
        x.value = event.x;
        y.value = event.y;
        scheduleOnRN(change, pick(event, originX.value));
      },
      onDeactivate: ({ canceled }: { canceled: boolean }) => {
        'worklet';
        scheduleOnRN(end, canceled);
        isActive.value = false;
      },
    }),
    [settings, alongside, start, change, end, isActive, x, y, originX],
  );
  const gesture = usePanGesture(config);
  return useMemo(() => ({ gesture, isActive, x, y }), [gesture, isActive, x, y]);
}
