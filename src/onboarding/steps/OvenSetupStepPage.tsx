import type { ReactNode } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { AlertText } from '@/ui/design/controls/AlertText';
import { Animation, type AnimationName } from '@/ui/design/controls/animation/Animation';
import { Button } from '@/ui/design/controls/Button';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Stepper, type StepperProps } from '@/ui/shared/steps/Stepper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import { SetupLaterButton } from './SetupLaterButton';

interface OvenStepPageProps {
  step: StepperProps['currentStep'];
  state?: StepperProps['currentStepState'];
  header: string;
  subheader?: string;
  animation: AnimationName;
  /** Whether the animation repeats for as long as the step is shown. */
  isLooping?: boolean;
  /** Shown below the animation. */
  children?: ReactNode;
}

const headerColors = {
  current: undefined,
  error: 'textDestructionPrimary',
  completed: 'textAccent',
} as const;

/** Step of setting up an oven that shows the progress with a short text and an animation. */
export function OvenSetupStepPage({
  step,
  state = 'current',
  header,
  subheader,
  animation,
  isLooping = false,
  children,
}: OvenStepPageProps) {
  const styles = useStyles({ windowHeight: useWindowDimensions().height, hasFailed: state === 'error' });
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <Stepper totalSteps={3} currentStep={step} currentStepState={state} />
        <OnboardingLayout.Header header={header} headerColor={headerColors[state]} subheader={subheader} />
      </OnboardingLayout.Main>
      <Animation name={animation} loop={isLooping} style={styles.picture} />
      <View style={styles.foot}>{children}</View>
    </OnboardingLayout.Root>
  );
}

interface StyleProps {
  windowHeight: number;
  hasFailed: boolean;
}

const useStyles = makeStyles((_, { windowHeight, hasFailed }: StyleProps) => ({
  // Smaller in low windows, which need the room for the buttons. A failed step has two buttons.
  picture: { width: '100%', maxWidth: (hasFailed ? 0.32 : 0.4) * windowHeight, alignSelf: 'center' },
  // At least the height of a button, so that the picture doesn't move from step to step.
  foot: { minHeight: 48, justifyContent: 'flex-end' },
}));

interface OvenFailedStepProps extends Omit<OvenStepPageProps, 'state' | 'isLooping' | 'children'> {
  deviceId: string;
  error?: string;
  labels: { tryAgain: string; setUpLater: string };
  onTryAgain: () => void;
}

/** A step that has failed. The user can try again or set up the oven later. */
export function OvenSetupFailedStep({ deviceId, error, labels, onTryAgain, ...page }: OvenFailedStepProps) {
  return (
    <OvenSetupStepPage {...page} state="error">
      <OnboardingLayout.Footer>
        <AlertText variant="body" color="textDestructionPrimary" textAlign="center">
          {error}
        </AlertText>
        <Button variant="tertiary" onPress={onTryAgain}>
          {labels.tryAgain}
        </Button>
        <SetupLaterButton deviceId={deviceId}>{labels.setUpLater}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OvenSetupStepPage>
  );
}
