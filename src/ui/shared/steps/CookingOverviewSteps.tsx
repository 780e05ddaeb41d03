import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { type CookingStep, CookingStepItem } from './CookingStepItem';

interface CookingOverviewStepsProps {
  steps: readonly CookingStep[];
}

/** The steps of a cook on a vertical timeline. */
export const CookingOverviewSteps = memo(function CookingOverviewSteps({ steps }: CookingOverviewStepsProps) {
  const { t } = useTranslation('components', { keyPrefix: 'cookingOverviewSteps' });
  const styles = useStyles();
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <Typography variant="title2" color="textSecondary">
          {t('title')}
        </Typography>
      </View>
      {steps.map((step, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a step is identified by its position
        <CookingStepItem key={index} step={step} isLastItem={index === steps.length - 1} />
      ))}
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
  header: { minHeight: 37 },
}));
