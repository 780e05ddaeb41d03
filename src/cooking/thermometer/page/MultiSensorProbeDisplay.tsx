import { memo, type Ref, useMemo } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import type { SensorVisibility } from '@/cooking/thermometer/graphs/live/pills';
import { formatReading } from '@/cooking/thermometer/graphs/live/sampleTexts';
import { useScrubTexts } from '@/cooking/thermometer/graphs/plot/scrubTexts';
import { NO_READING } from '@/cooking/thermometer/graphs/plot/textHandle';
import type { GraphTextHandle } from '@/cooking/thermometer/graphs/records';
import {
  GraphKey,
  getProbeVersionFromSensorData,
  type SensorReadings,
  TIP_KEYS,
} from '@/cooking/thermometer/state/sensorKeys';
import { useProbeAssets } from '@/state/device/probeHooks';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { RADAR_INDICATOR_SIZE } from './RadarIndicator';
import { BAR_HEIGHT, type MarkedSensor, SensorMarker } from './SensorMarker';
import type { PositionSet } from './sensorPositions';

interface Props {
  ref?: Ref<GraphTextHandle>;
  /** In °F. Sensors without a reading have no marker. */
  sensorData: SensorReadings;
  /** Whether the probe is connected. If it isn't, its readings are unknown. */
  isConnected?: boolean;
  /** In °F. Only shown in the compact form. */
  ambientTemp?: number;
  highlightedSensorPosition?: GraphKey;
  /** Colour behind the end of the probe, into which the picture fades. Written as # and six digits. */
  gradientBaseColor?: string;
  pulseAnimations?: readonly GraphKey[];
  /**
   * Whether the display is above a graph. While a finger moves over the graph, it shows the temperatures at that time.
   */
  compact?: boolean;
  visibility?: SensorVisibility;
  internalSensorKey?: GraphKey;
  probeAddress?: string;
}

const NONE: readonly GraphKey[] = [];

/** If texts are enlarged more than this, the temperatures are in two rows. In one row, they would touch. */
const MAX_ONE_ROW_TEXT_SCALE = 1.15;

/** Side view of a probe, with the position and the temperature of each sensor. */
export const MultiSensorProbeDisplay = memo(function MultiSensorProbeDisplay({
  ref,
  sensorData,
  isConnected = true,
  ambientTemp,
  highlightedSensorPosition,
  gradientBaseColor = '#201c16',
  pulseAnimations = NONE,
  compact = false,
  visibility,
  internalSensorKey,
  probeAddress,
}: Props) {
  const { isTablet } = useTheme().deviceInfo;
  const { probeFullViewImage } = useProbeAssets(probeAddress);
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  const scrubTexts = useScrubTexts(ref);

  const { picture, positions } = useMemo((): { picture: number | undefined; positions: PositionSet } => {
    if (isTablet) return { picture: probeFullViewImage, positions: 'tablet' };
    const isV2 = getProbeVersionFromSensorData(sensorData) === 'v2';
    return {
      picture: isV2 ? imageAssets.probes.sideViewV2 : imageAssets.probes.sideView,
      positions: compact || isV2 ? 'compact' : 'phone',
    };
  }, [isTablet, probeFullViewImage, sensorData, compact]);

  const growth = useTextScale();
  const rows = growth > MAX_ONE_ROW_TEXT_SCALE ? 2 : 1;
  const styles = useStyles({ isTablet, gradientBaseColor, textHeight: rows * growth });
  const readings: [MarkedSensor, number | undefined][] = TIP_KEYS.map((key) => [key, sensorData[key]]);
  if (compact) readings.push([GraphKey.AMBIENT, ambientTemp]);
  return (
    <View style={styles.root}>
      <View style={styles.frame}>
        <StyledImage source={picture} resizeMode="contain" style={styles.picture} />
        {!isTablet && <View style={styles.fade} />}
        {readings.map(([key, reading], index) =>
          reading === undefined ? null : (
            <SensorMarker
              key={key}
              sensor={key}
              text={isConnected ? formatReading(reading, tempUnit) : NO_READING}
              scrubTexts={scrubTexts}
              positions={positions}
              drop={(index % rows) * LINE_HEIGHT * growth}
              isWide={rows > 1}
              isShown={visibility?.[key] !== false}
              isInternal={key === internalSensorKey}
              isHighlighted={key === highlightedSensorPosition}
              isPulsating={pulseAnimations.includes(key)}
            />
          ),
        )}
      </View>
    </View>
  );
});

/** Height of a temperature's text. */
const LINE_HEIGHT = 30;

interface StyleOptions {
  isTablet: boolean;
  gradientBaseColor: string;
  /** Number of lines. */
  textHeight: number;
}

const useStyles = makeStyles((_theme, { isTablet, gradientBaseColor: color, textHeight }: StyleOptions) => {
  const height = isTablet ? 65 : 62;
  const belowCentre = RADAR_INDICATOR_SIZE / 2 + BAR_HEIGHT + textHeight * LINE_HEIGHT;
  return {
    // Leave room for the temperatures, which extend below the picture's frame.
    root: { width: '100%', minHeight: height / 2 + belowCentre },
    frame: { width: isTablet ? 534 : '100%', maxWidth: '100%', height, alignSelf: 'center' },
    picture: { width: '100%', height: '100%' },
    fade: {
      position: 'absolute',
      top: 0,
      bottom: 0,
      right: 0,
      width: '20%',
      backgroundImage: `linear-gradient(to right, ${color}00, ${color}95 25%, ${color} 50%)`,
    },
  };
});
