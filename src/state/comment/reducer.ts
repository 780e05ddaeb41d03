import { createReducer } from '@reduxjs/toolkit';
import type { UploadState } from '@/state/camera/types';
import { createUploadedState, createUploadFailedState, uploadingState } from '@/state/camera/uploadState';
import { commentActionCreators as actions } from './actions';

export interface CommentSliceState {
  /** Keyed by comment id, then by the picture's local path, or by its address if it was already online. */
  uploadCommentPhotosState?: Record<string, Record<string, UploadState>>;
}

const initialState: CommentSliceState = {};

function withPhotos(
  state: CommentSliceState,
  commentId: string,
  photos: Record<string, UploadState>,
): CommentSliceState {
  const comments = state.uploadCommentPhotosState;
  return {
    ...state,
    uploadCommentPhotosState: { ...comments, [commentId]: { ...comments?.[commentId], ...photos } },
  };
}

/** Stores the outcome of an upload. Ignores pictures that were deleted meanwhile. */
function storeUploadOutcome(
  state: CommentSliceState,
  { commentId, localMediaPath }: { commentId: string; localMediaPath: string },
  outcome: UploadState,
): CommentSliceState {
  const storedPhoto = state.uploadCommentPhotosState?.[commentId]?.[localMediaPath];
  return storedPhoto ? withPhotos(state, commentId, { [localMediaPath]: outcome }) : state;
}

export const commentReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.uploadCommentPhotos, (state, { payload: { commentId, localMediaPaths } }) =>
      withPhotos(state, commentId, Object.fromEntries(localMediaPaths.map((path) => [path, uploadingState]))),
    )
    .addCase(actions.uploadCommentPhotoSuccess, (state, { payload }) =>
      storeUploadOutcome(state, payload, createUploadedState(payload.url)),
    )
    .addCase(actions.uploadCommentPhotosFailed, (state, { payload }) =>
      storeUploadOutcome(state, payload, createUploadFailedState(payload.error)),
    )
    .addCase(actions.addCommentPhotos, (state, { payload: { commentId, urls } }) => {
      const photos = Object.values(state.uploadCommentPhotosState?.[commentId] ?? {});
      const missing = urls.filter((url) => !photos.some((photo) => photo.data === url));
      return withPhotos(
        state,
        commentId,
        Object.fromEntries(missing.map((url) => [url, createUploadedState(url)])),
      );
    })
    .addCase(actions.deleteCommentPhoto, (state, { payload: { commentId, localMediaPath } }) => {
      delete state.uploadCommentPhotosState?.[commentId]?.[localMediaPath];
    })
    .addCase(actions.forgetCommentPhotos, (state, { payload: { commentId } }) => {
      delete state.uploadCommentPhotosState?.[commentId];
    });
});
