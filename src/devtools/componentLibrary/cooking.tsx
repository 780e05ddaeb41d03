/*
 * Provides samples of the cooking graphs and of the probe and radar displays. One generated cook,
 * created at module load, feeds both LineGraph and TemperatureGraph, so the two draw the same
 * readings. The live graph samples don't use it and get a start second instead. The order of the
 * entries is part of the contract, because the view test picks samples by index.
 */
import { View } from 'react-native';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { InProgress } from '@/cookControl/progress/InProgress';
import { GraphLoader } from '@/cooking/thermometer/graphs/GraphLoader';
import {
  LineGraphWrapper,
  MainRowWrapper,
  MainWrapper,
  RowWrapper,
  StyledLine,
  StyledText,
} from '@/cooking/thermometer/graphs/history/graphStyles';
import { MultiSensorProbeDisplay } from '@/cooking/thermometer/page/MultiSensorProbeDisplay';
import { RadarIndicator } from '@/cooking/thermometer/page/RadarIndicator';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { TemperatureGraph } from '@/history/graph/TemperatureGraph';
import type { LibraryEntry } from './componentsArray';
import LiveCookExample from './LiveCookExample';
import { createSampleCook } from './sampleCook';
import { SampleRow } from './samples';

/**
 * The length 9000 is repeated below as the upper end of the x range and as liveTime. Change all
 * three together, or the curves and the axis no longer end at the same time.
 */
const past = createSampleCook(9000);
/**
 * Pairs each reading with the time at the same index, so readings[3] gets past.times[3]. It fits
 * only series that belong to this cook: a longer series would get points whose time is undefined.
 */
const pointsOf = (readings: readonly number[]) =>
  readings.map((value, index) => ({ time: past.times[index], value }));

/**
 * The test counts on the first five entries: 0 and 1 are the live graphs, 2 to 4 the next three,
 * so add new samples after them. The live samples start at 300 seconds (5 minutes) and 36,000
 * seconds (10 hours). In LineGraph the y range is fixed at 30 to 270, which puts the target of 145
 * slightly below the middle, 115 of 240 up. Its legend is written by hand and doesn't follow
 * graphPoints.
 */
const table = {
  'MultiSensorTemperatureGraph of a single sensor': (
    <LiveCookExample startSec={300} showMultiSensor={false} />
  ),
  'MultiSensorTemperatureGraph of several sensors': (
    <LiveCookExample startSec={36_000} showMultiSensor={true} />
  ),
  LineGraph: (
    <MainWrapper>
      <LineGraphWrapper
        tempUnit={TEMP_UNIT.FAHRENHEIT}
        targetTemperature={145}
        showTargetText={true}
        indicatorPulsating={true}
        animated={true}
        range={{ x: { min: 0, max: 9000 }, y: { min: 30, max: 270 } }}
        graphPoints={[
          {
            key: GraphKey.INTERNAL,
            color: 'surfaceSecondary',
            points: pointsOf(past.internal),
            hasGradient: true,
            hasIndicator: true,
            hasSelectionDot: true,
          },
          {
            key: GraphKey.AMBIENT,
            color: 'textDestructiveSecondary',
            points: pointsOf(past.ambient),
            hasIndicator: true,
            hasSelectionDot: true,
          },
        ]}
      />
      <MainRowWrapper>
        <RowWrapper>
          <StyledLine color="surfaceSecondary" type="solid" thickness={1} />
          <StyledText>internal</StyledText>
        </RowWrapper>
        <RowWrapper>
          <StyledLine color="textDestructionPrimary" type="dashed" thickness={1} />
          <StyledText>target</StyledText>
        </RowWrapper>
      </MainRowWrapper>
    </MainWrapper>
  ),
  'TemperatureGraph of a running cook': (
    <TemperatureGraph
      size="small"
      tempUnit={TEMP_UNIT.FAHRENHEIT}
      times={past.times}
      internalTemperatures={past.internal}
      ambientTemperatures={past.ambient}
      targetTemp={145}
      showLive={true}
      liveTime={9000}
      statusContent={{ title: 'Cooking', description: 'Take the food off the heat at 140°F' }}
    />
  ),
  MultiSensorProbeDisplay: (
    <MultiSensorProbeDisplay
      sensorData={{ tip1: 125.3, tip2: 131, tip3: 144.2, tip4: 160.7 }}
      internalSensorKey={GraphKey.TIP1}
      visibility={{ [GraphKey.TIP3]: false }}
    />
  ),
  RadarIndicator: (
    <SampleRow>
      <RadarIndicator color="surfaceAccent6" />
      <RadarIndicator color="surfaceAccent7" isHighlighted={true} />
      <RadarIndicator color="surfaceAccent5" enablePulseAnimation={true} />
    </SampleRow>
  ),
  GraphLoader: (
    <View style={{ height: 400 }}>
      <GraphLoader size="small" />
    </View>
  ),
};

/**
 * InProgress comes after the table entries, so their indexes stay as they are. React keeps the key
 * for itself and doesn't pass it to InProgress as a prop.
 */
export const cooking: readonly LibraryEntry[] = [
  ...Object.entries(table),
  ['InProgress', <InProgress key="strip" />],
];
