import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases } from '@/state/access/promiseState';
import { cameraActionCreators as actions } from './actions';
import type { CameraSliceState, UploadState } from './types';
import { createUploadedState, createUploadFailedState, uploadingState } from './uploadState';

const initialState: CameraSliceState = { cameraEnabled: false };

function withUploads(state: CameraSliceState, uploads: Record<string, UploadState>): CameraSliceState {
  return { ...state, uploadPhotoState: { ...state.uploadPhotoState, ...uploads } };
}

export const cameraReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setCameraState, (state, { payload }) => {
      Object.assign(state, payload);
    })
    .addCase(actions.uploadPhotos, (state, { payload }) =>
      withUploads(state, Object.fromEntries(payload.map(({ id }) => [id, uploadingState]))),
    )
    .addCase(actions.uploadPhotosSuccess, (state, { payload: { id, url } }) =>
      withUploads(state, { [id]: createUploadedState(url) }),
    )
    .addCase(actions.uploadPhotosFailed, (state, { payload: { id, error } }) =>
      withUploads(state, { [id]: createUploadFailedState(error) }),
    );
  addRequestCases(builder, 'checkCameraState', {
    loading: actions.checkCameraPermission,
    success: actions.checkCameraPermissionSuccess,
    failed: actions.checkCameraPermissionFailed,
  });
  addRequestCases(builder, 'requestCameraState', {
    loading: actions.requestCameraPermission,
    success: actions.requestCameraPermissionSuccess,
    failed: actions.requestCameraPermissionFailed,
  });
  addRequestCases(builder, 'openLibraryState', {
    loading: actions.openPhotoLibrary,
    success: actions.openPhotoLibrarySuccess,
    failed: actions.openPhotoLibraryFailed,
  });
});
