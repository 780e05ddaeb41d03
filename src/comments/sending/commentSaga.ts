import { all, call, put, race, select, take, takeEvery } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { graphqlLog, workerLog } from '@/base/log';
import { nameUpload } from '@/cloud/graphql/media/files';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { authActionCreators as auth } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { cameraActionCreators as camera } from '@/state/camera/actions';
import { uploadPhoto } from '@/state/camera/uploadPhoto';
import { commentActionCreators as actions } from '@/state/comment/actions';
import { photoStateByCommentIdSelector } from '@/state/comment/selectors';
import { forgetAllUnsent } from './unsent';

interface Photo {
  commentId: string;
  localMediaPath: string;
}

const isDropped =
  ({ commentId, localMediaPath }: Photo) =>
  (action: { type: string }) =>
    (actions.forgetCommentPhotos.match(action) && action.payload.commentId === commentId) ||
    (actions.deleteCommentPhoto.match(action) &&
      action.payload.commentId === commentId &&
      action.payload.localMediaPath === localMediaPath);

function* uploadCommentPhoto(photo: Photo) {
  const { commentId, localMediaPath } = photo;
  // The same picture may go to two comments.
  const id = `${commentId} ${localMediaPath}`;
  const uploadMediaPath = nameUpload();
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
      dropped: take(isDropped(photo)),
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

/** A picked photo is held as long as its comment may need it: it may have to be sent once more. */
function* releaseWhenDropped({ payload }: ReturnType<typeof actions.uploadCommentPhotos>) {
  const { commentId, localMediaPaths } = payload;
  yield* all(
    localMediaPaths.map((localMediaPath) =>
      call(function* () {
        yield* take(isDropped({ commentId, localMediaPath }));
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

/** Shows the cards, and the comment that waits for its photos, how far they are. */
function* mirrorPhotos({ payload: { commentId } }: { payload: { commentId: string } }) {
  try {
    const { storePhotoSubmission } = yield* call(() => import('./photoSubmission'));
    storePhotoSubmission(commentId);
  } catch (error) {
    graphqlLog.error('Error updating cache', error);
  }
}

/** What somebody hasn't sent waits for them, but not longer than their account lives. */
function* forgetWithAccount() {
  const userId = yield* select(userIdSelector);
  const { isGone } = yield* race({
    isGone: take(auth.deleteUserSuccess),
    failed: take(auth.deleteUserFailed),
  });
  if (isGone && userId) yield* call(forgetAllUnsent, userId);
}

/** Uploads the photos of comments while their text is still being written. */
export function* commentSaga() {
  yield* takeEvery(Object.values(actions), mirrorPhotos);
  yield* takeEvery(actions.uploadCommentPhotos, uploadCommentPhotos);
  yield* takeEvery(actions.uploadCommentPhotos, releaseWhenDropped);
  yield* takeEvery(actions.retryUploadCommentPhotos, retryUploads);
  yield* takeEvery(actions.clearCommentPhoto, clearPhoto);
  yield* takeEvery(auth.deleteUser, forgetWithAccount);
}
