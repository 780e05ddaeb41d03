import { memo } from 'react';
import { type TextStyle, View } from 'react-native';
import { ScrubText, type ScrubTexts } from '@/cooking/thermometer/graphs/plot/scrubTexts';
import { GraphKey, SENSOR_COLORS } from '@/cooking/thermometer/state/sensorKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { RADAR_INDICATOR_SIZE, RadarIndicator } from './RadarIndicator';
import { type PositionSet, SENSOR_POSITIONS } from './sensorPositions';

export type MarkedSensor = Exclude<keyof typeof SENSOR_COLORS, 'target' | 'internal'>;

/** Height of the bar between a marker and its temperature. */
export const BAR_HEIGHT = 8;

interface Props {
  sensor: MarkedSensor;
  /** The live temperature. */
  text: string;
  /** Texts that a graph shows here instead of the live temperature. */
  scrubTexts: ScrubTexts;
  positions: PositionSet;
  /** How much lower this temperature is placed than its neighbours. */
  drop: number;
  /** Whether the temperature is so wide that it could extend beyond the screen. */
  isWide: boolean;
  isShown: boolean;
  /** Whether the sensor measures the internal temperature. */
  isInternal: boolean;
  isHighlighted: boolean;
  isPulsating: boolean;
}

/** Marker of a sensor on the probe's picture, with its temperature below. */
export const SensorMarker = memo(function SensorMarker(props: Props) {
  const {
    sensor,
    text,
    scrubTexts,
    positions,
    drop,
    isWide,
    isShown,
    isInternal,
    isHighlighted,
    isPulsating,
  } = props;
  const styles = useStyles({
    sensor,
    positions,
    drop,
    isWide,
    growth: Math.min(useTextScale(), MAX_TEXT_SCALE),
  });
  const { t } = useTranslation('components', { keyPrefix: 'graphSelectionRow' });
  const names = isInternal ? [t(sensor), t('internal')] : [t(sensor)];
  return (
    <View style={styles.column}>
      <RadarIndicator
        color={isShown ? SENSOR_COLORS[sensor] : 'borderPrimary'}
        isHighlighted={isShown && (isInternal || isHighlighted)}
        enablePulseAnimation={isShown && isPulsating}
      />
      {isShown && (
        <>
          <View style={styles.bar} />
          <Typography
            variant="title3"
            mode="medium"
            textAlign="center"
            color={getTextColor(sensor, isInternal, isHighlighted)}
            role="img"
            aria-label={[...names, text].join(', ')}
            style={styles.text}
          >
            <ScrubText scrubTexts={scrubTexts} sensor={sensor} live={text} />
          </Typography>
        </>
      )}
    </View>
  );
});

/** Keeps wide temperatures of the first and the last sensor inside the picture's frame. */
const outermost: Partial<Record<MarkedSensor, TextStyle>> = {
  [GraphKey.TIP1]: { alignSelf: 'flex-start', marginLeft: -20, textAlign: 'left' },
  [GraphKey.AMBIENT]: { alignSelf: 'flex-end', marginRight: -12, textAlign: 'right' },
};

function getTextColor(sensor: MarkedSensor, isInternal: boolean, isHighlighted: boolean): ColorName {
  if (isInternal) return 'textAccent';
  if (sensor === GraphKey.AMBIENT) return 'textDestructiveSecondary';
  return isHighlighted ? 'textAccent' : 'textPrimary';
}

interface StyleOptions extends Pick<Props, 'sensor' | 'positions' | 'drop' | 'isWide'> {
  growth: number;
}

const useStyles = makeStyles(({ colors }, { sensor, positions, drop, isWide, growth }: StyleOptions) => ({
  column: {
    position: 'absolute',
    top: '50%',
    marginTop: -RADAR_INDICATOR_SIZE / 2,
    width: RADAR_INDICATOR_SIZE,
    alignItems: 'center',
    ...SENSOR_POSITIONS[positions][sensor],
  },
  bar: {
    width: 1.5,
    height: BAR_HEIGHT + drop,
    borderRadius: 1,
    backgroundColor: colors[SENSOR_COLORS[sensor]],
  },
  // The column is as narrow as the marker. Without a minimum width, phones would break the line within the number.
  text: { minWidth: 67 * growth, ...(isWide && outermost[sensor]) },
}));
