import type { ScreenName } from '@/navigation/screens';
import { NavBar, type NavBarProps } from '@/ui/design/navBar/NavBar';
import type { OnboardingRouteParams } from '../params';
import { StepBar } from '../steps/StepBar';
import { useScreenContent } from '../steps/useScreenContent';

interface Props extends Pick<NavBarProps, 'leftComponent'> {
  screen: ScreenName;
  params: OnboardingRouteParams;
}

/** Shows where the onboarding stands. Who only changes the network of an appliance is in none. */
export function WifiNavBar({ screen, params, leftComponent }: Props) {
  const { deviceCategory, isReconnect, isChangeNetwork } = params;
  const content = useScreenContent({ screenLocation: screen, deviceCategory, isReconnect });
  return (
    <NavBar
      leftComponent={leftComponent}
      hasBorderBottom={false}
      centerComponent={
        isChangeNetwork ? undefined : (
          <StepBar numberOfSteps={content.totalStep} progressData={content.progress} />
        )
      }
    />
  );
}
