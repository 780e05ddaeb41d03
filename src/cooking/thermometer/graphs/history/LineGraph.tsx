import { memo } from 'react';
import { View, type ViewProps } from 'react-native';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { getYAtX } from '@/cooking/thermometer/graphs/plot/graphPath';
import { IndicatorLine } from '@/cooking/thermometer/graphs/plot/IndicatorLine';
import { PlotLines } from '@/cooking/thermometer/graphs/plot/PlotLines';
import { ScrubArea } from '@/cooking/thermometer/graphs/plot/ScrubArea';
import { SelectionDot } from '@/cooking/thermometer/graphs/plot/SelectionDot';
import { useGraphGesture } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import { usePlot } from '@/cooking/thermometer/graphs/plot/usePlot';
import type { GraphRange, GraphSeries, GraphTextRef } from '@/cooking/thermometer/graphs/records';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { ChartAxis } from './ChartAxis';
import { LiveEndMarker } from './LiveEndMarker';
import { updateRefText } from './refTexts';

const LINE_THICKNESS = 1;
const HOLD_MS = 150;

export interface LineGraphProps extends ViewProps {
  /** Lines in drawing order. The first one defines the times on the axis. */
  graphPoints: readonly GraphSeries[];
  range: GraphRange;
  /** In °F. */
  targetTemperature?: number;
  /** Whether the target is labelled even if the axis has no tick there. */
  showTargetText?: boolean;
  tempUnit: TempUnit | undefined;
  /** Whether the user can move through the samples by holding a finger on the graph. */
  enablePanGesture?: boolean;
  panGestureDelay?: number;
  onGestureStart?: () => void;
  onGestureEnd?: () => void;
  /** Whether the mark at the end of a line pulsates, as it should for a running cook. */
  indicatorPulsating?: boolean;
  verticalPadding?: number;
  horizontalPadding?: number;
  /** Whether the lines are drawn from left to right when they appear. */
  animated?: boolean;
  disabled?: boolean;
  /** View that shows the values of the sample under the finger. */
  forwardRef?: GraphTextRef;
}

/** Graph of a past cook's temperatures. */
export const LineGraph = memo(function LineGraph({
  graphPoints,
  range,
  targetTemperature,
  showTargetText = false,
  tempUnit,
  enablePanGesture = false,
  panGestureDelay = HOLD_MS,
  onGestureStart,
  onGestureEnd,
  indicatorPulsating = false,
  verticalPadding = 2,
  horizontalPadding = 0,
  animated = false,
  disabled = false,
  forwardRef,
  ...rest
}: LineGraphProps) {
  const { colors } = useTheme();
  const isCelsius = tempUnit === TEMP_UNIT.CELSIUS;
  const growth = useTextScale();
  const { plot, onLayout } = usePlot({
    graphPoints,
    range,
    horizontalPadding: horizontalPadding * growth,
    verticalPadding: verticalPadding * growth,
  });
  const { gesture, scrub, moveTo } = useGraphGesture({
    enabled: enablePanGesture && !disabled,
    panGestureDelay,
    plot,
    onGestureStart,
    onGestureEnd,
    updateTextRef: (chosen) => updateRefText({ ...chosen, forwardRef, isCelsius }),
  });
  return (
    <View {...rest}>
      <ScrubArea
        plot={plot}
        targetTemperature={targetTemperature}
        tempUnit={tempUnit}
        disabled={disabled}
        canScrub={enablePanGesture}
        gesture={gesture}
        moveTo={moveTo}
        onLayout={onLayout}
      >
        {plot && (
          <>
            <ChartAxis
              plot={plot}
              disabled={disabled}
              targetTemperature={targetTemperature}
              showTargetText={showTargetText}
              isCelsius={isCelsius}
            />
            <PlotLines
              plot={plot}
              lineThickness={LINE_THICKNESS}
              hasShading={!disabled}
              animated={animated}
              scrub={scrub}
            />
            {plot.lines[0]?.hasIndicator && (
              <IndicatorLine scrub={scrub} verticalPadding={plot.verticalPadding} />
            )}
            {plot.lines.map(({ key, color, path, pointsInRange, hasSelectionDot, hasIndicator }) => {
              if (!path) return null;
              const endY = getYAtX(path, plot.endX);
              return [
                hasSelectionDot && pointsInRange.length > 2 && (
                  <SelectionDot key={`${key}.dot`} scrub={scrub} color={colors[color]} path={path} />
                ),
                hasIndicator && endY !== undefined && (
                  <LiveEndMarker
                    key={`${key}.end`}
                    x={plot.endX}
                    y={endY}
                    color={colors[color]}
                    isPulsating={indicatorPulsating && !disabled}
                    scrub={scrub}
                  />
                ),
              ];
            })}
          </>
        )}
      </ScrubArea>
    </View>
  );
});
