import { memo, useEffect, useMemo } from 'react';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import type { TempUnit } from '@/base/temperatureUnit';
import { getHeight, getWidth } from '@/cooking/thermometer/graphs/graphSizes';
import { normalizeTimeArray, useGenerateGraphData } from '@/cooking/thermometer/graphs/plot/samples';
import type { GraphTextRef } from '@/cooking/thermometer/graphs/records';
import {
  GraphKey,
  MULTI_SENSOR_KEYS,
  SENSOR_COLORS,
  SINGLE_SENSOR_KEYS,
} from '@/cooking/thermometer/state/sensorKeys';
import { impactLight } from '@/platform/haptics';
import { useStable } from '@/ui/shared/useStable';
import { getTemperatureAxis } from './axisRange';
import { MultiSensorLineGraph } from './MultiSensorLineGraph';
import type { SensorVisibility } from './pills';

/** What a sensor read at each time, in °F. Where it read nothing the line has a gap. */
export type Readings = readonly (number | null | undefined)[];

export interface MultiSensorTemperatureGraphProps {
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
  showMultiSensor: boolean;
  /** Seconds that the running cook has taken until now. */
  liveTime?: number;
  tempUnit: TempUnit | undefined;
  visibleSensors?: SensorVisibility;
  /** The lines that may be drawn; all when absent. */
  validSensorKeys?: readonly GraphKey[];
  /** Shows the temperatures under the finger, and the live ones again when it has left. */
  temperatureDisplayRef?: GraphTextRef;
  /** The tip that reads the internal temperature. */
  internalSensorKey?: GraphKey;
  isFinished: boolean;
}

const NOTHING: readonly never[] = [];
const EMPTY_AXIS_SEC = 300;

/** The temperatures of a thermometer cook over its time, one line for each sensor. */
export const MultiSensorTemperatureGraph = memo(function MultiSensorTemperatureGraph(
  props: MultiSensorTemperatureGraphProps,
) {
  const { size, targetTemp, times = NOTHING, liveTime = 0, isFinished } = props;
  const { showMultiSensor, visibleSensors, validSensorKeys, temperatureDisplayRef } = props;
  const ambient = useGenerateGraphData({ times, values: props.ambientTemperatures ?? NOTHING });
  const internal = useGenerateGraphData({ times, values: props.internalTemperatures ?? NOTHING });
  const tip1 = useGenerateGraphData({ times, values: props.tip1Temperatures ?? NOTHING });
  const tip2 = useGenerateGraphData({ times, values: props.tip2Temperatures ?? NOTHING });
  const tip3 = useGenerateGraphData({ times, values: props.tip3Temperatures ?? NOTHING });
  const tip4 = useGenerateGraphData({ times, values: props.tip4Temperatures ?? NOTHING });

  const graphPoints = useMemo(() => {
    const points = { ambient, internal, tip1, tip2, tip3, tip4 };
    return (showMultiSensor ? MULTI_SENSOR_KEYS : SINGLE_SENSOR_KEYS)
      .filter((key) => visibleSensors?.[key] !== false && (validSensorKeys?.includes(key) ?? true))
      .map((key) => ({ key, color: SENSOR_COLORS[key], points: points[key] }));
  }, [ambient, internal, tip1, tip2, tip3, tip4, showMultiSensor, visibleSensors, validSensorKeys]);

  const showTargetLine = visibleSensors?.[GraphKey.TARGET] !== false;
  const shownTarget = showTargetLine ? targetTemp : undefined;
  const y = useMemo(
    () =>
      getTemperatureAxis(
        graphPoints.map(({ points }) => points),
        shownTarget,
      ),
    [graphPoints, shownTarget],
  );
  const recordedTime = normalizeTimeArray(times).at(-1) ?? EMPTY_AXIS_SEC;
  const endTime = (!isFinished && liveTime) || recordedTime;
  const range = useMemo(() => ({ x: { min: 0, max: endTime }, y }), [endTime, y]);

  const resetDisplay = useStable(() => temperatureDisplayRef?.current?.resetToDefault?.());
  useEffect(() => resetDisplay(), [resetDisplay]);
  return (
    <Animated.View
      entering={FadeIn}
      exiting={FadeOut}
      style={{
        width: getWidth({ size }),
        height: getHeight({ size }),
        // The window may have become narrower since the app started.
        maxWidth: '100%',
        alignSelf: 'center',
      }}
    >
      <MultiSensorLineGraph
        graphPoints={graphPoints}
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
    </Animated.View>
  );
});
