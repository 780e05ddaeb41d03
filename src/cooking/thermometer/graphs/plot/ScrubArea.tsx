import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import type { TempUnit } from '@/base/temperatureUnit';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { adjustable } from '@/ui/shared/adjustable';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { useGraphDescription } from './spokenGraph';
import type { useGraphGesture } from './useGraphGesture';
import type { Plot, PlotLine } from './usePlot';

/** Number of key presses that move through a whole long cook. */
const KEY_STEPS = 50;
/**
 * After this time the graph returns to the current values, so that the user doesn't mistake an old temperature for the
 * current one.
 */
const SCRUB_TIMEOUT_MS = 15_000;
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
 * Contains the drawing of a graph. The user can move through its samples with a finger, the keyboard or a screen
 * reader, which reads the values aloud.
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
  const { summarize, readSample, now } = useGraphDescription({ lines, target: targetTemperature, tempUnit });
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads all samples, so it runs only when they change
  const summary = useMemo(summarize, [lines, targetTemperature, tempUnit, now]);

  const sampleCount = lines[0]?.pointsInRange.length ?? 0;
  const steps = Math.min(Math.max(sampleCount - 1, 0), KEY_STEPS);
  /**
   * Step that the user has chosen with the keyboard or a screen reader. Undefined while the graph shows the current
   * values.
   */
  const [chosen, setChosen] = useState<number>();
  const step = Math.min(chosen ?? steps, steps);
  const toSample = (at: number) => Math.round((at / steps) * (sampleCount - 1));
  const goTo = useStableCallback((next: number) => {
    const isLive = next === steps;
    setChosen(isLive ? undefined : next);
    moveTo(isLive ? undefined : toSample(next));
  });
  useEffect(() => {
    if (chosen === undefined) return;
    const timer = setTimeout(() => goTo(steps), SCRUB_TIMEOUT_MS);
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
