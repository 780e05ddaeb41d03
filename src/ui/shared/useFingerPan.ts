import { useMemo, useState } from 'react';
import { type PanGesture, type PanGestureActiveEvent, usePanGesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { scrollsUpAndDown } from '@/platform/gestures/browserScroll';
import { useStable } from '@/ui/shared/useStable';

/** `x` and `y` count from the view's corner, `absoluteY` from the window's. */
export type PanEvent = Pick<PanGestureActiveEvent, 'translationX' | 'translationY' | 'x' | 'y' | 'absoluteY'>;

interface Options {
  /** Whether the gesture can start. One that runs goes on until the finger leaves. */
  enabled: boolean;
  /** How long (ms) the finger rests before the gesture starts; with 0 a move sideways starts it. */
  holdDuration?: number;
  /** A gesture of a view around this one that may run at the same time. Else the first of the two ends the other. */
  alongside?: PanGesture;
  onGestureStart?: (event: PanEvent) => void;
  onGestureChange?: (event: PanEvent) => void;
  /** The finger has left, or the phone has taken the touch away: for a call, or a gesture of its own. */
  onGestureEnd?: (isTakenAway: boolean) => void;
}

/** Moves up and down belong to the page that scrolls below the finger. */
export const SIDEWAYS = {
  activeOffsetX: [-4, 4] as [number, number],
  failOffsetY: [-12, 12] as [number, number],
};

/** So much of a finger's way only tells that it moves. */
const FREE_WAY = 8;

/**
 * The whole event holds what doesn't go from one thread to the other. The library counts the way from where it noticed the
 * gesture, and by then a quick finger has come far.
 */
function pick(
  { translationY, x, y, absoluteX, absoluteY }: PanGestureActiveEvent,
  originX: number,
): PanEvent {
  'worklet';
  return { translationX: absoluteX - originX, translationY, x, y, absoluteY };
}

/**
 * A pan over a view: give `gesture` to the view's `GestureDetector`. `isActive` and the finger's place in the view are
 * values of the display thread; the callbacks run in order on the logic thread. Under the name of the library's own hook,
 * phones' builds would move them to the display thread.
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

  // The gesture stays the same while its callbacks change, so that a drawing in the middle of a drag doesn't end it.
  const [isRunning, setRunning] = useState(false);
  const start = useStable((event: PanEvent) => {
    setRunning(true);
    onGestureStart?.(event);
  });
  const change = useStable((event: PanEvent) => onGestureChange?.(event));
  const end = useStable((isTakenAway: boolean) => {
    setRunning(false);
    onGestureEnd?.(isTakenAway);
  });

  const [settings, setSettings] = useState({ enabled, holdDuration });
  if (!isRunning && (settings.enabled !== enabled || settings.holdDuration !== holdDuration)) {
    setSettings({ enabled, holdDuration });
  }

  const config = useMemo(
    () => ({
      ...scrollsUpAndDown,
      enabled: settings.enabled,
      simultaneousWith: alongside,
      ...(settings.holdDuration > 0 ? { activateAfterLongPress: settings.holdDuration } : SIDEWAYS),
      onBegin: ({ absoluteX }: Pick<PanGestureActiveEvent, 'absoluteX'>) => {
        'worklet';
        originX.value = absoluteX;
      },
      onActivate: (event: PanGestureActiveEvent) => {
        'worklet';
        const way = event.absoluteX - originX.value;
        originX.value += Math.min(Math.max(way, -FREE_WAY), FREE_WAY);
        const first = pick(event, originX.value);
        scheduleOnRN(start, first);
        if (first.translationX !== 0) scheduleOnRN(change, first);
        // A view that follows the finger is with it at once, not only when it moves.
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
