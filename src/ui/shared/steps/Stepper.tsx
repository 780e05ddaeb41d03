import { Fragment, memo } from 'react';
import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { Icon } from '@/ui/design/controls/Icon';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { Typography } from '@/ui/design/theme/Typography';
import { type CurrentStepState, getStepperStepProps, type StepperStepProps } from './getStepperStepProps';
import { stepTextColorMap, useStepStyles, useStyles } from './stepperStyles';

export interface StepperProps {
  totalSteps: number;
  /** From 1. */
  currentStep: number;
  currentStepState: CurrentStepState;
}

/** Shows where a flow of several steps stands. */
export const Stepper = memo(function Stepper({ totalSteps, currentStep, currentStepState }: StepperProps) {
  const speak = useSpokenNames();
  const styles = useStyles();
  return (
    <View
      accessible={true}
      role="progressbar"
      aria-label={speak('step')}
      aria-valuemin={0}
      aria-valuemax={totalSteps}
      aria-valuenow={currentStep}
      aria-valuetext={`${currentStep} / ${totalSteps}`}
      style={styles.row}
    >
      {Array.from({ length: totalSteps }, (_, index) => (
        <Fragment key={String(index)}>
          {index > 0 && <View style={styles.dash} />}
          <StepperStep {...getStepperStepProps({ index, currentStep, currentStepState })} />
        </Fragment>
      ))}
    </View>
  );
});

export const StepperStep = memo(function StepperStep({ stepNumber, stepState, iconName }: StepperStepProps) {
  const growth = useTextGrowth();
  const styles = useStepStyles({ stepState, growth });
  const tone = stepTextColorMap[stepState];
  return (
    <View style={styles.circle}>
      {iconName ? (
        <Icon name={iconName} size={16 * growth} {...tone} />
      ) : (
        <Typography variant="footnote" mode="regular" {...tone}>
          {stepNumber}
        </Typography>
      )}
    </View>
  );
});
