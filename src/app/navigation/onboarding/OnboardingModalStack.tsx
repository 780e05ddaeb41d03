/*
 * Renders the onboarding steps as a modal stack and ties the end of a set-up to the route of this
 * modal.
 */
import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import type { OnboardingRouteParams } from '@/onboarding/params';
import { useEndSetupOnClose } from '@/onboarding/steps/useEndSetupOnClose';
import { onboardingRoutes } from './onboardingTable';

interface Props extends ModalStackProps {
  route: { key: string; params?: { screen?: string; params?: OnboardingRouteParams } };
}

export function OnboardingModalStack(props: Props) {
  // The outer `params` name the step, the inner ones are the step's own.
  useEndSetupOnClose(props.route.key, props.route.params?.params);
  return <ModalStack {...props} routes={onboardingRoutes} />;
}
