import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { cameraActionCreators as actions } from './actions';
import { cameraReducer } from './reducer';
import type { PhotoUpload } from './types';

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    setCameraState: 'CAMERA_SET_STATE',
    checkCameraPermission: 'CAMERA_CHECK_PERMISSION',
    checkCameraPermissionSuccess: 'CAMERA_CHECK_PERMISSION_SUCCESS',
    checkCameraPermissionFailed: 'CAMERA_CHECK_PERMISSION_FAILED',
    requestCameraPermission: 'CAMERA_REQUEST_PERMISSION',
    requestCameraPermissionSuccess: 'CAMERA_REQUEST_PERMISSION_SUCCESS',
    requestCameraPermissionFailed: 'CAMERA_REQUEST_PERMISSION_FAILED',
    openPhotoLibrary: 'CAMERA_OPEN_PHOTO_LIBRARY',
    openPhotoLibrarySuccess: 'CAMERA_OPEN_PHOTO_LIBRARY_SUCCESS',
    openPhotoLibraryFailed: 'CAMERA_OPEN_PHOTO_LIBRARY_FAILED',
    uploadPhotos: 'CAMERA_UPLOAD_PHOTO',
    uploadPhotosSuccess: 'CAMERA_UPLOAD_PHOTO_SUCCESS',
    uploadPhotosFailed: 'CAMERA_UPLOAD_PHOTO_FAILED',
    cancelUploadPhoto: 'CAMERA_CANCEL_UPLOAD_PHOTO',
  });
});

test('each photo has its own upload state', () => {
  const data: PhotoUpload = {
    mediaType: 'image',
    category: 'profiles',
    localMediaPath: 'file:///dish.jpg',
    uploadMediaPath: 'dish.jpg',
  };
  const error = Errors.RequestTimedOut({ message: 'TIMEOUT' }).promiseError;
  const state = [
    actions.uploadPhotos([
      { id: 'one', data },
      { id: 'two', data },
    ]),
    actions.uploadPhotosFailed({ id: 'two', error }),
    actions.uploadPhotos([{ id: 'three', data }]),
    actions.uploadPhotosSuccess({ id: 'one', url: 'https://media/one.jpg' }),
    actions.cancelUploadPhoto({ id: 'three' }),
  ].reduce(cameraReducer, undefined);
  expect(state?.uploadPhotoState).toEqual({
    one: { loading: false, data: 'https://media/one.jpg', error: null },
    two: { loading: false, error },
    three: { loading: true, error: null },
  });
});

test('the current picture can be set and cleared during other requests', () => {
  const state = [
    actions.checkCameraPermission(),
    actions.setCameraState({ imageSource: { uri: 'file:///dish.jpg' }, shareSource: 'camera' }),
    actions.checkCameraPermissionSuccess(true),
    actions.requestCameraPermission(),
    actions.openPhotoLibraryFailed(Errors.Unknown.promiseError),
    actions.setCameraState({ imageSource: undefined }),
  ].reduce(cameraReducer, undefined);
  expect(state).toEqual({
    cameraEnabled: false,
    shareSource: 'camera',
    checkCameraState: { loading: false, data: true, error: null },
    requestCameraState: { loading: true, data: null, error: null },
    openLibraryState: { loading: false, data: null, error: Errors.Unknown.promiseError },
  });
});
