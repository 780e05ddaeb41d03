/*
 * Shows a time or a percentage inside a ring whose filled share is `current / total`.
 * `getCountdownText` turns the seconds into at most two lines, and a caption says whether they
 * have passed or remain.
 */
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Ring } from './Ring';

const SIZE = 200;
const THICKNESS = 20;

/** `1 hr` over `5 min`; with hours nobody counts seconds. */
export function getCountdownText(seconds: number): string {
  // Written as a negation to catch NaN too, which `seconds <= 0` would let through.
  if (!(seconds > 0)) return '0 sec';
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor((seconds % 3600) / 60);
  // Rounds up, so 0.4 seconds still read `1 sec`; rounded down, they would leave no text.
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
  // Parts that are zero drop out: 3600 gives just `1 hr`, and 45 just `45 sec`.
  return parts.flatMap(([count, unit]) => (count > 0 ? `${count} ${unit}` : [])).join('\n');
}

interface Props {
  /** Both in seconds. */
  current?: number;
  /**
   * With `percent` this has to be 100 for ring and text to agree.
   */
  total?: number;
  /** Counts up, not down. */
  elapsed?: boolean;
  color?: ColorName;
  unit?: 'time' | 'percent';
}

/** A time in a ring that empties with it. */
export function Timer({ current = 0, total = 1, elapsed = false, color = 'danger', unit = 'time' }: Props) {
  const styles = useStyles();
  const isTime = unit === 'time';
  return (
    <View style={styles.ring} role="timer">
      <Ring
        size={SIZE}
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

const useStyles = makeStyles(() => ({
  ring: { width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' },
}));
