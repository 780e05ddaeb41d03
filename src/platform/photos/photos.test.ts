import { launchImageLibraryAsync } from 'expo-image-picker';
import { expect, test, vi } from 'vitest';
import { getBlob } from '.';
import { openImagePicker } from './imagePicker';

vi.mock('expo-image-picker', () => ({ launchImageLibraryAsync: vi.fn() }));
const library = vi.mocked(launchImageLibraryAsync);

const first = { uri: 'file:///one.jpg', width: 4, height: 3 };
const second = { uri: 'file:///two.jpg', width: 4, height: 3 };
const nothing = { canceled: true, assets: null } as const;

test('one photo or any number of them is picked, and none when the person goes back', async () => {
  library.mockResolvedValue({ canceled: false, assets: [first, second] });
  expect(await openImagePicker({ multiple: true })).toEqual([first, second]);
  expect(library).toHaveBeenLastCalledWith(
    expect.objectContaining({ allowsMultipleSelection: true, selectionLimit: 0, quality: 0.5 }),
  );
  expect(await openImagePicker({})).toEqual(first);
  expect(library).toHaveBeenLastCalledWith(
    expect.objectContaining({ allowsMultipleSelection: false, selectionLimit: 1, mediaTypes: ['images'] }),
  );

  library.mockResolvedValue(nothing);
  expect(await openImagePicker({ multiple: true })).toEqual([]);
  expect(await openImagePicker({ multiple: false })).toBeUndefined();
});

test('a picture is read byte by byte', async () => {
  const blob = await getBlob('data:image/png;base64,AQID');
  expect([...new Uint8Array(await blob.arrayBuffer())]).toEqual([1, 2, 3]);
});
