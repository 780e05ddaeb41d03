import type { ReactNode } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Props {
  overline?: string;
  text?: string;
  textColor?: ColorName;
  /** Takes the place of the text. */
  textComponent?: ReactNode;
  onPress: () => void;
}

/** One setting of several beside each other. */
export function ButtonCard({ overline, text, textColor = 'textPrimary', textComponent, onPress }: Props) {
  const styles = useStyles();
  return (
    <PressableOpacity onPress={onPress} style={styles.card}>
      {overline ? (
        <Typography variant="footnote" color="textSecondary">
          {overline}
        </Typography>
      ) : null}
      {textComponent ?? (
        <Typography variant="title3" mode="medium" color={textColor}>
          {text}
        </Typography>
      )}
    </PressableOpacity>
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
}));
