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
  /** Takes the place of the text. */
  textComponent?: ReactNode;
  /** Stands before the text. */
  icon?: IconName;
  /** For a press that changes the value at once. */
  isHighlight?: boolean;
  onPress?: () => void;
}

/** One setting of several beside each other. */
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
    // In the light theme the card has the colour of the page.
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  value: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
}));
