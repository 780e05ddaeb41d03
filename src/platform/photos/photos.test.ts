import { getPendingResultAsync, launchImageLibraryAsync } from 'expo-image-picker';
import { Platform } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { getBlob, getCameraConst } from '.';
import { openImagePicker } from './imagePicker';

const phone = vi.hoisted(() => ({ states: new Set<(state: string) => void>() }));
vi.mock('@/platform/appState', () => ({
  onAppStateChange(listener: (state: string) => void) {
    phone.states.add(listener);
    return () => phone.states.delete(listener);
  },
}));
vi.mock('expo-image-picker', () => ({ launchImageLibraryAsync: vi.fn(), getPendingResultAsync: vi.fn() }));
const library = vi.mocked(launchImageLibraryAsync);
const getPendingResult = vi.mocked(getPendingResultAsync);

function setSystem(system: typeof Platform.OS) {
  const { OS } = Platform;
  onTestFinished(() => {
    Platform.OS = OS;
  });
  Platform.OS = system;
}

const first = { uri: 'file:///one.png', width: 4, height: 3, mimeType: 'image/png' };
const second = { uri: 'file:///two.jpg', width: 4, height: 3 };
const nothing = { canceled: true, assets: null } as const;

test('the user can pick one photo or several, or go back without one', async () => {
  library.mockResolvedValue({ canceled: false, assets: [first, second] });
  expect(await openImagePicker({ multiple: true })).toMatchObject([
    { ...first, path: first.uri, mime: 'image/png' },
    { ...second, path: second.uri, mime: 'image/jpg' },
  ]);
  expect(library).toHaveBeenLastCalledWith(
    expect.objectContaining({ allowsMultipleSelection: true, selectionLimit: 0, quality: 0.5 }),
  );
  expect(await openImagePicker({})).toMatchObject(first);
  expect(library).toHaveBeenLastCalledWith(
    expect.objectContaining({ allowsMultipleSelection: false, selectionLimit: 1, mediaTypes: ['images'] }),
  );

  library.mockResolvedValue(nothing);
  expect(await openImagePicker({ multiple: true })).toEqual([]);
  expect(await openImagePicker({ multiple: false })).toBeUndefined();
});

test('the data of a picture is read unchanged', async () => {
  const blob = await getBlob('data:image/png;base64,AQID');
  expect([...new Uint8Array(await blob.arrayBuffer())]).toEqual([1, 2, 3]);
});

test('a picture is uploaded as a JPEG if the phone doesn’t report its type, as on iPhones', async () => {
  onTestFinished(() => {
    vi.unstubAllGlobals();
  });
  vi.stubGlobal('fetch', async () => new Response(new Uint8Array([1, 2, 3])));
  const blob = await getBlob('file:///steak.jpg');
  expect([blob.type, blob.size]).toEqual(['image/jpeg', 3]);
});

test('a missing picture is an error, and its error page isn’t used as the picture', async () => {
  onTestFinished(() => {
    vi.unstubAllGlobals();
  });
  vi.stubGlobal('fetch', async () => new Response('File not found', { status: 404 }));
  await expect(getBlob('file:///gone.jpg')).rejects.toThrow('404');
});

test.each([
  ['ios', 'ios.permission.CAMERA'],
  ['android', 'android.permission.CAMERA'],
] as const)('the camera permission has the right name on %s', (system, name) => {
  setSystem(system);
  expect(getCameraConst()).toBe(name);
});

test('a photo isn’t lost if Android closes the app’s screen while the photo library is open', async () => {
  setSystem('android');
  const { states } = phone;
  const picked = { canceled: false as const, assets: [first] };
  // Simulate a photo library whose response no longer reaches the app.
  library.mockReturnValue(new Promise(() => {}));
  getPendingResult.mockResolvedValue(null);
  const openLibrary = async () => {
    const before = states.size;
    const photo = openImagePicker({});
    await vi.waitFor(() => expect(states.size).toBe(before + 1));
    return { photo };
  };
  const returnToApp = () => {
    getPendingResult.mockResolvedValueOnce(picked);
    for (const listener of states) listener('active');
  };
  const abandoned = await openLibrary();
  const latest = await openLibrary();
  returnToApp();
  expect(await latest.photo).toMatchObject(first);
  expect(states.size).toBe(1);
  returnToApp();
  expect(await abandoned.photo).toMatchObject(first);
  expect(states.size).toBe(0);
});

test('a photo picked before Android closed the whole app isn’t used for another request', async () => {
  setSystem('android');
  getPendingResult.mockResolvedValueOnce({ canceled: false, assets: [first] });
  library.mockResolvedValue({ canceled: false, assets: [second] });
  expect(await openImagePicker({})).toMatchObject(second);
});
