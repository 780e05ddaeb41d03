import { call, put, select, take, takeLatest } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getFileExtensionFromUrl, getFileNameFromUrl } from '@/cloud/graphql/media/files';
import { cameraActionCreators as camera } from '@/state/camera/actions';
import { profileActionCreators as actions } from '@/state/profile/actions';
import { unsavedProfileImageSelector } from '@/state/profile/selectors';

/** Of the addresses that browsers give to pictures in memory: those were cropped, which makes them JPEG. */
const CROPPED_EXTENSION = 'jpg';

type Outcome = ReturnType<typeof camera.uploadPhotosSuccess | typeof camera.uploadPhotosFailed>;

/** Photos of comments may be on their way as well. */
const isOutcomeOf = (id: string) => (action: { type: string }) =>
  (camera.uploadPhotosSuccess.match(action) || camera.uploadPhotosFailed.match(action)) &&
  action.payload.id === id;

function* makeName() {
  const { randomUUID } = yield* call(() => import('expo-crypto'));
  return randomUUID();
}

function* upload(localMediaPath: string, existingPicture?: string) {
  // A photo that replaces another one keeps its name; the version in its address tells them apart.
  const name = getFileNameFromUrl(existingPicture) || (yield* makeName());
  const extension = getFileExtensionFromUrl(localMediaPath) || CROPPED_EXTENSION;
  const data = {
    mediaType: 'image',
    category: 'profiles',
    localMediaPath,
    uploadMediaPath: `${name}.${extension}`,
  } as const;
  yield* put(camera.uploadPhotos([{ id: localMediaPath, data }]));
  const { payload } = (yield* take(isOutcomeOf(localMediaPath))) as Outcome;
  if ('error' in payload) throw payload.error;
  return payload.url;
}

function* uploadProfilePhoto({ payload }: ReturnType<typeof actions.uploadProfilePhoto>) {
  try {
    const image = yield* select(unsavedProfileImageSelector);
    if (image?.type !== 'upload') {
      throw Errors.App.InvalidInput({
        message: 'Default profile images should not be uploaded',
        translationKey: 'errors:profile.defaultProfileImage',
      });
    }
    const url = yield* upload(image.uri, payload?.existingPicture);
    yield* put(actions.setUnsavedProfileImage());
    yield* put(actions.uploadProfilePhotoSuccess(url));
  } catch (error) {
    workerLog.error('uploadProfilePhoto error:', error);
    yield* put(actions.uploadProfilePhotoFailed(getPromiseError(error)));
  }
}

/** Uploads the photo that somebody chose for their profile. */
export function* profilePhotoSaga() {
  yield* takeLatest(actions.uploadProfilePhoto, uploadProfilePhoto);
}
