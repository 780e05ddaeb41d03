import { StyleSheet, View } from 'react-native';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { useDimensions } from '@/ui/design/tokens/useScreen';
import { Ring } from './Ring';

const SIZE = 200;
const THICKNESS = 20;
const LARGEST_GROWTH = 1.7;

/** Returns a text such as `1 hr` above `5 min`. Seconds are only shown without hours. */
function getCountdownText(seconds: number): string {
  if (!(seconds > 0)) return '0 sec';
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  const rest = Math.ceil((seconds % 3600) % 60);
  const parts: [number, string][] =
    hours > 0
      ? [
          [hours, 'hr'],
          [minutes, 'min'],
        ]
      : [
          [minutes, 'min'],
          [rest, 'sec'],
        ];
  return parts.flatMap(([count, unit]) => (count > 0 ? `${count} ${unit}` : [])).join('\n');
}

interface Props {
  /** In seconds, like `total`. */
  current?: number;
  total?: number;
  /** Whether the time counts up instead of down. */
  elapsed?: boolean;
  color?: ColorName;
  unit?: 'time' | 'percent';
}

/** A time inside a ring that empties as the time runs out. */
export function Timer({ current = 0, total = 1, elapsed = false, color = 'danger', unit = 'time' }: Props) {
  const { deviceHeight, scaledWidth } = useDimensions();
  const growth = Math.min(useTextScale(), LARGEST_GROWTH);
  // Leave the toolbar free, which is in the middle of the screen.
  const size = Math.min(scaledWidth(SIZE) * growth, 0.45 * deviceHeight);
  const isTime = unit === 'time';
  return (
    <View style={[styles.ring, { width: size, height: size }]} role="timer">
      <Ring
        size={size}
        thickness={THICKNESS}
        share={current / total}
        isClockwise={elapsed}
        color={color}
        trackColor="dropShadow"
      />
      <Typography variant="h3" color={color} textAlign="center">
        {isTime ? getCountdownText(current) : `${current}%`}
      </Typography>
      {isTime && (
        <Typography variant="body2" color={color}>
          {elapsed ? 'Elapsed' : 'Remaining'}
        </Typography>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ ring: { alignItems: 'center', justifyContent: 'center' } });
