import { useEffect, useMemo, useRef } from 'react';
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { GraphPoint } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { useFingerPan } from '@/ui/shared/useFingerPan';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getXInRange } from './samples';
import type { Plot } from './usePlot';

interface Options {
  enabled: boolean;
  /** Time in ms that the finger must rest before it moves through the samples. Shorter touches are left to the page. */
  panGestureDelay: number;
  plot: Plot | undefined;
  onGestureStart?: () => void;
  onGestureEnd?: () => void;
  /** Called with the time and each line's sample whenever another sample is selected. */
  updateTextRef: (chosen: { key: GraphKey; dataPoint: GraphPoint | undefined }) => void;
}

/** Animated values that follow the finger. They run on the UI thread, so they never wait for the app. */
export interface Scrub {
  isActive: SharedValue<boolean>;
  /** Horizontal position of the vertical line and the dots. */
  indicatorLineX: SharedValue<number>;
  /** Part of the canvas to the left of the finger, from 0 to 1. It is 1 while there is no finger. */
  pathEnd: SharedValue<number>;
}

/**
 * Returns a gesture for moving through a cook's samples with a finger, and `moveTo` for the keyboard and screen
 * readers.
 */
export function useGraphGesture(options: Options) {
  const { enabled, panGestureDelay, plot, onGestureStart, onGestureEnd, updateTextRef } = options;
  /**
   * Index of the sample that was selected last, or `none` if the gesture has just begun. Undefined while there is no
   * gesture, so that late positions of the finger are ignored.
   */
  const chosen = useRef<number | 'none'>(undefined);
  const start = useStableCallback(() => {
    chosen.current = 'none';
    onGestureStart?.();
  });
  const end = useStableCallback(() => {
    chosen.current = undefined;
    onGestureEnd?.();
  });
  const { gesture, isActive, x } = useFingerPan({
    enabled: enabled && !!plot,
    holdDuration: panGestureDelay,
    onGestureStart: start,
    onGestureEnd: end,
  });
  const indicatorLineX = useSharedValue(0);
  const pathEnd = useSharedValue(1);
  const edges = useSharedValue({ left: 0, right: 0, width: 1 });
  useEffect(() => {
    if (plot) edges.value = { left: plot.horizontalPadding, right: plot.endX, width: plot.width };
  }, [edges, plot]);

  const selectSampleAt = useStableCallback((fingerX: number) => {
    if (!plot || chosen.current === undefined) return;
    const index = findSample(plot, fingerX);
    const sample = plot.lines[0]?.pointsInRange[index];
    if (!sample || index === chosen.current) return;
    chosen.current = index;
    updateTextRef({ key: GraphKey.TIME, dataPoint: sample });
    for (const { key, pointsInRange } of plot.lines) updateTextRef({ key, dataPoint: pointsInRange[index] });
  });

  useAnimatedReaction(
    () => (isActive.value ? x.value : undefined),
    (fingerX) => {
      const { left, right, width } = edges.value;
      if (fingerX === undefined) {
        pathEnd.value = 1;
      } else if (fingerX >= left) {
        indicatorLineX.value = Math.min(fingerX, right);
        pathEnd.value = Math.min(fingerX / width, 1);
        scheduleOnRN(selectSampleAt, fingerX);
      }
    },
  );

  /** For the keyboard and screen readers: selects a sample, or returns to the live end if `index` is undefined. */
  const moveTo = useStableCallback((index: number | undefined) => {
    if (index === undefined) {
      if (chosen.current !== undefined) end();
      isActive.value = false;
      return;
    }
    const time = plot?.lines[0]?.pointsInRange[index]?.time;
    if (!plot || time === undefined) return;
    if (chosen.current === undefined) start();
    x.value = plot.horizontalPadding + getXInRange(plot.drawingWidth, time, plot.pathRange.x);
    isActive.value = true;
  });

  const scrub = useMemo(
    (): Scrub => ({ isActive, indicatorLineX, pathEnd }),
    [isActive, indicatorLineX, pathEnd],
  );
  return { gesture, scrub, moveTo };
}

/** Index of the sample whose time is closest to the finger. */
function findSample(plot: Plot, fingerX: number): number {
  const samples = plot.lines[0]?.pointsInRange ?? [];
  const { min, max } = plot.pathRange.x;
  const time = min + ((fingerX - plot.horizontalPadding) / plot.drawingWidth) * (max - min);
  const timeAt = (index: number) => samples[index]?.time ?? 0;
  let low = 0;
  let high = samples.length - 1;
  while (low < high) {
    const middle = Math.floor((low + high) / 2);
    if (timeAt(middle) < time) low = middle + 1;
    else high = middle;
  }
  return low > 0 && time - timeAt(low - 1) < timeAt(low) - time ? low - 1 : low;
}
