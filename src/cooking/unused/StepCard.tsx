import { View } from 'react-native';
import { StepTip } from '@/cooking/documents/page/StepTip';
import type { FlattenedStep } from '@/state/guidedCookingV2/document';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  step: FlattenedStep;
  isCompleted: boolean;
  /** Whether the recipe is at this step. Other steps can be read in advance. */
  isCurrent: boolean;
}

const ICON_SIZE = 16;

/** Card with the instructions of a step. The recipe's page uses the components in `documents/page/` instead. */
export function StepCard({ step, isCompleted, isCurrent }: Props) {
  const styles = useStyles({ isCurrent });
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <Typography variant="caption2" color="textSecondary" style={styles.text}>
          {step.section}
        </Typography>
        {isCompleted && <Icon name="checkOnCircle" size={ICON_SIZE} color="surfaceAccent" />}
      </View>
      <View style={styles.step}>
        <View style={styles.badge}>
          <Typography variant="caption1" color="textTertiary">
            {String(step.step_number)}
          </Typography>
        </View>
        <Typography variant="body" color="textPrimary" style={styles.text}>
          {step.text}
        </Typography>
      </View>
      <StepTip step={step} />
    </View>
  );
}

const BADGE_SIZE = 24;

const useStyles = makeStyles(({ colors, spacing }, { isCurrent }: { isCurrent: boolean }) => ({
  card: {
    gap: spacing.s,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
    opacity: isCurrent ? 1 : 0.5,
  },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
  step: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.s },
  badge: {
    minWidth: BADGE_SIZE,
    minHeight: BADGE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.xs,
    borderRadius: 100,
    backgroundColor: colors.surfaceSecondary,
  },
  text: { flex: 1 },
}));
