/*
 * Collects the graph data of a cook and shows it as a panel with status, temperatures, line tags,
 * graph and, at the end, a summary. The outer component feeds the current readings to
 * useMultiSensorLiveGraph and passes the result to OpenPanel, which exists only while the panel is
 * shown. OpenPanel settles once which values and lines count, and gives the same answer to the
 * tags, the temperature display and the graph. A running cook relies on current readings, a
 * finished one on the recorded samples.
 */
import { memo, type RefObject, useContext, useRef } from 'react';
import { View } from 'react-native';
import { useMultiSensorLiveGraph } from '@/cooking/thermometer/graphs/data/useMultiSensorLiveGraph';
import { GraphLoader } from '@/cooking/thermometer/graphs/GraphLoader';
import { MultiSensorTemperatureGraph } from '@/cooking/thermometer/graphs/live/MultiSensorTemperatureGraph';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import { CookingStatus } from '@/cooking/thermometer/page/CookingStatus';
import { CookingStatusContext } from '@/cooking/thermometer/page/CookingStatusProvider';
import { CookTitle } from '@/cooking/thermometer/page/CookTitle';
import { MultiSensorProbeDisplay } from '@/cooking/thermometer/page/MultiSensorProbeDisplay';
import { SingleSensorTemperatureDisplay } from '@/cooking/thermometer/page/SingleSensorTemperatureDisplay';
import { StatusText } from '@/cooking/thermometer/page/StatusText';
import { useProbeErrorState } from '@/cooking/thermometer/page/useProbeErrorState';
import type { ThermometerCookPresentation } from '@/cooking/thermometer/page/useThermometerActiveCook';
import {
  ERROR_OPACITY,
  type GraphKey,
  getInternalSensorKey,
  type SensorReadings,
} from '@/cooking/thermometer/state/sensorKeys';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { mixColors } from '@/ui/design/theme/mixColors';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { useThemeType } from '@/ui/design/theme/themeType';
import { Fade } from '@/ui/shared/Fade';
import { useShallowStable } from '@/ui/shared/useShallowStable';
import { CookSummary } from './CookSummary';
import { CookSummaryHeader } from './CookSummaryHeader';
import { GraphNotAvailableCard } from './GraphNotAvailableCard';
import { GraphSelectionRow } from './GraphSelectionRow';
import { getLastReading, getValidKeys } from './validSensorKeys';
import { WifiWarning } from './WifiWarning';

const FADE_MS = 500;

interface Props {
  isShow: boolean;
  isFinished: boolean;
  /**
   * Applies to a running cook: it dims the card and withholds the current readings from the graph.
   * A finished cook ignores it.
   */
  isDisconnected: boolean;
  /**
   * Texts for a finished cook. Undefined while the cook is running: its texts change every second, and aren't needed
   * here.
   */
  ending: Pick<ThermometerCookPresentation, 'title' | 'headline'> | undefined;
  sessionId: string;
  deviceId: string;
  probeAddress: string;
  /** When the cook began, in ISO 8601 format. */
  startTime: string | undefined;
  showMultiSensor?: boolean;
  /** Readings of the working sensors, in °F. */
  sensorData: SensorReadings;
  ambientTemp: number | undefined;
  internalTemp: number | undefined;
  /**
   * Colour of the page behind the panel, used only to work out the backdrop of the probe's picture
   * while the cook is running.
   */
  gradientBaseColor: string;
  /**
   * Goes unchanged to the tags, the probe's picture and the graph, so hiding a line affects all
   * three.
   */
  sensorVisibility: Partial<Record<GraphKey, boolean>>;
  onToggleSensorVisibility: (key: GraphKey) => void;
  onToggleMultiSensor: () => void;
  hasWifiConnection: boolean;
}

/** Graph of a cook with its temperatures. After the cook it also shows the summary. */
export const MultiSensorLiveGraph = memo(function MultiSensorLiveGraph(props: Props) {
  const { sessionId, deviceId, startTime, isFinished, sensorData, ambientTemp, internalTemp } = props;
  // Also runs while the panel is closed, so that the graph is complete when it opens.
  const graph = useMultiSensorLiveGraph({
    sessionId,
    deviceId,
    startTime,
    isFinished,
    ambientTemp,
    internalTemp,
    tip1Temp: sensorData.tip1,
    tip2Temp: sensorData.tip2,
    tip3Temp: sensorData.tip3,
    tip4Temp: sensorData.tip4,
  });
  // This return must stay below the hook, since React needs the same hooks on every render. The
  // hooks of OpenPanel sit in a component of their own, so they cost nothing while the panel is
  // closed.
  if (!props.isShow) return null;
  return <OpenPanel {...props} graph={graph} />;
});

type Graph = ReturnType<typeof useMultiSensorLiveGraph>;

interface PanelProps extends Props {
  graph: Graph;
}

/** Current readings or, after the cook, the last ones. */
function getShownValues({ graph, isFinished, sensorData, internalTemp, ambientTemp }: PanelProps) {
  // After the cook, internal and air temperature fall back to the passed values if there are no
  // samples, but the four tips don't. A tip without samples is undefined and loses its tag. The ??
  // keeps a last reading of 0 as a real value.
  if (!isFinished) return { ...sensorData, internal: internalTemp, ambient: ambientTemp };
  return {
    internal: getLastReading(graph.internalTemperatures) ?? internalTemp,
    ambient: getLastReading(graph.ambientTemperatures) ?? ambientTemp,
    tip1: getLastReading(graph.tip1Temperatures),
    tip2: getLastReading(graph.tip2Temperatures),
    tip3: getLastReading(graph.tip3Temperatures),
    tip4: getLastReading(graph.tip4Temperatures),
  };
}

/**
 * Decides what to show from three facts: isFinished, graph.isLoading and graph.showGraph. A
 * running cook shows its temperatures even without a graph, whereas a finished one without a graph
 * shows just the heading, the summary and, once loading is over, the card that says so.
 */
function OpenPanel(props: PanelProps) {
  const {
    graph,
    isFinished,
    isDisconnected,
    ending,
    sessionId,
    probeAddress,
    showMultiSensor = false,
  } = props;
  const { hasError } = useProbeErrorState({ probeAddress, sessionId });
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const { shouldShowStatus } = useContext(CookingStatusContext);
  // Shared by the temperature display, which attaches itself to it, and the graph, which receives
  // it as temperatureDisplayRef. That gives the graph a direct handle on the texts above it,
  // whichever of the two displays is mounted.
  const temperatures = useRef<GraphTextHandle>(null);
  // Don't dim a finished cook. Its data stays valid when the probe is removed or the hub is off.
  const styles = useStyles({ isFinished, isDimmed: !isFinished && (hasError || isDisconnected) });

  // A new object is built on every render, so it is stabilised before it goes to the graph as
  // currentReadings.
  const shown = useShallowStable(getShownValues(props));
  const { tip1, tip2, tip3, tip4 } = shown;
  // Works from the shown values rather than the props, so that after the cook the marked sensor
  // fits the last samples and not whatever the probe measures now.
  const internalSensorKey = getInternalSensorKey({
    internalTemp: shown.internal,
    tip1Temp: tip1,
    tip2Temp: tip2,
    tip3Temp: tip3,
    tip4Temp: tip4,
  });
  // After the cook, a line counts if it has samples, even though a fallback number may be on
  // display: with no air samples and an ambientTemp of 300, the display shows 300 but there is no
  // air tag. The tips need no such case, as they have no fallback. A target of 0 counts as none.
  // The stable array lets the memoised GraphSelectionRow skip renders.
  const validSensorKeys = useShallowStable(
    getValidKeys({
      ambient: isFinished ? graph.ambientTemperatures.length > 0 : shown.ambient !== undefined,
      target: !!graph.targetTemp,
      internal: isFinished ? graph.internalTemperatures.length > 0 : shown.internal !== undefined,
      tip1: tip1 !== undefined,
      tip2: tip2 !== undefined,
      tip3: tip3 !== undefined,
      tip4: tip4 !== undefined,
    }),
  );

  // CookingStatus stays mounted even when there is nothing to report; only the margin around it
  // depends on shouldShowStatus, so no gap is left above the card.
  return (
    <View>
      <View style={shouldShowStatus && styles.above}>
        <CookingStatus />
      </View>
      {ending && (
        <View style={[styles.above, styles.end]}>
          {ending.headline.value ? (
            <StatusText textProps={ending.headline} typographyProps={{ variant: 'title3', mode: 'medium' }} />
          ) : null}
          <CookTitle title={ending.title} />
        </View>
      )}
      <View style={styles.card}>
        {isFinished && (
          <CookSummaryHeader
            isMultiSensorOpen={showMultiSensor}
            onToggleMultiSensor={props.onToggleMultiSensor}
            showRadarButton={graph.showGraph}
          />
        )}
        {graph.showGraph && (
          <>
            {!props.hasWifiConnection && !isFinished && <WifiWarning />}
            <GraphSelectionRow
              hasMultiSensorOpen={showMultiSensor}
              visibility={props.sensorVisibility}
              validSensorKeys={validSensorKeys}
              onToggle={props.onToggleSensorVisibility}
            />
          </>
        )}
        {(graph.showGraph || !isFinished) && (
          <TemperatureDisplay
            {...props}
            showMultiSensor={showMultiSensor}
            shown={shown}
            internalSensorKey={internalSensorKey}
            display={temperatures}
          />
        )}
        {graph.isLoading && <GraphLoader size="small" />}
        {!graph.isLoading && !graph.showGraph && <GraphNotAvailableCard />}
        {!graph.isLoading && graph.showGraph && (
          <MultiSensorTemperatureGraph
            ambientTemperatures={graph.ambientTemperatures}
            internalTemperatures={graph.internalTemperatures}
            tip1Temperatures={graph.tip1Temperatures}
            tip2Temperatures={graph.tip2Temperatures}
            tip3Temperatures={graph.tip3Temperatures}
            tip4Temperatures={graph.tip4Temperatures}
            times={graph.times}
            // The cloud may have newer samples than the last readings of a disconnected probe.
            currentReadings={isDisconnected ? undefined : shown}
            targetTemp={graph.targetTemp}
            tempUnit={tempUnit}
            liveTime={graph.totalTime}
            showMultiSensor={showMultiSensor}
            visibleSensors={props.sensorVisibility}
            validSensorKeys={validSensorKeys}
            size="small"
            temperatureDisplayRef={temperatures}
            internalSensorKey={internalSensorKey}
            isFinished={isFinished}
          />
        )}
        {isFinished && (
          <CookSummary sessionId={sessionId} internalTemperatures={graph.internalTemperatures} />
        )}
      </View>
    </View>
  );
}

interface DisplayProps extends PanelProps {
  shown: ReturnType<typeof getShownValues>;
  internalSensorKey: GraphKey | undefined;
  /**
   * Passed under an ordinary name and attached as the ref of whichever display is rendered.
   */
  display: RefObject<GraphTextHandle | null>;
}

/** Temperatures above the graph, of one sensor or of all. */
function TemperatureDisplay({
  shown,
  internalSensorKey,
  display,
  graph,
  isFinished,
  ...props
}: DisplayProps) {
  const { colors } = useTheme();
  const { isLight } = useThemeType();
  // A finished cook counts as connected, in line with the dimming above: its numbers are final, so
  // losing the probe says nothing about them.
  const isConnected = isFinished || !props.isDisconnected;
  // The two Fade elements have the same type and place, so their different keys are what makes
  // React replace one with the other on a switch. Without them it would keep the mounted Fade and
  // merely change its content.
  if (!props.showMultiSensor) {
    return (
      <Fade key="singleSensorTemperatureDisplay" duration={FADE_MS}>
        <SingleSensorTemperatureDisplay
          ref={display}
          internalTemp={shown.internal}
          ambientTemp={shown.ambient}
          targetTemp={graph.targetTemp}
          isConnected={isConnected}
        />
      </Fade>
    );
  }
  // Takes internal and air temperature out, so that only the four tips go to the probe's picture
  // as sensorData. The air temperature is passed separately.
  const { internal: _, ambient, ...sensorData } = shown;
  // Colour behind the probe's picture. The panel of a running cook is translucent, so its colour mixes with the page's.
  const behind = isFinished
    ? colors.surfacePrimaryCard
    : mixColors(props.gradientBaseColor, colors.surfaceLoading, isLight ? 0.4 : 0.2);
  return (
    <Fade key="multiSensorProbeDisplay" duration={FADE_MS}>
      <MultiSensorProbeDisplay
        ref={display}
        compact={true}
        probeAddress={props.probeAddress}
        gradientBaseColor={behind}
        sensorData={sensorData}
        isConnected={isConnected}
        ambientTemp={ambient}
        visibility={props.sensorVisibility}
        internalSensorKey={internalSensorKey}
      />
    </Fade>
  );
}

interface StyleOptions {
  isFinished: boolean;
  isDimmed: boolean;
}

/**
 * The opacity covers the whole card with the graph in it, but not the status and the title, which
 * lie outside and stay fully visible. Hiding the overflow clips the content to the rounded
 * corners.
 */
const useStyles = makeStyles(({ colors, spacing }, { isFinished, isDimmed }: StyleOptions) => ({
  above: { marginBottom: spacing.m },
  end: { alignItems: 'center' },
  card: {
    overflow: 'hidden',
    opacity: isDimmed ? ERROR_OPACITY : 1,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: isFinished ? colors.surfacePrimaryCard : colors.surfaceLoading50,
  },
}));
