import type { RootState } from '@/state/slices';

type State = Pick<RootState, 'Camera'>;

export const cameraEnabledSelector = (state: State) => state.Camera.cameraEnabled;
export const imageSourceSelector = (state: State) => state.Camera.imageSource;
export const capturedImageSourceSelector = (state: State) => state.Camera.capturedImageSource;
export const shareSourceSelector = (state: State) => state.Camera.shareSource;
