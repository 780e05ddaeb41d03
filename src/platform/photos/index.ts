import { Platform } from 'react-native';
import { PERMISSIONS } from '@/platform/permissions/types';

/** Width and height of a profile picture, in pixels. */
export const PROFILE_PICTURE_SIZE = 300;

/** Returns the data of a picture on the phone or on the web. */
export async function getBlob(uri: string): Promise<Blob> {
  const response = await fetch(uri);
  // Fail if the server responds with an error, because its error page would be uploaded as the picture.
  if (!response.ok) throw new Error(`The picture could not be read (${response.status})`);
  const blob = await response.blob();
  // Add the type on iPhones, which don't report the type of their files.
  return blob.type ? blob : new Blob([blob], { type: 'image/jpeg' });
}

/** Returns the name of the camera permission in the current system. */
export function getCameraConst() {
  return Platform.OS === 'ios' ? PERMISSIONS.IOS.CAMERA : PERMISSIONS.ANDROID.CAMERA;
}
