import type { ProgressEnum } from '@/base/catalogue/onboardingContent';
import { NavBar, type NavBarProps } from '@/ui/design/navBar/NavBar';
import { StepBar } from './StepBar';

interface Props extends Pick<NavBarProps, 'leftComponent'> {
  progress: readonly ProgressEnum[] | undefined;
  /** Whether to show the steps. Not needed if the user only changes something, such as the appliance's network. */
  hasSteps: boolean | undefined;
}

/** Navigation bar for the steps of adding a cooker or a hub. Shows the progress. */
export function SetupStepNavBar({ progress, hasSteps, leftComponent }: Props) {
  return (
    <NavBar
      hasBorderBottom={false}
      leftComponent={leftComponent}
      centerComponent={
        hasSteps ? <StepBar numberOfSteps={progress?.length ?? 0} progressData={progress} /> : undefined
      }
    />
  );
}
