import { call, put } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { openImagePicker } from '@/platform/photos/imagePicker';
import { cameraActionCreators as actions } from '@/state/camera/actions';

/**
 * Lets the user pick photos, which replace the photos in the Camera slice. If the user picks none, the previous photos
 * stay.
 */
export function* openPhotoLibrary({ payload }: ReturnType<typeof actions.openPhotoLibrary>) {
  try {
    const picked = yield* call(openImagePicker, { multiple: payload.multiple });
    const isList = Array.isArray(picked);
    if (isList ? picked.length > 0 : picked) {
      yield* put(
        actions.setCameraState({
          shareSource: 'gallery',
          isImageSourceCropped: false,
          capturedImageSource: undefined,
          imageSource: isList ? undefined : picked,
          multiImageSource: isList ? picked : undefined,
        }),
      );
    }
    yield* put(actions.openPhotoLibrarySuccess(picked));
  } catch (error) {
    yield* put(actions.openPhotoLibraryFailed(getPromiseError(error)));
  }
}
