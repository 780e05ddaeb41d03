import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import { setupCookRoutes } from './setupCookTable';

export const SetupCookModalStack = (props: ModalStackProps) => (
  <ModalStack {...props} routes={setupCookRoutes} />
);
