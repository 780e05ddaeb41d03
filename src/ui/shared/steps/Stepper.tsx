import { Fragment, memo } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { Icon } from '@/ui/design/controls/Icon';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { Typography } from '@/ui/design/theme/Typography';
import { type CurrentStepState, getStepperStepProps, type StepperStepProps } from './getStepperStepProps';
import { stepTextColorMap, useStepStyles, useStyles } from './stepperStyles';

export interface StepperProps {
  totalSteps: number;
  /** Number of the current step. The first step is 1. */
  currentStep: number;
  currentStepState: CurrentStepState;
}

/** Shows the progress of a process with several steps, such as a set-up. */
export const Stepper = memo(function Stepper({ totalSteps, currentStep, currentStepState }: StepperProps) {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  return (
    <View
      accessible={true}
      role="progressbar"
      aria-label={getAccessibleName('step')}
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
  const growth = useTextScale();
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
