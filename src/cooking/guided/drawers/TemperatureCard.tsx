/*
 * Draws one pressable temperature: a pill with the value, and a capitalized title below it. It
 * neither formats nor converts, so the caller passes finished text and decides what a press does.
 */
import { View } from 'react-native';
import { capitalize } from '@/base/text';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  title: string;
  color: ColorName;
  /** Formatted for display. Shown as dashes if undefined. */
  temperature: string | undefined;
  onPress: () => void;
}

const NONE = '----';

/**
 * The default replaces undefined alone. A caller with its own placeholder, such as the one for a
 * hidden ambient temperature, passes it as text.
 */
export function TemperatureCard({ title, color, temperature = NONE, onPress }: Props) {
  const styles = useStyles();
  return (
    <PressableOpacity onPress={onPress} activeOpacity={0.8} style={styles.card}>
      <View style={styles.pill}>
        <Typography variant="h4" mode="bold" color={color}>
          {temperature}
        </Typography>
      </View>
      <Typography variant="body2" textAlign="center">
        {capitalize(title)}
      </Typography>
    </PressableOpacity>
  );
}

/**
 * The pill's radius is half its height, 24 of 48, which makes its ends round; change both
 * together. The minimum width keeps short values and dashes from shrinking the pill.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  card: { alignItems: 'center', gap: spacing.s },
  pill: {
    minWidth: 82,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.s,
    borderRadius: 24,
    backgroundColor: colors.bgContent,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
}));
