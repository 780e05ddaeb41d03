import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableHighlight } from '@/ui/design/controls/PressableHighlight';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

export interface ButtonCardProps {
  overline?: string;
  text?: string;
  textColor?: ColorName;
  /** Replaces the text. */
  textComponent?: ReactNode;
  /** Icon before the text. */
  icon?: IconName;
  /** Highlights the card while it is pressed. Use it if a press changes the value at once. */
  isHighlight?: boolean;
  onPress?: () => void;
}

/** Card for one of several settings that are shown side by side. */
export function ButtonCard({
  overline,
  text,
  textColor = 'textPrimary',
  textComponent,
  icon,
  isHighlight = false,
  onPress,
}: ButtonCardProps) {
  const styles = useStyles();
  const PressableKind = isHighlight ? PressableHighlight : PressableOpacity;
  return (
    <PressableKind onPress={onPress} style={styles.card}>
      {overline ? (
        <Typography variant="footnote" color="textSecondary">
          {overline}
        </Typography>
      ) : null}
      {textComponent ?? (
        <View style={styles.value}>
          {icon && <Icon name={icon} size={16} />}
          <Typography variant="title3" mode="medium" color={textColor} style={styles.text}>
            {text}
          </Typography>
        </View>
      )}
    </PressableKind>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    flex: 1,
    minHeight: 80,
    justifyContent: 'center',
    gap: spacing.xs,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    // In the light theme the card has the same colour as the page, so it needs a border.
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  value: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
}));
