/** The edge of a profile picture, in pixels. */
export const PROFILE_PICTURE_SIZE = 300;

/** The bytes of a picture on the phone or on the web. */
export async function getBlob(uri: string): Promise<Blob> {
  const response = await fetch(uri);
  return response.blob();
}

/** The camera permission's name at the phone's permission service. */
export function getCameraConst() {
  return 'android.permission.CAMERA' as const;
}
