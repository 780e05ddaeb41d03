import { memo, useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import type { TempUnit } from '@/base/temperatureUnit';
import { getHeight, getWidth } from '@/cooking/thermometer/graphs/graphSizes';
import {
  generateGraphData,
  normalizeTimeArray,
  type Readings,
} from '@/cooking/thermometer/graphs/plot/samples';
import type { GraphTextRef } from '@/cooking/thermometer/graphs/records';
import {
  GraphKey,
  MULTI_SENSOR_KEYS,
  SENSOR_COLORS,
  SINGLE_SENSOR_KEYS,
} from '@/cooking/thermometer/state/sensorKeys';
import { impactLight } from '@/platform/haptics';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Fade } from '@/ui/shared/Fade';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getTemperatureAxis, getTimeAxisEnd } from './axisRange';
import { type CurrentReadings, type LiveGraphData, looksTheSame } from './liveGraphData';
import { MultiSensorLineGraph, VERTICAL_PADDING } from './MultiSensorLineGraph';
import { pickSamples } from './pickSamples';
import type { SensorVisibility } from './pills';
import { getLabelsHeight } from './useEndLabels';

interface MultiSensorTemperatureGraphProps {
  size?: 'small' | 'large';
  /** In °F. */
  targetTemp?: number;
  ambientTemperatures?: Readings;
  internalTemperatures?: Readings;
  tip1Temperatures?: Readings;
  tip2Temperatures?: Readings;
  tip3Temperatures?: Readings;
  tip4Temperatures?: Readings;
  /** Seconds since the cook began. */
  times?: readonly number[];
  /** In °F. Shown at the ends of the lines. Defaults to the last sample, which may be some seconds old. */
  currentReadings?: CurrentReadings;
  showMultiSensor: boolean;
  /** How long the running cook has taken so far, in seconds. */
  liveTime?: number;
  tempUnit: TempUnit | undefined;
  visibleSensors?: SensorVisibility;
  /** Lines that can be shown. Defaults to all. */
  validSensorKeys?: readonly GraphKey[];
  /**
   * View that shows the temperatures of the sample under the finger. Without a finger on the graph, it shows the live
   * temperatures.
   */
  temperatureDisplayRef?: GraphTextRef;
  /** The tip sensor that measures the internal temperature. */
  internalSensorKey?: GraphKey;
  isFinished: boolean;
}

const NOTHING: readonly never[] = [];

/** Graph of a thermometer's cook, with a line for each sensor. */
export const MultiSensorTemperatureGraph = memo(function MultiSensorTemperatureGraph(
  props: MultiSensorTemperatureGraphProps,
) {
  const { size, targetTemp, times = NOTHING, liveTime = 0, isFinished } = props;
  const { visibleSensors, validSensorKeys, temperatureDisplayRef } = props;
  const { ambientTemperatures: ambient = NOTHING, internalTemperatures: internal = NOTHING } = props;
  const { tip1Temperatures: tip1 = NOTHING, tip2Temperatures: tip2 = NOTHING } = props;
  const { tip3Temperatures: tip3 = NOTHING, tip4Temperatures: tip4 = NOTHING } = props;
  const width = getWidth({ size });
  const growth = useTextScale();
  // On a small phone, large texts need more than the graph's usual part of the screen.
  const height = Math.max(getHeight({ size }), getLabelsHeight(growth) + 2 * VERTICAL_PADDING * growth);

  const lastTime = useMemo(() => normalizeTimeArray(times).at(-1), [times]);
  const endTime = getTimeAxisEnd(lastTime, isFinished ? 0 : liveTime);
  const cook = useMemo(
    (): LiveGraphData => ({ times, readings: { ambient, internal, tip1, tip2, tip3, tip4 }, endTime }),
    [times, ambient, internal, tip1, tip2, tip3, tip4, endTime],
  );
  const [renderedCook, setRenderedCook] = useState(cook);

  const offered = props.showMultiSensor ? MULTI_SENSOR_KEYS : SINGLE_SENSOR_KEYS;
  const shown = offered.filter(
    (key) => visibleSensors?.[key] !== false && (validSensorKeys?.includes(key) ?? true),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: depends on the keys, not on the list that contains them
  const keys = useMemo(() => shown, [shown.join()]);
  const graphPoints = useMemo(() => {
    const series = keys.map((key) => renderedCook.readings[key]);
    const picked = pickSamples(renderedCook.times, series, renderedCook.endTime / width);
    const pick = <T,>(list: readonly T[]) =>
      list.length ? picked.map((index) => list[index] as T) : NOTHING;
    const pickedTimes = pick(renderedCook.times);
    return keys.map((key) => ({
      key,
      color: SENSOR_COLORS[key],
      points: generateGraphData({ times: pickedTimes, values: pick(renderedCook.readings[key]) }),
    }));
  }, [keys, renderedCook, width]);
  const showTargetLine = visibleSensors?.[GraphKey.TARGET] !== false;
  const shownTarget = showTargetLine ? targetTemp : undefined;
  const y = useMemo(() => getTemperatureAxis(graphPoints, shownTarget), [graphPoints, shownTarget]);
  const range = useMemo(() => ({ x: { min: 0, max: renderedCook.endTime }, y }), [renderedCook, y]);

  if (cook !== renderedCook) {
    const halfPixel = { seconds: endTime / width / 2, degrees: (y.max - y.min) / height / 2 };
    if (!looksTheSame(renderedCook, cook, { keys, ...halfPixel })) setRenderedCook(cook);
  }

  const resetDisplay = useStableCallback(() => temperatureDisplayRef?.current?.resetToDefault?.());
  useEffect(() => resetDisplay(), [resetDisplay]);
  return (
    <View
      style={{
        width,
        height,
        // Limit the width, because the window may have become narrower since the app started.
        maxWidth: '100%',
        alignSelf: 'center',
      }}
    >
      <Fade only="in" style={commonStyles.flex1}>
        <MultiSensorLineGraph
          graphPoints={graphPoints}
          readings={cook.readings}
          currentReadings={props.currentReadings}
          range={range}
          targetTemperature={targetTemp}
          showTargetLine={showTargetLine}
          tempUnit={props.tempUnit}
          internalSensorKey={props.internalSensorKey}
          visibleSensors={visibleSensors}
          isFinished={isFinished}
          onGestureStart={impactLight}
          onGestureEnd={resetDisplay}
          forwardRef={temperatureDisplayRef}
        />
      </Fade>
    </View>
  );
});
