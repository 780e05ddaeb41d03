import { getBlob } from '@/platform/photos';
import { photoCopies } from '@/platform/photos/photoEditor';
import { releasePhoto } from '@/platform/photos/releasePhoto';

interface ImageUpload {
  imagePath: string;
  /** Signed for this one picture, so that no further credential is needed. */
  url: string;
}

/** Puts a copy of a picture into the photo storage, where anybody may load it. The storage's answer comes back whatever it says. */
export async function uploadImage({ imagePath, url }: ImageUpload): Promise<Response> {
  const copy = await photoCopies.draw(imagePath);
  try {
    return await fetch(url, { method: 'PUT', body: await getBlob(copy) });
  } finally {
    releasePhoto(copy);
  }
}
