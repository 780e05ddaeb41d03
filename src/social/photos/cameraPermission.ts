/*
 * Checks and requests the camera permission, and reports the results to the Camera slice. A
 * request first dispatches a check and waits for its outcome, then asks the user only if the slice
 * still says that the camera is disabled. Both sagas turn errors into failure actions, so an error
 * doesn't end the saga that started them.
 */
import { call, put, race, select, take } from 'typed-redux-saga';
import { APP_NAME } from '@/base/appName';
import { Errors, getPromiseError } from '@/base/errors';
import { check } from '@/platform/permissions';
import { getCameraConst } from '@/platform/photos';
import { requestPermission } from '@/state/app/permissionRequests';
import { cameraActionCreators as actions } from '@/state/camera/actions';
import { cameraEnabledSelector } from '@/state/camera/selectors';

/** Checks the camera permission without showing a dialog. */
export function* checkCameraPermission() {
  try {
    const cameraEnabled = (yield* call(check, getCameraConst())) === 'granted';
    // Store the result before reporting success, because a waiting request reads it from the state
    // as soon as it sees the success action.
    yield* put(actions.setCameraState({ cameraEnabled }));
    yield* put(actions.checkCameraPermissionSuccess(cameraEnabled));
  } catch (error) {
    yield* put(actions.checkCameraPermissionFailed(getPromiseError(error)));
  }
}

function* requireCameraAccess() {
  const status = yield* call(requestPermission, getCameraConst());
  if (status === 'granted') return;
  const message = `${APP_NAME} does not have access to your Camera. Please allow access in order to take a picture.`;
  throw Errors.Permissions.CameraRequired({ code: status, message });
}

/** Requests the camera permission. Only shows a dialog if it isn't granted yet. */
export function* requestCameraPermission() {
  try {
    yield* put(actions.checkCameraPermission());
    const { failure } = yield* race({
      checked: take(actions.checkCameraPermissionSuccess),
      failure: take(actions.checkCameraPermissionFailed),
    });
    // A failed check also fails the request, with the same error.
    if (failure) throw failure.payload;
    if (!(yield* select(cameraEnabledSelector))) yield* call(requireCameraAccess);
    yield* put(actions.setCameraState({ cameraEnabled: true }));
    yield* put(actions.requestCameraPermissionSuccess(true));
  } catch (error) {
    yield* put(actions.requestCameraPermissionFailed(getPromiseError(error)));
  }
}
