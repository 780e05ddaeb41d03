import { useMemo, useState } from 'react';
import { type PanGestureActiveEvent, usePanGesture as usePan } from 'react-native-gesture-handler';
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
  onGestureStart?: (event: PanEvent) => void;
  onGestureChange?: (event: PanEvent) => void;
  onGestureEnd?: () => void;
}

/** Moves up and down belong to the page that scrolls below the finger. */
const SIDEWAYS = { activeOffsetX: [-4, 4] as [number, number], failOffsetY: [-12, 12] as [number, number] };

/** The whole event holds what doesn't go from one thread to the other. */
function pick({ translationX, translationY, x, y, absoluteY }: PanGestureActiveEvent): PanEvent {
  'worklet';
  return { translationX, translationY, x, y, absoluteY };
}

/**
 * A pan over a view: give `gesture` to the view's `GestureDetector`. `isActive` and the finger's place in the view are
 * values of the display thread; the callbacks run in order on the logic thread.
 */
export function usePanGesture({
  enabled,
  holdDuration = 300,
  onGestureStart,
  onGestureChange,
  onGestureEnd,
}: Options) {
  const isActive = useSharedValue(false);
  const x = useSharedValue(0);
  const y = useSharedValue(0);

  // The gesture stays the same while its callbacks change, so that a drawing in the middle of a drag doesn't end it.
  const [isRunning, setRunning] = useState(false);
  const start = useStable((event: PanEvent) => {
    setRunning(true);
    onGestureStart?.(event);
  });
  const change = useStable((event: PanEvent) => onGestureChange?.(event));
  const end = useStable(() => {
    setRunning(false);
    onGestureEnd?.();
  });

  const [settings, setSettings] = useState({ enabled, holdDuration });
  if (!isRunning && (settings.enabled !== enabled || settings.holdDuration !== holdDuration)) {
    setSettings({ enabled, holdDuration });
  }

  const config = useMemo(
    () => ({
      ...scrollsUpAndDown,
      enabled: settings.enabled,
      ...(settings.holdDuration > 0 ? { activateAfterLongPress: settings.holdDuration } : SIDEWAYS),
      onActivate: (event: PanGestureActiveEvent) => {
        'worklet';
        scheduleOnRN(start, pick(event));
        // Whoever follows the finger is with it at once, not only when it moves.
        x.value = event.x;
        y.value = event.y;
        isActive.value = true;
      },
      onUpdate: (event: PanGestureActiveEvent) => {
        'worklet';
        x.value = event.x;
        y.value = event.y;
        scheduleOnRN(change, pick(event));
      },
      onDeactivate: () => {
        'worklet';
        scheduleOnRN(end);
        isActive.value = false;
      },
    }),
    [settings, start, change, end, isActive, x, y],
  );
  const gesture = usePan(config);
  return useMemo(() => ({ gesture, isActive, x, y }), [gesture, isActive, x, y]);
}
