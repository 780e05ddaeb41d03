import { put, type SagaGenerator, take } from 'typed-redux-saga';
import { cameraActionCreators as actions } from './actions';
import type { PhotoUpload } from './types';

type Outcome = ReturnType<typeof actions.uploadPhotosSuccess | typeof actions.uploadPhotosFailed>;

/** Other photos may be on their way as well. */
const isOutcomeOf = (id: string) => (action: { type: string }) =>
  (actions.uploadPhotosSuccess.match(action) || actions.uploadPhotosFailed.match(action)) &&
  action.payload.id === id;

/** Stores a photo and answers its public address. The id is the upload's own: no two may run under one. */
export function* uploadPhoto(id: string, data: PhotoUpload): SagaGenerator<string> {
  yield* put(actions.uploadPhotos([{ id, data }]));
  const { payload } = (yield* take(isOutcomeOf(id))) as Outcome;
  if ('error' in payload) throw payload.error;
  return payload.url;
}

/** For a photo that belongs to the user and to no comment. */
export const uploadOwnPhoto = (photo: Pick<PhotoUpload, 'localMediaPath' | 'uploadMediaPath'>) =>
  uploadPhoto(photo.localMediaPath, { mediaType: 'image', category: 'profiles', ...photo });
