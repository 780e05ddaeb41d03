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

/** A photo from the phone's photo library. */
export interface PickedPhoto extends ImagePickerAsset {
  /** The same address as `uri`, under the name that uploads expect. */
  path: string;
  mime: string;
}

const toPhoto = (asset: ImagePickerAsset): PickedPhoto => ({
  ...asset,
  path: asset.uri,
  mime: asset.mimeType ?? 'image/jpg',
});

/**
 * Returns a photo that was picked after Android had closed the app's screen, for example to free memory for the photo
 * library.
 */
async function getPendingPhoto(): Promise<ImagePickerResult | undefined> {
  const result = await getPendingResultAsync();
  return result && 'assets' in result && result.assets ? result : undefined;
}

/**
 * Requests that are waiting for photos. The latest is the last. If Android has closed the screen of a request and the
 * user picks nothing, the request never gets a response.
 */
const pendingRequests = new Set<object>();

/**
 * Opens the photo library on Android. The library only responds to the screen that opened it, which Android may have
 * replaced meanwhile. So also look for a picked photo when the app returns to the foreground.
 */
async function pickOnAndroid(options: ImagePickerOptions): Promise<ImagePickerResult> {
  // Discard a photo that was picked before Android closed the whole app. The screen that requested it no longer exists.
  await getPendingPhoto().catch((error) =>
    systemLog.warn('Failed to read a photo from an earlier request:', error),
  );
  pendingRequests.add(options);
  let stop = () => {};
  const found = new Promise<ImagePickerResult>((resolve, reject) => {
    stop = onAppStateChange((state) => {
      if (state !== 'active' || [...pendingRequests].at(-1) !== options) return;
      getPendingPhoto().then((result) => result && resolve(result), reject);
    });
  });
  return Promise.race([launchImageLibraryAsync(options), found]).finally(() => {
    stop();
    pendingRequests.delete(options);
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
