import { call, put, race, select, take, takeLatest } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getFileNameFromUrl, getUploadFileName } from '@/cloud/graphql/media/files';
import { authActionCreators } from '@/state/auth/actions';
import { cameraActionCreators } from '@/state/camera/actions';
import { uploadOwnPhoto } from '@/state/camera/uploadPhoto';
import { profileActionCreators as actions } from '@/state/profile/actions';
import { unsavedProfileImageSelector } from '@/state/profile/selectors';

function upload(localMediaPath: string, existingPicture?: string) {
  // Reuse the file name of the previous photo, which the new one replaces. Their web addresses still differ, because
  // they contain the photo's version.
  const name = getFileNameFromUrl(existingPicture) || undefined;
  return uploadOwnPhoto({ localMediaPath, uploadMediaPath: getUploadFileName(name) });
}

/** Actions that cancel an upload, because the user has changed or removed the photo, or is signed out. */
const cancelingActions = [
  actions.setUnsavedProfileImage,
  authActionCreators.signOutUserSuccess,
  authActionCreators.deleteUserSuccess,
];

function* uploadProfilePhoto({ payload }: ReturnType<typeof actions.uploadProfilePhoto>) {
  try {
    const image = yield* select(unsavedProfileImageSelector);
    if (image?.type !== 'upload') {
      throw Errors.App.InvalidInput({
        message: 'Default profile images should not be uploaded',
        translationKey: 'errors:profile.defaultProfileImage',
      });
    }
    const { url } = yield* race({
      url: call(upload, image.uri, payload?.existingPicture),
      isAbandoned: take(cancelingActions),
    });
    if (!url) {
      yield* put(cameraActionCreators.cancelUploadPhoto({ id: image.uri }));
      return;
    }
    yield* put(actions.setUnsavedProfileImage());
    yield* put(actions.uploadProfilePhotoSuccess(url));
  } catch (error) {
    workerLog.error('uploadProfilePhoto error:', error);
    yield* put(actions.uploadProfilePhotoFailed(getPromiseError(error)));
  }
}

export function* profilePhotoSaga() {
  yield* takeLatest(actions.uploadProfilePhoto, uploadProfilePhoto);
}
