import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import type { TempUnit } from '@/base/temperatureUnit';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { adjustable } from '@/ui/shared/adjustable';
import { useStable } from '@/ui/shared/useStable';
import { useSpokenGraph } from './spokenGraph';
import type { useGraphGesture } from './useGraphGesture';
import type { Plot, PlotLine } from './usePlot';

/** How many presses of a key lead through a long cook. */
const KEY_STEPS = 50;
/** After this time the page shows the present again: an old temperature must not be taken for it. */
const KEPT_MS = 15_000;
const DISABLED_OPACITY = 0.4;
const NO_LINES: readonly PlotLine[] = [];

interface Props extends Pick<ReturnType<typeof useGraphGesture>, 'gesture' | 'moveTo'> {
  plot: Plot | undefined;
  targetTemperature: number | undefined;
  tempUnit: TempUnit | undefined;
  disabled?: boolean;
  canScrub?: boolean;
  onLayout: (event: LayoutChangeEvent) => void;
  children: ReactNode;
}

/**
 * Holds a graph's drawing. A finger moves through its samples, and so do the keys and the swipes of a screen reader,
 * which hears the graph in words.
 */
export function ScrubArea(props: Props) {
  const {
    plot,
    targetTemperature,
    tempUnit,
    disabled = false,
    canScrub = true,
    gesture,
    moveTo,
    onLayout,
    children,
  } = props;
  const lines = plot?.lines ?? NO_LINES;
  const { summarize, readSample, now } = useSpokenGraph({ lines, target: targetTemperature, tempUnit });
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads all samples, so only when they have changed
  const summary = useMemo(summarize, [lines, targetTemperature, tempUnit, now]);

  const sampleCount = lines[0]?.pointsInRange.length ?? 0;
  const steps = Math.min(Math.max(sampleCount - 1, 0), KEY_STEPS);
  /** Absent at the live end. */
  const [chosen, setChosen] = useState<number>();
  const step = Math.min(chosen ?? steps, steps);
  const toSample = (at: number) => Math.round((at / steps) * (sampleCount - 1));
  const goTo = useStable((next: number) => {
    const isLive = next === steps;
    setChosen(isLive ? undefined : next);
    moveTo(isLive ? undefined : toSample(next));
  });
  useEffect(() => {
    if (chosen === undefined) return;
    const timer = setTimeout(() => goTo(steps), KEPT_MS);
    return () => clearTimeout(timer);
  }, [chosen, steps, goTo]);

  const leave = () => chosen !== undefined && goTo(steps);
  const slider = adjustable({
    label: summary,
    now: step,
    max: steps,
    text: chosen === undefined ? now : readSample(toSample(step)),
    onChange: goTo,
  });
  const keys = {
    onBlur: leave,
    onKeyDownCapture: (event: { key: string }) => event.key === 'Escape' && leave(),
  };
  const picture = { accessible: true, role: 'img', 'aria-label': summary } as const;
  return (
    <View
      {...(canScrub && !disabled && steps > 0 ? { ...slider, ...(keys as object) } : picture)}
      style={commonStyles.flex1}
    >
      <GestureDetector gesture={gesture}>
        <View
          collapsable={false}
          onLayout={onLayout}
          style={[commonStyles.flex1, disabled && { opacity: DISABLED_OPACITY }]}
        >
          {children}
        </View>
      </GestureDetector>
    </View>
  );
}
