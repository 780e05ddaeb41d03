/*
 * Runs the camera saga in a test store, with the photo picker and the permission functions
 * replaced by mocks, and checks what ends up in the Camera slice. A test sets the mocks' answers,
 * dispatches an action, waits until the matching request state stops loading, and then reads the
 * slice. The picks in the second test build on one another: every pick starts from the state that
 * the previous one left.
 */
import { launchImageLibraryAsync } from 'expo-image-picker';
import { expect, test, vi } from 'vitest';
import { check, request } from '@/platform/permissions';
import { authActionCreators as auth } from '@/state/auth/actions';
import { cameraActionCreators as camera } from '@/state/camera/actions';
import type { CameraSliceState } from '@/state/camera/types';
import { startTestStore } from '@/testing/testStore';
import { cameraSaga } from './cameraSaga';

vi.mock('expo-image-picker', () => ({ launchImageLibraryAsync: vi.fn() }));
vi.mock('@/platform/permissions', () => ({ check: vi.fn(), request: vi.fn() }));
const library = vi.mocked(launchImageLibraryAsync);

const assets = ['one', 'two'].map((name) => ({ uri: `file:///${name}.jpg`, width: 4, height: 3 }));

/**
 * Presets only the given part of the Camera slice. `camera` is a function, so that it reads the
 * current state at every call.
 */
function start(state: Partial<CameraSliceState> = {}) {
  const app = startTestStore({ families: [cameraSaga], state: { Camera: state } });
  return { ...app, camera: () => app.getState().Camera };
}

test.each([
  ['known', 'granted', undefined, true, undefined],
  ['granted on request', 'denied', 'granted', true, undefined],
  [
    'refused',
    'denied',
    'blocked',
    false,
    { code: 'blocked', translationKey: 'errors:permissions.cameraRequired' },
  ],
] as const)(
  'the store contains the result of a request for a camera permission that is %s',
  async (_case, known, answer, cameraEnabled, error) => {
    vi.mocked(check).mockResolvedValue(known);
    // Clears the calls and the answer of the preceding case, since the number of calls is checked
    // at the end.
    vi.mocked(request).mockReset();
    if (answer) vi.mocked(request).mockResolvedValue(answer);
    const app = start();
    app.dispatch(camera.requestCameraPermission());
    await vi.waitFor(() => expect(app.camera().requestCameraState?.loading).toBe(false));
    expect(app.camera()).toMatchObject({ cameraEnabled });
    if (error) expect(app.camera().requestCameraState?.error).toMatchObject(error);
    expect(request).toHaveBeenCalledTimes(answer ? 1 : 0);
  },
);

test('picked photos replace the previous ones, which stay if nothing is picked', async () => {
  const takenPhoto = {
    imageSource: { uri: 'file:///me.jpg' },
    shareSource: 'camera',
    isImageSourceCropped: true,
  } as const;
  const app = start(takenPhoto);
  const pick = async (multiple: boolean, picked: typeof assets | null) => {
    library.mockResolvedValueOnce(
      picked ? { canceled: false, assets: picked } : { canceled: true, assets: null },
    );
    app.dispatch(camera.openPhotoLibrary({ multiple }));
    // From the second pick on, `loading` is already false before the dispatch, so this wait relies
    // on the dispatch itself setting it to true.
    await vi.waitFor(() => expect(app.camera().openLibraryState?.loading).toBe(false));
    return app.camera();
  };
  expect(await pick(false, null)).toMatchObject(takenPhoto);
  expect(await pick(true, null)).toMatchObject(takenPhoto);
  // The single photo is taken out and checked separately, because toMatchObject would ignore a
  // leftover property.
  const { imageSource, ...several } = await pick(true, assets);
  expect(imageSource).toBeUndefined();
  expect(several).toMatchObject({
    shareSource: 'gallery',
    isImageSourceCropped: false,
    multiImageSource: assets,
  });
  const { multiImageSource, ...one } = await pick(false, assets);
  expect(multiImageSource).toBeUndefined();
  expect(one).toMatchObject({ imageSource: assets[0] });

  app.dispatch(auth.signOutUserSuccess());
  // toEqual skips undefined properties, so this proves that no photo, source or request state
  // keeps a value after signing out.
  expect(app.camera()).toEqual({ cameraEnabled: false });
});
