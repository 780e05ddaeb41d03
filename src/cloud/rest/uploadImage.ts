import { getBlob } from '@/platform/photos';

interface ImageUpload {
  imagePath: string;
  /** Signed for this one picture, so that no further credential is needed. */
  url: string;
}

/** Puts a picture into the photo storage, whose answer comes back whatever it says. */
export async function uploadImage({ imagePath, url }: ImageUpload): Promise<Response> {
  return fetch(url, { method: 'PUT', body: await getBlob(imagePath) });
}
