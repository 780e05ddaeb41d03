import type { PromiseError } from '@/base/errors';
import type { PickedPhoto } from '@/platform/photos/imagePicker';
import type { PromiseState } from '@/state/access/promiseState';

/** A picture that was taken, picked or cropped. */
export type PhotoSource = Pick<PickedPhoto, 'uri'> & Partial<PickedPhoto>;

export interface PhotoUpload {
  mediaType: 'image';
  category: 'comments' | 'profiles';
  localMediaPath: string;
  /** The file name that the picture gets in the cloud. */
  uploadMediaPath: string;
  commentId?: string;
}

/** State of a photo's upload. `data` is the photo's public address. */
export interface UploadState {
  loading: boolean;
  data?: string;
  error: PromiseError | null;
}

export interface CameraSliceState {
  cameraEnabled: boolean;
  /** The picture that the user is editing or sharing. Screens clear it when they no longer need it. */
  imageSource?: PhotoSource;
  /** `imageSource` with the share overlay rendered onto it. */
  capturedImageSource?: PhotoSource;
  multiImageSource?: PhotoSource[];
  shareSource?: 'camera' | 'gallery';
  isImageSourceCropped?: boolean;
  checkCameraState?: PromiseState<boolean>;
  requestCameraState?: PromiseState<true>;
  openLibraryState?: PromiseState<PickedPhoto | PickedPhoto[]>;
  /** Keyed by the upload's id. */
  uploadPhotoState?: Record<string, UploadState>;
}
