import type { ProgressEnum } from '@/base/catalogue/onboardingContent';
import { NavBar, type NavBarProps } from '@/ui/design/navBar/NavBar';
import { StepBar } from './StepBar';

interface Props extends Pick<NavBarProps, 'leftComponent'> {
  progress: readonly ProgressEnum[] | undefined;
  /** A person who only changes something is in no onboarding. */
  hasSteps: boolean | undefined;
}

/** The bar over a step of adding a cooker or a hub: shows how far the onboarding is. */
export function StepNavBar({ progress, hasSteps, leftComponent }: Props) {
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
