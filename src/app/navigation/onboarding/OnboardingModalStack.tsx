import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import { onboardingRoutes } from './onboardingTable';

/** The stack that opens over the app to set up an account or an appliance. */
export const OnboardingModalStack = (props: ModalStackProps) => (
  <ModalStack {...props} routes={onboardingRoutes} />
);
