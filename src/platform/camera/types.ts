import type { ReactNode, Ref } from 'react';

export type CameraPosition = 'back' | 'front';
export type FlashMode = 'off' | 'on' | 'auto';

/** A photo that was just taken. Width and height are those of the upright photo. */
interface TakenPhoto {
  /** Address of the photo's file on this phone. */
  uri: string;
  width: number;
  height: number;
}

export interface CameraHandle {
  takePhoto(): Promise<TakenPhoto>;
}

interface CameraPreviewProps {
  ref: Ref<CameraHandle>;
  position: CameraPosition;
  /** Flash mode of the next photo. Ignored if the camera has no flash. */
  flash: FlashMode;
  /** Called if the phone has no such camera, or another app is using it. */
  onMissing: () => void;
}

/**
 * Shows what a camera sees, and fills its parent. The camera is on while this component is mounted, and needs the
 * camera permission.
 */
export type CameraPreviewView = (props: CameraPreviewProps) => ReactNode;
