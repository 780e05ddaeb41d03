import {
  getPendingResultAsync,
  type ImagePickerAsset,
  type ImagePickerOptions,
  type ImagePickerResult,
  launchImageLibraryAsync,
} from 'expo-image-picker';
import { Platform } from 'react-native';
import { systemLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';

/** As the photo library describes it, with its `uri`. */
export interface PickedPhoto extends ImagePickerAsset {
  /** The same address, under the name that uploads take. */
  path: string;
  mime: string;
}

const toPhoto = (asset: ImagePickerAsset): PickedPhoto => ({
  ...asset,
  path: asset.uri,
  mime: asset.mimeType ?? 'image/jpg',
});

/** What somebody picked while Android ended the app's screen, which may need the memory for the library. */
async function findLost(): Promise<ImagePickerResult | undefined> {
  const result = await getPendingResultAsync();
  return result && 'assets' in result && result.assets ? result : undefined;
}

/**
 * The callers that wait for photos, the latest last. One whose screen Android has ended hears nothing of a library that nothing
 * is picked in.
 */
const questions = new Set<object>();

/** The library answers to the screen that opened it, and Android may have made another one since. */
async function pickOnAndroid(options: ImagePickerOptions): Promise<ImagePickerResult> {
  // Android has ended the whole app, and with it the screen that wanted this photo. It answers no other question.
  await findLost().catch((error) => systemLog.warn('A photo of an earlier question can’t be read:', error));
  questions.add(options);
  let stop = () => {};
  const found = new Promise<ImagePickerResult>((resolve, reject) => {
    stop = onAppStateChange((state) => {
      if (state !== 'active' || [...questions].at(-1) !== options) return;
      findLost().then((result) => result && resolve(result), reject);
    });
  });
  return Promise.race([launchImageLibraryAsync(options), found]).finally(() => {
    stop();
    questions.delete(options);
  });
}

export async function openImagePicker(options: { multiple: true }): Promise<PickedPhoto[]>;
export async function openImagePicker(options: { multiple?: false }): Promise<PickedPhoto | undefined>;
export async function openImagePicker(options: {
  multiple?: boolean;
}): Promise<PickedPhoto[] | PickedPhoto | undefined>;
export async function openImagePicker({ multiple = false }: { multiple?: boolean }) {
  const pick = Platform.OS === 'android' ? pickOnAndroid : launchImageLibraryAsync;
  const { assets } = await pick({
    mediaTypes: ['images'],
    quality: 0.5,
    allowsMultipleSelection: multiple,
    selectionLimit: multiple ? 0 : 1,
  });
  const photos = (assets ?? []).map(toPhoto);
  return multiple ? photos : photos[0];
}
