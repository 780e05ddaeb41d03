import { type ImagePickerAsset, launchImageLibraryAsync } from 'expo-image-picker';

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

export async function openImagePicker(options: { multiple: true }): Promise<PickedPhoto[]>;
export async function openImagePicker(options: { multiple?: false }): Promise<PickedPhoto | undefined>;
export async function openImagePicker(options: {
  multiple?: boolean;
}): Promise<PickedPhoto[] | PickedPhoto | undefined>;
export async function openImagePicker({ multiple = false }: { multiple?: boolean }) {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ['images'],
    quality: 0.5,
    allowsMultipleSelection: multiple,
    selectionLimit: multiple ? 0 : 1,
  });
  const photos = (assets ?? []).map(toPhoto);
  return multiple ? photos : photos[0];
}
