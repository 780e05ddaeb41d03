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

function start(state: Partial<CameraSliceState> = {}) {
  const app = startTestStore({ families: [cameraSaga], state: { Camera: state } });
  return { ...app, camera: () => app.getState().Camera };
}

test.each([
  ['known', 'granted', undefined, true, undefined],
  ['given when asked', 'denied', 'granted', true, undefined],
  [
    'refused',
    'denied',
    'blocked',
    false,
    { code: 'blocked', translationKey: 'errors:permissions.cameraRequired' },
  ],
] as const)('a permission that is %s', async (_case, known, answer, cameraEnabled, error) => {
  vi.mocked(check).mockResolvedValue(known);
  vi.mocked(request).mockReset();
  if (answer) vi.mocked(request).mockResolvedValue(answer);
  const app = start();
  app.dispatch(camera.requestCameraPermission());
  await vi.waitFor(() => expect(app.camera().requestCameraState?.loading).toBe(false));
  expect(app.camera()).toMatchObject({ cameraEnabled });
  if (error) expect(app.camera().requestCameraState?.error).toMatchObject(error);
  expect(request).toHaveBeenCalledTimes(answer ? 1 : 0);
});

test('what is picked takes the place of the photo in hand, and a pick of nothing changes nothing', async () => {
  const taken = {
    imageSource: { uri: 'file:///me.jpg' },
    shareSource: 'camera',
    isImageSourceCropped: true,
  } as const;
  const app = start(taken);
  const pick = async (multiple: boolean, picked: typeof assets | null) => {
    library.mockResolvedValueOnce(
      picked ? { canceled: false, assets: picked } : { canceled: true, assets: null },
    );
    app.dispatch(camera.openPhotoLibrary({ multiple }));
    await vi.waitFor(() => expect(app.camera().openLibraryState?.loading).toBe(false));
    return app.camera();
  };
  expect(await pick(false, null)).toMatchObject(taken);
  expect(await pick(true, null)).toMatchObject(taken);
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
  expect(app.camera()).toEqual({ cameraEnabled: false });
});
