import { randomUuid } from '@/base/randomIds';

/** The last part of an address, without its query. */
export function getFileNameWithExtensionFromUrl(url = ''): string {
  const [path = ''] = url.split('?');
  return path.slice(path.lastIndexOf('/') + 1);
}

export function getFileNameFromUrl(url = ''): string {
  return getFileNameWithExtensionFromUrl(url).split('.')[0] ?? '';
}

/** The text between the first and the second dot; nothing for a file without an extension. */
export function getFileExtensionFromUrl(url = ''): string | undefined {
  return url && getFileNameWithExtensionFromUrl(url).split('.')[1];
}

/** The name under which a picture of the phone is stored. All go there as JPEG. */
export const nameUpload = (name = randomUuid()): string => `${name}.jpg`;
