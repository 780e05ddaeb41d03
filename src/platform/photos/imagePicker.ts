import {
  getPendingResultAsync,
  type ImagePickerAsset,
  type ImagePickerOptions,
  type ImagePickerResult,
  launchImageLibraryAsync,
} from 'expo-image-picker';
import { Platform } from 'react-native';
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

/** The library answers to the screen that opened it. Android may have made another one since, or started the app anew. */
async function pickOnAndroid(options: ImagePickerOptions): Promise<ImagePickerResult> {
  const lost = await findLost();
  if (lost) return lost;
  let stop = () => {};
  const found = new Promise<ImagePickerResult>((resolve, reject) => {
    stop = onAppStateChange((state) => {
      if (state === 'active') findLost().then((result) => result && resolve(result), reject);
    });
  });
  return Promise.race([launchImageLibraryAsync(options), found]).finally(stop);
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
