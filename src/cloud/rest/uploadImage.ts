import { getBlob } from '@/platform/photos';
import { photoCopies } from '@/platform/photos/photoEditor';
import { releasePhoto } from '@/platform/photos/releasePhoto';

interface ImageUpload {
  imagePath: string;
  /** Address that is signed for this picture only, so the upload needs no other credentials. */
  url: string;
}

/**
 * Uploads a copy of a picture to the photo storage, where it is public. Returns the storage's response, even for an
 * error.
 */
export async function uploadImage({ imagePath, url }: ImageUpload): Promise<Response> {
  const copy = await photoCopies.create(imagePath);
  try {
    return await fetch(url, { method: 'PUT', body: await getBlob(copy) });
  } finally {
    releasePhoto(copy);
  }
}
