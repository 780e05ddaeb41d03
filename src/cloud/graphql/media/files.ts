import { randomUuid } from '@/base/randomIds';

/** Returns the last part of an address, without the query. */
export function getFileNameWithExtensionFromUrl(url = ''): string {
  const [path = ''] = url.split('?');
  return path.slice(path.lastIndexOf('/') + 1);
}

export function getFileNameFromUrl(url = ''): string {
  return getFileNameWithExtensionFromUrl(url).split('.')[0] ?? '';
}

/** Returns the file extension: the text between the first and the second dot. Undefined if the name has no dot. */
export function getFileExtensionFromUrl(url = ''): string | undefined {
  return url && getFileNameWithExtensionFromUrl(url).split('.')[1];
}

/** Returns the file name for uploading a picture. All pictures are uploaded as JPEG. */
export const getUploadFileName = (name = randomUuid()): string => `${name}.jpg`;
