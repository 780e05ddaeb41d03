/*
 * Tests the camera, cropping, the photo library and sharing in a browser, with the whole app and a
 * simulated phone. The tests press buttons by their accessible names, then check the current
 * screen, the Camera slice and the pixels or bytes of the resulting files. The simulated phone and
 * the recorded analytics are shared by the tests, so they are reset before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { goBack, navigate } from '@/navigation/navigationService';
import { getBlob } from '@/platform/photos';
import { photoCopies } from '@/platform/photos/photoEditor';
import { releasePhoto } from '@/platform/photos/releasePhoto';
import { shareSheet } from '@/platform/share';
import { preloadDialogs } from '@/testing/DialogStage';
import { simulatePhoneEnvironment } from '@/testing/phoneEnvironment';
import { pickPhoto } from '@/testing/photoLibrary';
import { recordAnalytics } from '@/testing/recordedAnalytics';
import { renderApp } from '@/testing/renderApp';
import { cameraSaga } from './cameraSaga';
import { cornerColors, makePhoto, orientations, readPhoto } from './testing';

// Load lazy code first, so that it doesn't use up the tests' time limits.
await Promise.all([
  import('@/app/navigation/camera/CameraModalStack'),
  import('./camera/RecipeCamera'),
  import('./camera/Snap'),
  import('./share/ShareRecipePhoto'),
  import('./crop/CropImage'),
  preloadDialogs('CameraPermissionModal'),
]);

const { logEvent } = recordAnalytics();
/**
 * Keeps only the events about sharing, as pairs of name and parameters, because other events are
 * logged as well.
 */
const getShares = () =>
  logEvent.mock.calls.flatMap(([name, parameters]) =>
    name.startsWith('gc.share_photo') ? [[name, parameters]] : [],
  );
const world = simulatePhoneEnvironment();
// The phone starts with no permission overrides, which lets the camera open, and with a back
// camera only. Tests that need a refusal set it themselves before they open a screen.
beforeEach(async () => {
  world.change('permissions', {});
  world.change('camera', { back: await makePhoto() });
  logEvent.mockClear();
});

/**
 * The exact name is needed so that a short name such as `Share` can't match a longer one.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
/**
 * The camera's picture is drawn on a canvas, so a missing canvas means that no camera is showing.
 */
const findCanvas = () => document.querySelector('canvas');

/**
 * The app starts at `Main`, so that there is a screen to return to when the camera or the crop
 * screen closes. `getCamera` reads the slice anew at each call.
 */
async function open(name: 'Snap' | 'CameraModal' | 'Main', params?: Record<string, unknown>) {
  const app = await renderApp({ routes: [{ name: 'Main' }], families: [cameraSaga] });
  if (name !== 'Main') navigate(name, params);
  return { ...app, getCamera: () => app.getState().Camera };
}

test('a photo is cropped as the user sees it, whatever orientation its file contains', async () => {
  const app = await open('Main');
  const [topLeft, topRight, bottomLeft, bottomRight] = cornerColors;
  // An orientation in the file tells viewers how to turn the stored pixels. If cutting ignored it,
  // the corners would differ between the files.
  for (const orientation of orientations) {
    const uri = await makePhoto(orientation);
    navigate('CameraModal', { screen: 'CropImage', params: { uri, size: 30 } });
    await button('Rotate right').click();
    await button('Choose').click();
    await expect.poll(app.getScreen).toBe('Main');
    // After a clockwise quarter turn the old bottom left corner is at the top left, and the old
    // top left corner at the top right. The expected corners are therefore the same for each
    // orientation.
    const { imageSource, isImageSourceCropped } = app.getCamera();
    expect({ orientation, isImageSourceCropped, ...(await readPhoto(imageSource?.uri)) }).toEqual({
      orientation,
      isImageSourceCropped: true,
      size: [30, 30],
      corners: [bottomLeft, topLeft, bottomRight, topRight],
    });
  }
});

test('after taking a photo the previous screen opens, and cancelling the photo library changes nothing', async () => {
  const app = await open('CameraModal', { screen: 'Camera' });
  // Without an argument no photo is picked, as when the user closes the library.
  pickPhoto();
  await button('Photo library').click();
  // Wait until the library has finished, because the slice would also be unchanged while it is
  // still open.
  await vi.waitFor(() => expect(app.getCamera().openLibraryState?.loading).toBe(false));
  expect(app.getScreen()).toBe('Camera');
  expect(app.getCamera().imageSource).toBeUndefined();

  // The simulated phone has no front camera, so no picture is shown and no photo is taken.
  await button('Front camera').click();
  await expect.poll(findCanvas).toBeNull();
  // This press must have no effect. If it took a photo, the camera would close and the next button
  // couldn't be found.
  await button('Take a photo').click();
  await button('Back camera').click();
  // The canvas gets the picture's width only once the camera delivers it, so this also waits until
  // a photo can be taken.
  await expect.poll(() => findCanvas()?.width).toBe(1200);
  await button('Take a photo').click();
  await expect.poll(app.getScreen).toBe('Main');
  const { imageSource, shareSource } = app.getCamera();
  expect({ shareSource, width: imageSource?.width }).toEqual({ shareSource: 'camera', width: 1200 });
  expect((await readPhoto(imageSource?.uri)).corners).toEqual(cornerColors);
});

test('if the user closes the camera while it takes a photo, it can take the next one', async () => {
  const app = await open('CameraModal', { screen: 'Camera' });
  await expect.poll(() => findCanvas()?.width).toBe(1200);
  // The callback of this one `toBlob` call is never invoked, so the first photo stays unfinished.
  // Later calls work normally.
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementationOnce(() => {});
  await button('Take a photo').click();
  // Opening another screen above the camera removes its canvas, and going back starts it again.
  // The unfinished photo must not block the button then.
  navigate('CameraModal', { screen: 'CropImage', params: { uri: await makePhoto(), size: 30 } });
  await expect.poll(findCanvas).toBeNull();
  goBack();
  await expect.poll(() => findCanvas()?.width).toBe(1200);
  await button('Take a photo').click();
  await expect.poll(app.getScreen).toBe('Main');
});

test('a recipe’s photo can be shared once the camera permission is granted', async () => {
  // With the permission denied, `Open Camera` shows the explanation instead of the camera. Closing
  // it leaves the user on the same screen, where a second press succeeds once the permission is
  // there.
  world.change('permissions', { camera: 'denied' });
  const app = await open('Snap', { name: 'Roast chicken' });
  await button('Open Camera').click();
  await button('Not now').click();
  expect(app.getScreen()).toBe('Snap');
  world.change('permissions', {});
  await button('Open Camera').click();
  await expect.poll(app.getScreen).toBe('Camera');
  await expect.poll(findCanvas).not.toBeNull();
  await expect.poll(() => findCanvas()?.width).toBe(1200);
  await button('Take a photo').click();
  await expect.poll(app.getScreen).toBe('SharePhoto');

  const photo = app.getCamera().imageSource?.uri;
  // The three presses below get these results in order: shared, closed without sharing, and
  // failed.
  const sharePhoto = vi
    .spyOn(shareSheet, 'sharePhoto')
    .mockResolvedValueOnce({ success: true })
    .mockResolvedValueOnce({ success: false })
    .mockRejectedValueOnce(new Error('No sheet'));
  // Wait for the event of one press before the next, so that the results and events stay in the
  // same order.
  for (const times of [1, 2, 3]) {
    await button('Share').click();
    await expect.poll(getShares).toHaveLength(times);
  }
  expect(sharePhoto).toHaveBeenCalledWith({
    title: 'Roast chicken',
    subject: 'Roast chicken\nmade with Torvel',
    message: 'Check out what I made with Torvel!',
    // A copy, because the photo may contain the place where it was taken.
    url: expect.not.stringContaining(photo ?? ''),
  });
  // A failed share is logged like a cancelled one, and neither has parameters.
  expect(getShares()).toEqual([
    [
      'gc.share_photo.success',
      { recipe_name: 'Roast chicken', share_platform: 'android', share_source: 'camera' },
    ],
    ['gc.share_photo.canceled', undefined],
    ['gc.share_photo.canceled', undefined],
  ]);

  goBack();
  await expect.poll(app.getScreen).toBe('Camera');
  await vi.waitFor(() => expect(app.getCamera().imageSource).toBeUndefined());
  // Returning to the camera clears the photo from the slice and also releases its file, so its old
  // location can't be read any more.
  await expect(getBlob(photo ?? '')).rejects.toThrow('fetch');
  // The camera screen's own permission request has also succeeded, and must not open a second camera.
  goBack();
  await expect.poll(app.getScreen).toBe('Snap');
});

test('a missing permission is explained once, and again when the user wants to take a photo', async () => {
  // The slice claims that the camera is enabled, while the phone blocks it. The first check
  // corrects the slice, and this change makes the camera screen request the permission a second
  // time, which must not show a second explanation.
  world.change('permissions', { camera: 'blocked' });
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    families: [cameraSaga],
    state: { Camera: { cameraEnabled: true } },
  });
  navigate('CameraModal', { screen: 'Camera' });
  await button('Not now').click();
  await expect.poll(app.getScreen).toBe('Camera');
  await expect.element(button('Not now')).not.toBeInTheDocument();
  // The user has closed the explanation, so this new attempt may show it again.
  await button('Take a photo').click();
  await expect.element(button('Not now')).toBeVisible();
});

test('a photo is sent without the data that the phone has added to its file, such as the place', async () => {
  const canvas = new OffscreenCanvas(40, 30);
  canvas.getContext('2d')?.fillRect(0, 0, 40, 30);
  const picture = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg' })).arrayBuffer());
  const place = new TextEncoder().encode('Exif\0\0taken at home');
  // A JPEG segment consists of a two-byte marker, a two-byte length and the data. The length
  // counts its own two bytes: the 19 bytes of `place` give 21. A high byte of 0 is enough for
  // lengths up to 255.
  const segment = new Uint8Array([0xff, 0xe1, 0, place.length + 2, ...place]);
  // The segment goes after the first two bytes, the marker that starts every JPEG file, so the
  // picture stays readable.
  const photo = new Blob([picture.slice(0, 2), segment, picture.slice(2)], { type: 'image/jpeg' });
  const copy = await photoCopies.create(URL.createObjectURL(photo));
  const sent = await getBlob(copy);
  expect(sent.type).toBe('image/jpeg');
  // Shows that the text can be found in the original. Without this, the next check would also pass
  // if the segment had never been added.
  expect(await photo.text()).toContain('taken at home');
  expect(await sent.text()).not.toContain('taken at home');
  releasePhoto(copy);
  // The copy is a file of its own, which can't be read after its release.
  await expect(getBlob(copy)).rejects.toThrow();
});
