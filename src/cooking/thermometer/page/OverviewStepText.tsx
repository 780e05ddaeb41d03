/*
 * Renders a step's title and, where wanted, its description below. A step with a time gets its
 * title from a translated sentence that holds both, so each language can order the two as it needs
 * while the time keeps its own colour. A step without a time shows the bare title.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { CookOverviewStep } from '@/ui/shared/modal/dialogProps';
import { StepStatus } from './useThermometerOverview';

interface Props {
  step: CookOverviewStep;
  /**
   * The description appears only if this is true and the step has a non-empty one, so a caller can
   * hide it without changing the step.
   */
  hasDescription: boolean;
}

/** One step of a cook. Past steps are struck through, and the current step is highlighted. */
export const OverviewStepText = memo(function OverviewStepText({ step, hasDescription }: Props) {
  const { title, description, time, status } = step;
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const styles = useStyles({ isPast: status === StepStatus.Past });
  // Every status but Current gets the secondary colour, so among the other steps only the line
  // through the texts marks the past ones.
  const color = status === StepStatus.Current ? 'textPrimary' : 'textSecondary';
  return (
    <View aria-current={status === StepStatus.Current ? 'step' : undefined} style={styles.step}>
      <Typography variant="title3" color={color} style={styles.text}>
        {time ? (
          <Trans
            t={t}
            i18nKey="stepTitleWithTime"
            values={{ title, time, style: 'short', minutesDisplay: 'always' }}
            components={[<Typography key="time" variant="title3" color="textDestructiveSecondary" />]}
          />
        ) : (
          title
        )}
      </Typography>
      {hasDescription && description ? (
        <Typography color="textSecondary" style={styles.text}>
          {description}
        </Typography>
      ) : null}
    </View>
  );
});

const useStyles = makeStyles(({ spacing }, { isPast }: { isPast: boolean }) => ({
  step: { gap: spacing.xs },
  text: { textDecorationLine: isPast ? 'line-through' : 'none' },
}));
