/*
 * Shows a weight in a bowl whose gradient tells whether the weight is going up or down. The last
 * reading is kept in state, and a new one is compared with it to find the movement. That movement
 * selects a pair of colours, and the gradient fades when the pair changes.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { formatWeight } from '@/i18n/formatWeight';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { AnimatedGradient } from './AnimatedGradient';
import { useBowlStyles } from './scaleLook';

interface Reading {
  /** In the displayed unit. */
  weight: number;
  connected: boolean;
}

type Movement = 'idle' | 'rising' | 'falling';

/**
 * From 100 to 120 is rising, and from 120 to 100 is falling. A cooker that has just connected
 * counts as rising even at an unchanged 0, but a negative weight is idle in any case.
 */
function getMovement(before: Reading & { movement: Movement }, { weight, connected }: Reading): Movement {
  if (!connected || weight < 0) return 'idle';
  if (weight < before.weight) return 'falling';
  return weight > before.weight || !before.connected ? 'rising' : before.movement;
}

interface Props extends Partial<Reading> {
  isGram: boolean;
}

/** Drawing of a bowl with its weight, without a target. */
export const WeightScale = memo(function WeightScale({ weight = 0, isGram, connected = false }: Props) {
  const { colors } = useTheme();
  const [last, setLast] = useState({ weight: 0, connected: false, movement: 'idle' as Movement });
  // Updates the state during rendering, so that the colours never lag behind the number. The next
  // pass finds equal values and stops.
  if (last.weight !== weight || last.connected !== connected) {
    setLast({ weight, connected, movement: getMovement(last, { weight, connected }) });
  }
  const isNegative = weight < 0;
  const styles = useBowlStyles(connected && !isNegative ? 'primary' : 'text');
  // The last two digits are the opacity: 00 is transparent, cc is 80% and 66 is 40%. Falling thus
  // looks like a paler form of rising.
  const pairs = {
    idle: [`${colors.lowEmphasis}00`, `${colors.lowEmphasis}cc`],
    rising: [`${colors.primary}00`, `${colors.primary}cc`],
    falling: [`${colors.primary}00`, `${colors.primary}66`],
  } as const;
  return (
    <View style={styles.container}>
      <AnimatedGradient colors={pairs[last.movement]} style={styles.gradient} />
      {connected && (
        <View style={styles.reading}>
          <Typography variant="h1" color={isNegative ? 'error' : 'text'} textAlign="center">
            {formatWeight(weight, isGram)}
          </Typography>
        </View>
      )}
    </View>
  );
});
