import { useEffect, useMemo, useRef, useState } from 'react';
import { View } from 'react-native';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { MultiSensorTemperatureGraph } from '@/cooking/thermometer/graphs/live/MultiSensorTemperatureGraph';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { MultiSensorProbeDisplay } from '@/cooking/thermometer/page/MultiSensorProbeDisplay';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { createSampleCook, takeSamples } from './sampleCook';

const SAMPLE_SEC = 5;

interface Props {
  /** Seconds that the cook has been running when the sample is first shown. */
  startSec: number;
  showMultiSensor: boolean;
  /** Time in ms between two readings. By default, this is a hub's interval. */
  reportMs?: number;
}

/** A sample cook that keeps receiving temperatures, with the probe above the graph. */
export default function LiveCookExample({ startSec, showMultiSensor, reportMs = 1000 * SAMPLE_SEC }: Props) {
  const display = useRef<GraphTextHandle>(null);
  const [seconds, setSeconds] = useState(startSec);
  useEffect(() => {
    const timer = setInterval(() => setSeconds((last) => last + SAMPLE_SEC), reportMs);
    return () => clearInterval(timer);
  }, [reportMs]);

  const whole = useMemo(() => createSampleCook(2 * startSec), [startSec]);
  const count = Math.min(Math.floor(seconds / SAMPLE_SEC) + 1, whole.times.length);
  const { times, ambient, internal, tip1, tip2, tip3, tip4 } = useMemo(
    () => takeSamples(whole, count),
    [whole, count],
  );
  const now = (readings: readonly number[]) => readings.at(-1);
  return (
    <View>
      {showMultiSensor && (
        <MultiSensorProbeDisplay
          ref={display}
          compact={true}
          sensorData={{ tip1: now(tip1), tip2: now(tip2), tip3: now(tip3), tip4: now(tip4) }}
          ambientTemp={now(ambient)}
          internalSensorKey={GraphKey.TIP1}
        />
      )}
      <MultiSensorTemperatureGraph
        size="small"
        times={times}
        ambientTemperatures={ambient}
        internalTemperatures={internal}
        tip1Temperatures={tip1}
        tip2Temperatures={tip2}
        tip3Temperatures={tip3}
        tip4Temperatures={tip4}
        targetTemp={165}
        tempUnit={TEMP_UNIT.FAHRENHEIT}
        showMultiSensor={showMultiSensor}
        liveTime={times.at(-1)}
        internalSensorKey={GraphKey.TIP1}
        temperatureDisplayRef={display}
        isFinished={false}
      />
    </View>
  );
}
