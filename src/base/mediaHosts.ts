import { config } from './config';

const cdn = (host: string) => config.MEDIA_CDN.replaceAll('{host}', host);

/** Domain of the maker's website and media hosts. */
export const WEB_DOMAIN = config.WEBSITE_URL.replace(/^https?:\/\/(www\.)?/, '').split('/')[0] ?? '';

const own = (host: string) => `https://${host}.${WEB_DOMAIN}`;

/**
 * Addresses of the asset host, and of the media host of each build stage. On these hosts, a folder before the file name
 * can select the picture size.
 */
export const NEW_CLOUDFRONT_URLS: readonly string[] = [
  config.ASSET_ENDPOINT,
  cdn('media-dev'),
  cdn('media-beta'),
  cdn('media-prod'),
];

/** Folder with the pictures of presets and levels of doneness. */
export const CALCULATOR_IMAGES_BASE_URL = `${config.ASSET_ENDPOINT}/images/calculator`;

/** Address of icons, without "/" and the file name. */
export const PRESET_ICON_BASE_URL = own('icons');
/** Address of stored pictures whose names begin with "img". */
export const IMAGE_BASE_URL = own('images');
/** Current addresses of pictures and videos from older hosts, keyed by the kind of media in the old host's name. */
export const CDN_URLS: Readonly<Record<string, string | undefined>> = {
  icons: cdn('icons'),
  images: cdn('images'),
  howtos: cdn('howtos'),
  recipes: cdn('recipes'),
};
export const VIDEO_URL = cdn('videos');

/** Storage locations in old video addresses, with their current addresses. The first match is used. */
export const MOVED_STORAGE: readonly (readonly [location: string, base: string])[] = [
  ['torvel-assets.s3.amazonaws.com', cdn('old-assets')],
  ['torvel-recipes.s3-website-us-east-1.amazonaws.com', cdn('recipes')],
  ['s3.amazonaws.com/torvel-recipes', cdn('recipes')],
  ['torvel-static-assets.s3.amazonaws.com', cdn('static-assets')],
  ['torvel-videos.s3.amazonaws.com', VIDEO_URL],
  ['torvel-howtos.s3-website-us-east-1.amazonaws.com', cdn('howtos')],
];
