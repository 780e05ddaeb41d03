/*
 * Puts together the text, the plot and the legend of a cook's temperature graph, for running and
 * finished cooks. Readings become lines, the lines determine the axes, and both go to the plot.
 * The text and the plot share one ref, through which the values under the finger travel, while the
 * state only holds whether the graph is touched. The legend is left out while the cook is running.
 */
import { memo, useMemo, useRef, useState } from 'react';
import type { TempUnit } from '@/base/temperatureUnit';
import type { GraphSize } from '@/cooking/thermometer/graphs/graphSizes';
import {
  LineGraphWrapper,
  MainRowWrapper,
  MainWrapper,
  RowWrapper,
  StyledLine,
  StyledText,
} from '@/cooking/thermometer/graphs/history/graphStyles';
import { normalizeTimeArray, type Readings } from '@/cooking/thermometer/graphs/plot/samples';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { useTranslation } from '@/i18n/useTranslation';
import { impactLight } from '@/platform/haptics';
import { GraphInfo, type GraphStatus } from './GraphInfo';
import { getHistoryAxis, getHistorySeries, legend } from './historySeries';

interface Props extends GraphSize {
  /** All temperatures are in °F. Each reading has the same index as its time in `times`. */
  targetTemp?: number;
  /**
   * A sensor may be left out; its line then has no points.
   */
  internalTemperatures?: Readings;
  ambientTemperatures?: Readings;
  icTemperatures?: Readings;
  tip1Temperatures?: Readings;
  tip2Temperatures?: Readings;
  tip3Temperatures?: Readings;
  tip4Temperatures?: Readings;
  /** Seconds since the cook began. */
  times?: readonly number[];
  /** Whether to draw a line for each sensor of the probe. */
  showMultiSensor?: boolean;
  /** Whether the cook is still running. `liveTime` is how long it has been running, in seconds. */
  showLive?: boolean;
  /**
   * Only used if showLive is set.
   */
  liveTime?: number;
  statusContent?: GraphStatus;
  tempUnit: TempUnit | undefined;
  hasAnimation?: boolean;
}

/**
 * A shared constant, because a new empty array as the default would differ on each render and make
 * both memos below run again.
 */
const NO_TIMES: readonly number[] = [];
/**
 * In seconds. A finished cook without times gets an axis from 0 to 300.
 */
const EMPTY_AXIS_SEC = 300;

/** Graph of the food's temperature and of the air around it during a cook. */
export const TemperatureGraph = memo(function TemperatureGraph(props: Props) {
  const { size, targetTemp, times = NO_TIMES, tempUnit, statusContent } = props;
  const { showMultiSensor = false, showLive = false, liveTime = 0, hasAnimation = false } = props;
  const { internalTemperatures: internal, ambientTemperatures: ambient, icTemperatures: ic } = props;
  const { tip1Temperatures: tip1, tip2Temperatures: tip2 } = props;
  const { tip3Temperatures: tip3, tip4Temperatures: tip4 } = props;
  const { t } = useTranslation('components', { keyPrefix: 'temperatureGraph' });
  const texts = useRef<GraphTextHandle>(null);
  const [isTouched, setTouched] = useState(false);

  // The dependencies are the single arrays, because the readings object is new each time. Callers
  // should pass the same arrays while nothing has changed, or the lines are computed again on each
  // render.
  const lines = useMemo(() => {
    const readings = { internal, ambient, ic, tip1, tip2, tip3, tip4 };
    return getHistorySeries({ times, readings, showMultiSensor });
  }, [times, internal, ambient, ic, tip1, tip2, tip3, tip4, showMultiSensor]);
  const range = useMemo(() => {
    // A running cook's axis extends to the present moment, even if the last measurement is older.
    // A finished one ends at its last measurement.
    const end = showLive ? liveTime : (normalizeTimeArray(times).at(-1) ?? EMPTY_AXIS_SEC);
    // While the cook is running, the target doesn't stretch the axis: readings from 150 to 200
    // with a target of 210 give 140 to 220, and 140 to 230 once it is over.
    return { x: { min: 0, max: end }, y: getHistoryAxis(lines, showLive ? undefined : targetTemp) };
  }, [times, lines, showLive, liveTime, targetTemp]);

  return (
    <MainWrapper>
      <GraphInfo
        ref={texts}
        isShow={isTouched}
        {...{ lines, tempUnit, showMultiSensor, showLive, statusContent }}
      />
      <LineGraphWrapper
        forwardRef={texts}
        size={size}
        range={range}
        graphPoints={lines}
        targetTemperature={targetTemp}
        showTargetText={size === 'large'}
        tempUnit={tempUnit}
        indicatorPulsating={showLive}
        animated={hasAnimation}
        disabled={statusContent?.graphDisabled}
        onGestureStart={() => {
          // This makes GraphInfo replace a running cook's status with the readings.
          setTouched(true);
          impactLight();
        }}
        onGestureEnd={() => {
          setTouched(false);
          // Puts the resting texts back, or the last values under the finger would remain. The
          // handle or its method may be missing, hence the optional calls.
          texts.current?.resetToDefault?.();
        }}
      />
      {!showLive && (
        <MainRowWrapper size={size}>
          {legend.map(({ key, color, type }) => (
            <RowWrapper key={key}>
              <StyledLine color={color} type={type} thickness={1} />
              <StyledText>{t(key)}</StyledText>
            </RowWrapper>
          ))}
        </MainRowWrapper>
      )}
    </MainWrapper>
  );
});
