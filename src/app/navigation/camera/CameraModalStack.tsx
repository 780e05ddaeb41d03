import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import { cameraRoutes } from './cameraTable';

/** The stack that opens over the app to take and cut photos. */
export const CameraModalStack = (props: ModalStackProps) => <ModalStack {...props} routes={cameraRoutes} />;
