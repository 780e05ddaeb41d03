/*
 * Draws the background of a past cook's graph: a grid, a dashed target line, and labels for
 * temperatures and times. Two linear scales turn the plot's ranges into pixels, and lines and
 * labels share them, so both move together. The target is settled before the labels, because its
 * label decides which neighbours are left out. Temperatures stay in °F until a label's text is
 * written.
 */
import { memo } from 'react';
import { FtoC } from '@/base/temperatureConversion';
import { secondsToTimeText } from '@/base/time/durations';
import { AxisLabel, getTimeLabelStyle } from '@/cooking/thermometer/graphs/plot/AxisLabel';
import { type Stroke, Strokes } from '@/cooking/thermometer/graphs/plot/Strokes';
import { createLinearScale, getTicks, getTimeTicks } from '@/cooking/thermometer/graphs/plot/scale';
import type { Plot } from '@/cooking/thermometer/graphs/plot/usePlot';
import { useTranslation } from '@/i18n/useTranslation';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

const Y_AXIS_TICKS = 5;
/** If there are more ticks than this, only every other one is drawn. */
const MOST_LINES = 6;
const GRID_LINE_STROKE_WIDTH = 0.3;
const TARGET_LINE_STROKE_WIDTH = 1;
/**
 * Applies to text scale 1. At scale 1.5, labels less than 18 pixels from the target's label are
 * left out.
 */
const LABEL_HEIGHT = 12;
const DASH_INTERVALS = [4, 3] as const;

interface Props {
  plot: Plot;
  disabled: boolean;
  /** In °F. */
  targetTemperature: number | undefined;
  /** Whether the target is labelled even if the axis has no tick there. */
  showTargetText: boolean;
  isCelsius: boolean;
}

/** Grid with temperatures and times, and the line of the cook's target. */
export const ChartAxis = memo(function ChartAxis(props: Props) {
  const { plot, disabled, targetTemperature, showTargetText, isCelsius } = props;
  const { t } = useTranslation();
  const growth = useTextScale();
  const { colors } = useTheme();
  const { width, height, horizontalPadding: left, verticalPadding: top, pathRange } = plot;
  const { x, y } = pathRange;
  const toX = createLinearScale([x.min, x.max], [left, width - left]);
  // The pixel range is reversed because screen coordinates grow downwards: y.min lies at the
  // bottom.
  const toY = createLinearScale([y.min, y.max], [height - top, top]);

  const ticks = getTicks(y.min, y.max, Y_AXIS_TICKS);
  // The index counts ticks before filtering, so with 7 ticks only places 0, 2, 4 and 6 can stay,
  // wherever the target is.
  const degrees = ticks.filter(
    (tick, index) => tick !== targetTemperature && (ticks.length <= MOST_LINES || index % 2 === 0),
  );
  const { times, isExact } = getTimeTicks(x, toX, growth);
  // A target of 0 becomes undefined too. Otherwise the "&&" in the JSX below would yield 0, which
  // React Native can't render outside a text.
  const target = targetTemperature && targetTemperature <= y.max ? targetTemperature : undefined;

  // A tick at the target was removed from the grid's labels, so the target must then be labelled
  // even without showTargetText.
  const namedTarget = showTargetText || ticks.some((tick) => tick === target) ? target : undefined;
  /** Hide labels that the target's label would overlap. */
  const isHidden = (tick: number) =>
    namedTarget !== undefined && Math.abs(toY(tick) - toY(namedTarget)) < LABEL_HEIGHT * growth;

  const across = (tick: number) => `M${left} ${toY(tick)}H${width - left}`;
  const grid: Stroke = {
    id: 'grid',
    commands: [...degrees.map(across), ...times.map((tick) => `M${toX(tick)} ${top}V${height - top}`)].join(
      '',
    ),
    color: colors.pepper,
    thickness: GRID_LINE_STROKE_WIDTH,
  };
  const strokes = target
    ? [
        grid,
        {
          id: 'target',
          commands: across(target),
          color: colors.textDestructionPrimary,
          thickness: TARGET_LINE_STROKE_WIDTH,
          dashes: DASH_INTERVALS,
        },
      ]
    : [grid];
  // The label's lower edge sits on its line. Only the text is converted: 140 is placed at 140 °F
  // but reads "60°" in Celsius.
  const writeDegrees = (tick: number, color?: string) => (
    <AxisLabel
      key={tick}
      disabled={disabled}
      style={{ position: 'absolute', left: 0, bottom: height - toY(tick), color }}
      text={`${isCelsius ? FtoC(tick) : tick}°`}
    />
  );
  // Time 0 has a grid line but no label. An exact tick of 90 uses the translated format, while 60
  // itself is written without seconds.
  return (
    <>
      <Strokes strokes={strokes} />
      {degrees.map((tick) => (isHidden(tick) ? null : writeDegrees(tick)))}
      {namedTarget && writeDegrees(namedTarget, colors.textDestructionPrimary)}
      {times.map((tick) =>
        tick === 0 ? null : (
          <AxisLabel
            key={tick}
            disabled={disabled}
            style={{ ...getTimeLabelStyle(toX(tick), growth), bottom: top / 3 }}
            text={
              isExact && tick > 60
                ? t('graphTime.time', { time: tick })
                : secondsToTimeText(tick, { compact: true, showSeconds: tick < 60 })
            }
          />
        ),
      )}
    </>
  );
});
