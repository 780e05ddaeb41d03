import { ModalStack, type ModalStackProps } from '@/app/navigation/ModalStack';
import { cameraRoutes } from './cameraTable';

export const CameraModalStack = (props: ModalStackProps) => <ModalStack {...props} routes={cameraRoutes} />;
