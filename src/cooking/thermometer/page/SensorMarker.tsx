import { memo } from 'react';
import { type TextStyle, View } from 'react-native';
import { ToldText, type ToldTexts } from '@/cooking/thermometer/graphs/plot/toldTexts';
import { GraphKey, SENSOR_COLORS } from '@/cooking/thermometer/state/sensorKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { MAX_GROWTH, Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { RADAR_INDICATOR_SIZE, RadarIndicator } from './RadarIndicator';
import { type PositionSet, SENSOR_POSITIONS } from './sensorPositions';

export type MarkedSensor = Exclude<keyof typeof SENSOR_COLORS, 'target' | 'internal'>;

/** Of the bar between a marker and its temperature. */
export const BAR_HEIGHT = 8;

interface Props {
  sensor: MarkedSensor;
  /** The live temperature. */
  text: string;
  /** What a graph tells in its place. */
  told: ToldTexts;
  positions: PositionSet;
  /** How much lower the temperature stands than those beside it. */
  drop: number;
  /** The temperature is so wide that it could leave the screen. */
  isWide: boolean;
  isShown: boolean;
  /** Reads the internal temperature. */
  isInternal: boolean;
  isHighlighted: boolean;
  isPulsating: boolean;
}

/** A sensor on the picture of its probe, and its temperature below it. */
export const SensorMarker = memo(function SensorMarker(props: Props) {
  const { sensor, text, told, positions, drop, isWide, isShown, isInternal, isHighlighted, isPulsating } =
    props;
  const styles = useStyles({
    sensor,
    positions,
    drop,
    isWide,
    growth: Math.min(useTextGrowth(), MAX_GROWTH),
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
            <ToldText told={told} sensor={sensor} live={text} />
          </Typography>
        </>
      )}
    </View>
  );
});

/** Keeps wide temperatures of the sensors at both ends inside the picture's frame. */
const outermost: Partial<Record<MarkedSensor, TextStyle>> = {
  [GraphKey.TIP1]: { alignSelf: 'flex-start', marginLeft: -20, textAlign: 'left' },
  [GraphKey.AMBIENT]: { alignSelf: 'flex-end', marginRight: -12, textAlign: 'right' },
};

function getTextColor(sensor: MarkedSensor, isInternal: boolean, isHighlighted: boolean): ColorName {
  if (isInternal) return 'textAccent';
  if (sensor === GraphKey.AMBIENT) return 'textDestructiveSecondary';
  return isHighlighted ? 'textAccent' : 'textPrimary';
}

interface Look extends Pick<Props, 'sensor' | 'positions' | 'drop' | 'isWide'> {
  /** Of the text. */
  growth: number;
}

const useStyles = makeStyles(({ colors }, { sensor, positions, drop, isWide, growth }: Look) => ({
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
  // The column is as narrow as the marker, and a phone would end the line within the number.
  text: { minWidth: 67 * growth, ...(isWide && outermost[sensor]) },
}));
