import { View } from 'react-native';
import { Strokes } from '@/cooking/thermometer/graphs/plot/Strokes';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

const SIZE = 200;
const THICKNESS = 20;
const RADIUS = (SIZE - THICKNESS) / 2;

/** `1 hr` over `5 min`; with hours nobody counts seconds. */
export function getCountdownText(seconds: number): string {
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

/** From the top round to the share of the circle; clockwise, or the other way. */
function createRing(share: number, isClockwise: boolean): string {
  const angle = Math.min(share, 0.9999) * 2 * Math.PI * (isClockwise ? 1 : -1);
  const middle = SIZE / 2;
  const end = `${middle + RADIUS * Math.sin(angle)} ${middle - RADIUS * Math.cos(angle)}`;
  const flags = `${share > 0.5 ? 1 : 0} ${isClockwise ? 1 : 0}`;
  return `M ${middle} ${middle - RADIUS} A ${RADIUS} ${RADIUS} 0 ${flags} ${end}`;
}

interface Props {
  /** Both in seconds. */
  current?: number;
  total?: number;
  /** Counts up, not down. */
  elapsed?: boolean;
  color?: ColorName;
  unit?: 'time' | 'percent';
}

/** A time in a ring that empties with it. */
export function Timer({ current = 0, total = 1, elapsed = false, color = 'danger', unit = 'time' }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const share = Math.min(Math.max(current / total || 0, 0), 1);
  const track = {
    id: 'track',
    commands: createRing(1, true),
    color: colors.dropShadow,
    thickness: THICKNESS,
  };
  const fill = {
    id: 'fill',
    commands: createRing(share, elapsed),
    color: colors[color],
    thickness: THICKNESS,
  };
  const isTime = unit === 'time';
  return (
    <View style={styles.ring} role="timer">
      <Strokes strokes={share > 0 ? [track, fill] : [track]} />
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
