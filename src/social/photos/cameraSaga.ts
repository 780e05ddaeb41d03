/*
 * Connects the camera actions to the sagas that handle them, and runs the uploads itself. One
 * `uploadPhotos` action can carry several photos, which are uploaded in parallel. An upload ends
 * with its own success or failure action, identified by the photo's `id`.
 */
import { all, call, delay, put, race, take, takeEvery, takeLeading } from 'typed-redux-saga';
import { type AppError, Errors, getPromiseError } from '@/base/errors';
import { cameraActionCreators as actions } from '@/state/camera/actions';
import { checkCameraPermission, requestCameraPermission } from './cameraPermission';
import { openPhotoLibrary } from './photoLibrary';
import { uploadSinglePhoto } from './uploadSinglePhoto';

const UPLOAD_LIMIT_MS = 60_000;

type Upload = ReturnType<typeof actions.uploadPhotos>['payload'][number];

function* uploadPhoto({ id, data }: Upload) {
  try {
    // The first effect to finish wins and the others are cancelled, so a late or cancelled upload
    // can't report success afterwards. A cancellation only counts if its `id` is this photo's.
    const { url, isLate, cancellation } = yield* race({
      url: call(uploadSinglePhoto, data),
      isLate: delay(UPLOAD_LIMIT_MS),
      cancellation: take(
        (action: { type: string }) => actions.cancelUploadPhoto.match(action) && action.payload.id === id,
      ),
    });
    if (url) {
      yield* put(actions.uploadPhotosSuccess({ id, url }));
      return;
    }
    let reason: AppError = Errors.Unknown({ message: 'UNKNOWN' });
    if (isLate) reason = Errors.RequestTimedOut({ message: 'TIMEOUT' });
    if (cancellation) reason = Errors.RequestCanceled({ message: 'CANCELED' });
    throw reason;
  } catch (error) {
    yield* put(actions.uploadPhotosFailed({ id, error: getPromiseError(error) }));
  }
}

function* uploadPhotos({ payload }: ReturnType<typeof actions.uploadPhotos>) {
  // `all` would stop the remaining uploads if one threw. `uploadPhoto` catches its errors, so a
  // failed photo doesn't affect the others.
  yield* all(payload.map((upload) => call(uploadPhoto, upload)));
}

/**
 * Handles the camera permission, the photo library and uploads. Each photo is uploaded separately, for one minute at
 * most.
 */
export function* cameraSaga() {
  yield* takeEvery(actions.checkCameraPermission, checkCameraPermission);
  // If several views request the permission at the same time, show only one dialog.
  yield* takeLeading(actions.requestCameraPermission, requestCameraPermission);
  yield* takeEvery(actions.openPhotoLibrary, openPhotoLibrary);
  yield* takeEvery(actions.uploadPhotos, uploadPhotos);
}
