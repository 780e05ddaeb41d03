import { createAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { PickedPhoto } from '@/platform/photos/imagePicker';
import type { CameraSliceState, PhotoUpload } from './types';

export const cameraActionCreators = {
  setCameraState: createAction<Partial<CameraSliceState>>('CAMERA_SET_STATE'),
  checkCameraPermission: createAction('CAMERA_CHECK_PERMISSION'),
  checkCameraPermissionSuccess: createAction<boolean>('CAMERA_CHECK_PERMISSION_SUCCESS'),
  checkCameraPermissionFailed: createAction<PromiseError>('CAMERA_CHECK_PERMISSION_FAILED'),
  requestCameraPermission: createAction('CAMERA_REQUEST_PERMISSION'),
  requestCameraPermissionSuccess: createAction<true>('CAMERA_REQUEST_PERMISSION_SUCCESS'),
  requestCameraPermissionFailed: createAction<PromiseError>('CAMERA_REQUEST_PERMISSION_FAILED'),
  openPhotoLibrary: createAction<{ multiple?: boolean }>('CAMERA_OPEN_PHOTO_LIBRARY'),
  /** The payload is undefined if the user picked nothing. */
  openPhotoLibrarySuccess: createAction<PickedPhoto | PickedPhoto[] | undefined>(
    'CAMERA_OPEN_PHOTO_LIBRARY_SUCCESS',
  ),
  openPhotoLibraryFailed: createAction<PromiseError>('CAMERA_OPEN_PHOTO_LIBRARY_FAILED'),
  uploadPhotos: createAction<{ id: string; data: PhotoUpload }[]>('CAMERA_UPLOAD_PHOTO'),
  uploadPhotosSuccess: createAction<{ id: string; url: string }>('CAMERA_UPLOAD_PHOTO_SUCCESS'),
  uploadPhotosFailed: createAction<{ id: string; error: PromiseError }>('CAMERA_UPLOAD_PHOTO_FAILED'),
  /** The cancelled upload ends with `uploadPhotosFailed`. */
  cancelUploadPhoto: createAction<{ id: string }>('CAMERA_CANCEL_UPLOAD_PHOTO'),
};
