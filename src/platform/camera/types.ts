import type { ReactNode, Ref } from 'react';

export type CameraPosition = 'back' | 'front';
export type FlashMode = 'off' | 'on' | 'auto';

/** A photo just taken, upright as people see it. */
interface TakenPhoto {
  /** The address of its file on this phone. */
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
  /** Of the next photo; a camera without a flash takes it all the same. */
  flash: FlashMode;
  /** The phone has no camera there, or another app holds it. */
  onMissing: () => void;
}

/** What a camera sees, over the whole parent. It works while it is drawn, and needs the camera's permission. */
export type CameraPreviewView = (props: CameraPreviewProps) => ReactNode;
