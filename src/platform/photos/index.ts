import { Platform } from 'react-native';
import { PERMISSIONS } from '@/platform/permissions/types';

/** The edge of a profile picture, in pixels. */
export const PROFILE_PICTURE_SIZE = 300;

/** The bytes of a picture on the phone or on the web. */
export async function getBlob(uri: string): Promise<Blob> {
  const response = await fetch(uri);
  // Else the text of the refusal would be uploaded as the picture.
  if (!response.ok) throw new Error(`The picture could not be read (${response.status})`);
  const blob = await response.blob();
  // iPhones don't say what a file of theirs is.
  return blob.type ? blob : new Blob([blob], { type: 'image/jpeg' });
}

/** The camera permission of the running system. */
export function getCameraConst() {
  return Platform.OS === 'ios' ? PERMISSIONS.IOS.CAMERA : PERMISSIONS.ANDROID.CAMERA;
}
