import { useEffect, useMemo, useRef } from 'react';
import { type SharedValue, useAnimatedReaction, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { GraphPoint } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { useFingerPan } from '@/ui/shared/useFingerPan';
import { useStable } from '@/ui/shared/useStable';
import { getXInRange } from './samples';
import type { Plot } from './usePlot';

interface Options {
  enabled: boolean;
  /** How long (ms) the finger rests before it moves through the cook; a shorter touch belongs to the page. */
  panGestureDelay: number;
  plot: Plot | undefined;
  onGestureStart?: () => void;
  onGestureEnd?: () => void;
  /** Told the time and then each line's sample, whenever another sample is chosen. */
  updateTextRef: (chosen: { key: GraphKey; dataPoint: GraphPoint | undefined }) => void;
}

/** What follows the finger. The display thread moves it, so it never waits for the app. */
export interface Scrub {
  isActive: SharedValue<boolean>;
  /** Of the upright line and the dots. */
  indicatorLineX: SharedValue<number>;
  /** The part of the canvas, from 0 to 1, that is left of the finger; 1 when there is none. */
  pathEnd: SharedValue<number>;
}

/** Lets a finger or a keyboard move through the samples of a cook. */
export function useGraphGesture(options: Options) {
  const { enabled, panGestureDelay, plot, onGestureStart, onGestureEnd, updateTextRef } = options;
  /** The sample whose texts were told last. A place that arrives when the finger has left tells nothing more. */
  const chosen = useRef<number | 'none'>(undefined);
  const start = useStable(() => {
    chosen.current = 'none';
    onGestureStart?.();
  });
  const end = useStable(() => {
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

  const follow = useStable((fingerX: number) => {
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
        scheduleOnRN(follow, fingerX);
      }
    },
  );

  /** For those who don't point: goes to a sample as a finger would, and with none back to the live end. */
  const moveTo = useStable((index: number | undefined) => {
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

/** The place of the sample whose time is nearest to the finger's. */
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
