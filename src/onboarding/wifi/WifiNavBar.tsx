import type { ScreenName } from '@/navigation/screens';
import type { NavBarProps } from '@/ui/design/navBar/NavBar';
import type { OnboardingRouteParams } from '../params';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';

interface Props extends Pick<NavBarProps, 'leftComponent'> {
  screen: ScreenName;
  params: OnboardingRouteParams;
}

/**
 * Navigation bar with the progress of the onboarding. No progress is shown if the user only changes an appliance's
 * network.
 */
export function WifiNavBar({ screen, params, leftComponent }: Props) {
  const { deviceCategory, isReconnect, isChangeNetwork } = params;
  const { progress } = useScreenContent({ screenLocation: screen, deviceCategory, isReconnect });
  return <SetupStepNavBar progress={progress} hasSteps={!isChangeNetwork} leftComponent={leftComponent} />;
}
