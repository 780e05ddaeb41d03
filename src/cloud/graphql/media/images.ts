import { config } from '@/base/config';
import {
  CDN_URLS,
  IMAGE_BASE_URL,
  NEW_CLOUDFRONT_URLS,
  PRESET_ICON_BASE_URL,
  WEB_DOMAIN,
} from '@/base/mediaHosts';
import { AppConstants } from '@/platform/appConstants';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';
import { getFileExtensionFromUrl, getFileNameFromUrl } from './files';

const DEFAULT_SIZE = deviceInfo.isTablet ? '1024' : '512';
const ICON_SIZE = '128';
const STORAGE_SUFFIX = '.s3.amazonaws.com';

interface Picture {
  imageUrl?: string | null;
  /** Requested size: name of the folder that has the pictures in this size. */
  size?: string;
}

/** Inserts the size folder before the file name. */
export function newResizedImageUrl({ imageUrl, size = DEFAULT_SIZE }: Picture): string {
  const address = imageUrl ?? '';
  const [path = ''] = address.split('?');
  const folderEnd = path.lastIndexOf('/') + 1;
  return `${address.slice(0, folderEnd)}${size}/${address.slice(folderEnd)}`;
}

/** Returns the media kind and path of an address on one of the maker's older hosts, or in their storage. */
function splitOldAddress(address: string): [kind: string, path: string] {
  const domain = `.${WEB_DOMAIN}`;
  const domainAt = address.indexOf(domain);
  if (domainAt >= 0) {
    const host = address.slice(0, domainAt);
    return [host.slice(host.lastIndexOf('/') + 1), address.slice(domainAt + domain.length)];
  }
  const [, bucket = '', path = ''] = /torvel-([^/]*)(.*)/.exec(address) ?? [];
  return [bucket.replace(STORAGE_SUFFIX, ''), path];
}

/** Returns the address of a stored picture in the requested size. Without a picture, returns the placeholder. */
export function resizedImageUrl({ imageUrl, size = DEFAULT_SIZE }: Picture): string {
  if (!imageUrl) return AppConstants.DummyPicture;
  if (NEW_CLOUDFRONT_URLS.some((base) => imageUrl.includes(base))) {
    return newResizedImageUrl({ imageUrl, size });
  }
  const [kind, path] = splitOldAddress(imageUrl);
  const base = Object.hasOwn(CDN_URLS, kind) && CDN_URLS[kind];
  // Leave the addresses of other hosts unchanged, such as those of sign-in providers. Their pictures have only one
  // size.
  return base ? newResizedImageUrl({ imageUrl: base + path, size }) : imageUrl;
}

interface StoredPicture {
  /** Name of an icon ("ico_…") or image ("img_…"), or a complete address. */
  fileName?: string | null;
  /** Extension that replaces the one in the name. */
  format?: string;
  size?: string;
}

export function createAndResizeImageUrl({ fileName, format, size }: StoredPicture): string {
  if (!fileName) return resizedImageUrl({ size });
  const host = [PRESET_ICON_BASE_URL, IMAGE_BASE_URL].find((base) => fileName.startsWith(`${base}/`));
  const name = host ? fileName.slice(host.length + 1) : fileName;
  if (name.includes('://')) return resizedImageUrl({ imageUrl: name, size });
  const base = name.startsWith('ico_') ? PRESET_ICON_BASE_URL : IMAGE_BASE_URL;
  const extension = format || getFileExtensionFromUrl(name);
  const file = `${getFileNameFromUrl(name)}${extension ? `.${extension}` : ''}`;
  return resizedImageUrl({ imageUrl: `${base}/${file}`, size });
}

export function resizeIcon(imageUrl?: string | null): string {
  return resizedImageUrl({ imageUrl, size: ICON_SIZE });
}

interface Upload {
  category: string;
  mediaType: string;
  uploadMediaPath: string;
  /** Version of the photo. Needed for profile pictures, because a replaced one keeps its name. */
  versionId?: string | null;
  commentId?: string;
}

/** Returns the public address of an uploaded photo. Undefined for categories without photos. */
export function getUploadPictureCloudfrontUrl({
  category,
  mediaType,
  uploadMediaPath,
  versionId,
  commentId,
}: Upload): string | undefined {
  const folder = `${config.MEDIA_ENDPOINT}/${category}/${mediaType === 'image' ? 'images' : ''}`;
  if (category === 'profiles') {
    return `${folder}/${uploadMediaPath}${versionId ? `?version=${versionId}` : ''}`;
  }
  return category === 'comments' ? `${folder}/${commentId}/${uploadMediaPath}` : undefined;
}
