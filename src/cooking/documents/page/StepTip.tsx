import { View } from 'react-native';
import type { FlattenedStep } from '@/state/guidedCookingV2/document';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

const ICON_SIZE = 16;

/** Shows one tip for a step: the recipe's own, or else one of the AI assistant. */
export function StepTip({ step: { tips, ai } }: { step: FlattenedStep }) {
  const styles = useStyles();
  const tip = tips[0] ?? ai?.tips[0];
  if (!tip) return null;
  return (
    <View style={styles.box}>
      <Icon name="infoSquare" size={ICON_SIZE} color="textSecondary" />
      <Typography variant="footnote" color="textSecondary" style={styles.text}>
        {tip}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  box: {
    flexDirection: 'row',
    gap: spacing.s,
    padding: spacing.s,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  text: { flex: 1 },
}));
