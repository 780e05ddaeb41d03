import { put, type SagaGenerator, take } from 'typed-redux-saga';
import { cameraActionCreators as actions } from './actions';
import type { PhotoUpload } from './types';

type Outcome = ReturnType<typeof actions.uploadPhotosSuccess | typeof actions.uploadPhotosFailed>;

/** Other photos may be on their way as well. */
const isOutcomeOf = (id: string) => (action: { type: string }) =>
  (actions.uploadPhotosSuccess.match(action) || actions.uploadPhotosFailed.match(action)) &&
  action.payload.id === id;

type Photo = Pick<PhotoUpload, 'localMediaPath' | 'uploadMediaPath'>;

/** Stores a photo that belongs to the user and to no comment, and answers its public address. */
export function* uploadOwnPhoto(photo: Photo): SagaGenerator<string> {
  const id = photo.localMediaPath;
  yield* put(actions.uploadPhotos([{ id, data: { mediaType: 'image', category: 'profiles', ...photo } }]));
  const { payload } = (yield* take(isOutcomeOf(id))) as Outcome;
  if ('error' in payload) throw payload.error;
  return payload.url;
}
