import { put, type SagaGenerator, take } from 'typed-redux-saga';
import { cameraActionCreators as actions } from './actions';
import type { PhotoUpload } from './types';

type Outcome = ReturnType<typeof actions.uploadPhotosSuccess | typeof actions.uploadPhotosFailed>;

/** Returns a function that matches the outcome of this upload. Other photos may be uploading, too. */
const isOutcomeOf = (id: string) => (action: { type: string }) =>
  (actions.uploadPhotosSuccess.match(action) || actions.uploadPhotosFailed.match(action)) &&
  action.payload.id === id;

/** Uploads a photo and returns its public address. Each running upload needs a unique id. */
export function* uploadPhoto(id: string, data: PhotoUpload): SagaGenerator<string> {
  yield* put(actions.uploadPhotos([{ id, data }]));
  const { payload } = (yield* take(isOutcomeOf(id))) as Outcome;
  if ('error' in payload) throw payload.error;
  return payload.url;
}

/** Uploads a photo for the user's profile. Returns its public address. */
export const uploadOwnPhoto = (photo: Pick<PhotoUpload, 'localMediaPath' | 'uploadMediaPath'>) =>
  uploadPhoto(photo.localMediaPath, { mediaType: 'image', category: 'profiles', ...photo });
