/*
 * Draws the axes of a running or finished thermometer cook without grid lines: temperature labels,
 * time labels and, if wanted, a dashed target line. The scales map the plot's ranges to the area
 * inside its paddings, and both the labels and the target line are placed with them. Temperatures
 * are compared and placed in °F, and only the label's text is converted.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { FtoC } from '@/base/temperatureConversion';
import { AxisLabel, getTimeLabelStyle } from '@/cooking/thermometer/graphs/plot/AxisLabel';
import { Strokes } from '@/cooking/thermometer/graphs/plot/Strokes';
import { createLinearScale, getTicks, getTimeTicks } from '@/cooking/thermometer/graphs/plot/scale';
import type { Plot } from '@/cooking/thermometer/graphs/plot/usePlot';
import { useTranslation } from '@/i18n/useTranslation';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

const Y_AXIS_TICKS = 6;
/** The target's line continues this far beyond the plot, up to its label. */
const PAST_END = 8;
/** If there are more ticks than this, only every other one has a label. */
const MOST_LABELS = 6;

interface Props {
  plot: Plot;
  /** In °F. */
  targetTemperature: number | undefined;
  showTargetLine: boolean;
  isCelsius: boolean;
}

/** Temperatures on the left, times at the bottom, and the line of the cook's target. */
export const ChartAxis = memo(function ChartAxis(props: Props) {
  const { plot, targetTemperature, showTargetLine, isCelsius } = props;
  const { t } = useTranslation();
  const growth = useTextScale();
  const { colors } = useTheme();
  const { width, height, horizontalPadding, verticalPadding, pathRange } = plot;
  const { x, y } = pathRange;
  const toX = createLinearScale([x.min, x.max], [horizontalPadding, width - horizontalPadding]);
  // Reversed, because screen coordinates grow downwards: higher temperatures get smaller values.
  const toY = createLinearScale([y.min, y.max], [height - verticalPadding, verticalPadding]);

  const degrees = getTicks(y.min, y.max, Y_AXIS_TICKS);
  const { times, isExact } = getTimeTicks(x, toX, growth);
  // The "!!" turns a target of 0 or undefined into false, so the JSX below never gets a bare 0,
  // which React Native can't render outside a text. A target above the axis has no line, as it
  // would leave the plot.
  const hasTarget = showTargetLine && !!targetTemperature && targetTemperature <= y.max;
  // With 7 ticks, the labels at places 1, 3 and 5 are left out; with 6, none is left out for lack
  // of room. Time 0 has no label.
  return (
    <>
      {degrees.map((tick, index) =>
        tick === targetTemperature || (degrees.length > MOST_LABELS && index % 2 === 1) ? null : (
          <View key={tick} style={[styles.level, { top: toY(tick) }]}>
            <AxisLabel text={`${isCelsius ? FtoC(tick) : tick}°`} />
          </View>
        ),
      )}
      {hasTarget && (
        <Strokes
          strokes={[
            {
              id: 'target',
              commands: `M${horizontalPadding} ${toY(targetTemperature)}H${width - horizontalPadding + PAST_END}`,
              color: colors.textDestructionPrimary,
              thickness: 1,
              dashes: [4, 3],
            },
          ]}
        />
      )}
      {times.map((tick) =>
        tick === 0 ? null : (
          <AxisLabel
            key={tick}
            style={{ ...getTimeLabelStyle(toX(tick), growth), bottom: 0 }}
            text={t('graphTime.time', { time: tick, smallestUnit: isExact ? 'second' : 'minute' })}
          />
        ),
      )}
    </>
  );
});

/**
 * Labels ignore touches, so they don't block a finger meant for the graph.
 */
const styles = StyleSheet.create({
  // Centres the label vertically on its tick, whatever the text size.
  level: {
    position: 'absolute',
    left: 4,
    height: 0,
    justifyContent: 'center',
    overflow: 'visible',
    pointerEvents: 'none',
  },
});
