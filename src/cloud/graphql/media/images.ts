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
  /** The folder of the wanted size. */
  size?: string;
}

/** Puts the size folder before the file name. */
export function newResizedImageUrl({ imageUrl, size = DEFAULT_SIZE }: Picture): string {
  const address = imageUrl ?? '';
  const [path = ''] = address.split('?');
  const folderEnd = path.lastIndexOf('/') + 1;
  return `${address.slice(0, folderEnd)}${size}/${address.slice(folderEnd)}`;
}

/** The media kind and the path of an address on one of the maker's older hosts or in the storage behind them. */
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

/** Any stored picture address in the wanted size; the placeholder when there is none. */
export function resizedImageUrl({ imageUrl, size = DEFAULT_SIZE }: Picture): string {
  if (!imageUrl) return AppConstants.DummyPicture;
  if (NEW_CLOUDFRONT_URLS.some((base) => imageUrl.includes(base))) {
    return newResizedImageUrl({ imageUrl, size });
  }
  const [kind, path] = splitOldAddress(imageUrl);
  const base = Object.hasOwn(CDN_URLS, kind) && CDN_URLS[kind];
  // Pictures of others, such as an account's at its sign-in provider, come in one size.
  return base ? newResizedImageUrl({ imageUrl: base + path, size }) : imageUrl;
}

interface StoredPicture {
  /** The name of an icon ("ico_…") or image ("img_…"), or its whole address. */
  fileName?: string | null;
  /** Another extension than the name's. */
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
  /** Which of the photos of this name; a replaced profile picture keeps its name. */
  versionId?: string | null;
  commentId?: string;
}

/** Where an uploaded photo is served; nothing for a category that has none. */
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
