import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import { setupCookRoutes } from './setupCookTable';

/** The stack that opens over the app to set up a cook. */
export const SetupCookModalStack = (props: ModalStackProps) => (
  <ModalStack {...props} routes={setupCookRoutes} />
);
