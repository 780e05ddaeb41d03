import { all, call, put, race, select, take, takeEvery } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { graphqlLog, workerLog } from '@/base/log';
import { getUploadFileName } from '@/cloud/graphql/media/files';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { authActionCreators as auth } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { cameraActionCreators as camera } from '@/state/camera/actions';
import { uploadPhoto } from '@/state/camera/uploadPhoto';
import { commentActionCreators as actions } from '@/state/comment/actions';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';
import { removeAllUnsent } from './unsent';

interface Photo {
  commentId: string;
  localMediaPath: string;
}

const matchPhotoRemoval =
  ({ commentId, localMediaPath }: Photo) =>
  (action: { type: string }) =>
    (actions.forgetCommentPhotos.match(action) && action.payload.commentId === commentId) ||
    (actions.deleteCommentPhoto.match(action) &&
      action.payload.commentId === commentId &&
      action.payload.localMediaPath === localMediaPath);

function* uploadCommentPhoto(photo: Photo) {
  const { commentId, localMediaPath } = photo;
  // The upload's ID includes the comment's ID, because the same photo may be added to two comments.
  const id = `${commentId} ${localMediaPath}`;
  const uploadMediaPath = getUploadFileName();
  const data = {
    mediaType: 'image',
    category: 'comments',
    commentId,
    localMediaPath,
    uploadMediaPath,
  } as const;
  try {
    const { url, dropped } = yield* race({
      url: call(uploadPhoto, id, data),
      dropped: take(matchPhotoRemoval(photo)),
    });
    if (dropped) yield* put(camera.cancelUploadPhoto({ id }));
    if (url) yield* put(actions.uploadCommentPhotoSuccess({ ...photo, url }));
  } catch (error) {
    workerLog.error('error adding comment photo', error);
    yield* put(actions.uploadCommentPhotosFailed({ ...photo, error: getPromiseError(error) }));
  }
}

function* uploadCommentPhotos({ payload }: ReturnType<typeof actions.uploadCommentPhotos>) {
  const { commentId, localMediaPaths } = payload;
  yield* all(
    localMediaPaths.map((localMediaPath) => call(uploadCommentPhoto, { commentId, localMediaPath })),
  );
}

/**
 * Frees the browser's copy of a picked photo when the photo is removed or its comment is sent. Until then it may have
 * to be uploaded again.
 */
function* releaseRemovedPhotos({ payload }: ReturnType<typeof actions.uploadCommentPhotos>) {
  const { commentId, localMediaPaths } = payload;
  yield* all(
    localMediaPaths.map((localMediaPath) =>
      call(function* () {
        yield* take(matchPhotoRemoval({ commentId, localMediaPath }));
        yield* call(releasePhoto, localMediaPath);
      }),
    ),
  );
}

function* retryUploads({ payload: { commentId } }: ReturnType<typeof actions.retryUploadCommentPhotos>) {
  const photos = yield* select(photoStateByCommentIdSelector, { commentId });
  const failed = Object.entries(photos ?? {}).flatMap(([path, { error }]) => (error ? path : []));
  if (failed.length > 0) yield* put(actions.uploadCommentPhotos({ commentId, localMediaPaths: failed }));
}

function* clearPhoto({ payload }: ReturnType<typeof actions.clearCommentPhoto>) {
  yield* put(actions.deleteCommentPhoto(payload));
}

/** Copies the progress of the uploads to the GraphQL cache, where comment cards and waiting requests read it. */
function* mirrorPhotos({ payload: { commentId } }: { payload: { commentId: string } }) {
  try {
    const { cacheUploadProgress } = yield* call(() => import('./photoSubmission'));
    cacheUploadProgress(commentId);
  } catch (error) {
    graphqlLog.error('Error updating cache', error);
  }
}

/** Deletes a user's unsent comments once their account is deleted. */
function* removeUnsentWithAccount() {
  const userId = yield* select(userIdSelector);
  const { isGone } = yield* race({
    isGone: take(auth.deleteUserSuccess),
    failed: take(auth.deleteUserFailed),
  });
  if (isGone && userId) yield* call(removeAllUnsent, userId);
}

/** Uploads the photos of a comment while the user is still writing its text. */
export function* commentSaga() {
  yield* takeEvery(Object.values(actions), mirrorPhotos);
  yield* takeEvery(actions.uploadCommentPhotos, uploadCommentPhotos);
  yield* takeEvery(actions.uploadCommentPhotos, releaseRemovedPhotos);
  yield* takeEvery(actions.retryUploadCommentPhotos, retryUploads);
  yield* takeEvery(actions.clearCommentPhoto, clearPhoto);
  yield* takeEvery(auth.deleteUser, removeUnsentWithAccount);
}
