/*
 * Puts together the live graph of several sensors: axes, lines, marks at their ends, labels and
 * the parts that follow a finger. usePlot turns samples and range into a plot, which the gesture,
 * the end labels and the drawing all use. While a finger moves, the gesture reports samples
 * through updateTextRef, and the texts change through refs rather than state. The latest readings
 * take a separate path to the end labels, so these can move on while the lines stay as they are.
 */
import { memo, useRef } from 'react';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { formatTime } from '@/base/time/durations';
import { IndicatorLine } from '@/cooking/thermometer/graphs/plot/IndicatorLine';
import { PlotLines } from '@/cooking/thermometer/graphs/plot/PlotLines';
import { ScrubArea } from '@/cooking/thermometer/graphs/plot/ScrubArea';
import { SelectionDot } from '@/cooking/thermometer/graphs/plot/SelectionDot';
import { useGraphGesture } from '@/cooking/thermometer/graphs/plot/useGraphGesture';
import { usePlot } from '@/cooking/thermometer/graphs/plot/usePlot';
import type {
  GraphRange,
  GraphSeries,
  GraphTextHandle,
  GraphTextRef,
} from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { ChartAxis } from './ChartAxis';
import { EndDot } from './EndDot';
import type { CurrentReadings, LiveGraphData } from './liveGraphData';
import type { SensorVisibility } from './pills';
import { updateMultiSensorRefText } from './sampleTexts';
import { TargetLabel, TemperaturePillLabel } from './TemperaturePillLabel';
import { TimeLabel } from './TimeLabel';
import { useEndLabels } from './useEndLabels';

/**
 * Applies to text scale 1. The parent component adds it twice to the labels' height to find the
 * least height of the graph, so it affects the layout there too.
 */
export const VERTICAL_PADDING = 20;
const HORIZONTAL_PADDING = 25;
/** Room at the right for the temperature labels. On the plot they would hide the ends of the lines. */
const PILL_GUTTER = 35;
const LINE_THICKNESS = 2;
const HOLD_MS = 150;

interface Props {
  graphPoints: readonly GraphSeries[];
  /** Readings of each sensor. The last reading is current, even if the lines weren't redrawn for it. */
  readings: LiveGraphData['readings'];
  currentReadings: CurrentReadings | undefined;
  /**
   * Time in seconds and temperature in °F. The parent fits the temperatures to the picked samples
   * and the shown target.
   */
  range: GraphRange;
  /** In °F. */
  targetTemperature: number | undefined;
  showTargetLine: boolean;
  tempUnit: TempUnit | undefined;
  internalSensorKey: GraphKey | undefined;
  visibleSensors: SensorVisibility | undefined;
  isFinished: boolean;
  onGestureStart: () => void;
  onGestureEnd: () => void;
  /** View that shows the temperatures of the sample under the finger. */
  forwardRef: GraphTextRef | undefined;
}

/**
 * New samples change the readings and cause a render, but graphPoints and range keep their
 * identity until the lines would look different.
 */
export const MultiSensorLineGraph = memo(function MultiSensorLineGraph(props: Props) {
  const { graphPoints, range, targetTemperature, showTargetLine, tempUnit, isFinished, forwardRef } = props;
  const { colors } = useTheme();
  const growth = useTextScale();
  const horizontalPadding = HORIZONTAL_PADDING * growth;
  const verticalPadding = VERTICAL_PADDING * growth;
  const gutter = PILL_GUTTER * growth;
  // The paddings and the gutter grow with the text, since labels have to fit in them: at scale 1.2
  // the gutter is 42 instead of 35.
  const { plot, onLayout } = usePlot({ graphPoints, range, horizontalPadding, verticalPadding, gutter });

  // A ref, so that a new time under the finger doesn't render the whole graph again.
  const timeLabel = useRef<Pick<GraphTextHandle, 'timeTextOnChange'>>(null);
  const { gesture, scrub, moveTo } = useGraphGesture({
    enabled: true,
    panGestureDelay: HOLD_MS,
    plot,
    onGestureStart: props.onGestureStart,
    onGestureEnd: props.onGestureEnd,
    // Called with one key at a time. The time goes to the label on the graph, and every key, the
    // time included, is also passed on for the view outside. A missing time is shown as 0.
    updateTextRef: ({ key, dataPoint }) => {
      if (key === GraphKey.TIME) timeLabel.current?.timeTextOnChange?.(formatTime(dataPoint?.time ?? 0));
      updateMultiSensorRefText({ key, dataPoint, forwardRef, tempUnit });
    },
  });

  // Undefined while the target is hidden, so neither the scrub area nor the end labels get it.
  const target = showTargetLine ? targetTemperature : undefined;
  const { ends, labels } = useEndLabels({
    plot,
    target,
    tempUnit,
    internalSensorKey: props.internalSensorKey,
    visibleSensors: props.visibleSensors,
    readings: props.readings,
    current: props.currentReadings,
  });

  // The scrub area is there even without a plot, because it carries the onLayout from usePlot. End
  // dots are left out once the cook is finished, and a line needs at least 3 points in range for a
  // selection dot. Pills may use the plot's width plus the gutter, while the time label keeps to
  // the plot.
  return (
    <ScrubArea
      plot={plot}
      targetTemperature={target}
      tempUnit={tempUnit}
      gesture={gesture}
      moveTo={moveTo}
      onLayout={onLayout}
    >
      {plot && (
        <>
          <ChartAxis
            plot={plot}
            targetTemperature={targetTemperature}
            showTargetLine={showTargetLine}
            isCelsius={tempUnit === TEMP_UNIT.CELSIUS}
          />
          <PlotLines plot={plot} lineThickness={LINE_THICKNESS} scrub={scrub} />
          {!isFinished &&
            ends.map(({ key, y, color }) => <EndDot key={key} x={plot.endX} y={y} color={color} />)}
          <IndicatorLine scrub={scrub} verticalPadding={verticalPadding} />
          {plot.lines.map(
            ({ key, color, path, pointsInRange }) =>
              path &&
              pointsInRange.length > 2 && (
                <SelectionDot key={key} scrub={scrub} color={colors[color]} path={path} />
              ),
          )}
          {labels.map((label) =>
            label.key === GraphKey.TARGET ? (
              <TargetLabel key={label.key} label={label} plotEnd={plot.width - horizontalPadding} />
            ) : (
              <TemperaturePillLabel
                key={label.key}
                pill={label}
                canvasWidth={plot.width + gutter}
                scrub={scrub}
              />
            ),
          )}
          <TimeLabel ref={timeLabel} scrub={scrub} canvasWidth={plot.width} />
        </>
      )}
    </ScrubArea>
  );
});
