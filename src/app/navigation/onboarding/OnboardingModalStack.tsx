import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import type { OnboardingRouteParams } from '@/onboarding/params';
import { useClosing } from '@/onboarding/steps/useClosing';
import { onboardingRoutes } from './onboardingTable';

interface Props extends ModalStackProps {
  route: { key: string; params?: { screen?: string; params?: OnboardingRouteParams } };
}

/** The stack that opens over the app to set up an account or an appliance. */
export function OnboardingModalStack(props: Props) {
  useClosing(props.route.key, props.route.params?.params);
  return <ModalStack {...props} routes={onboardingRoutes} />;
}
