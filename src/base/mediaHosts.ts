import { config } from './config';

const cdn = (host: string) => config.MEDIA_CDN.replaceAll('{host}', host);

/** The maker's web domain, which its media hosts share. */
export const WEB_DOMAIN = config.WEBSITE_URL.replace(/^https?:\/\/(www\.)?/, '').split('/')[0] ?? '';

const own = (host: string) => `https://${host}.${WEB_DOMAIN}`;

/** The asset host and the media host of each build stage. Their addresses take a size folder before the file name. */
export const NEW_CLOUDFRONT_URLS: readonly string[] = [
  config.ASSET_ENDPOINT,
  cdn('media-dev'),
  cdn('media-beta'),
  cdn('media-prod'),
];

/** Pictures of presets and donenesses, each under its file name. */
export const CALCULATOR_IMAGES_BASE_URL = `${config.ASSET_ENDPOINT}/images/calculator`;

/** An icon's address is this, "/" and its file name. */
export const PRESET_ICON_BASE_URL = own('icons');
/** Where stored pictures lie whose names begin with "img". */
export const IMAGE_BASE_URL = own('images');
/** Where pictures and videos of the older hosts are served now, by the kind that names the old host. */
export const CDN_URLS: Readonly<Record<string, string | undefined>> = {
  icons: cdn('icons'),
  images: cdn('images'),
  howtos: cdn('howtos'),
  recipes: cdn('recipes'),
};
export const VIDEO_URL = cdn('videos');

/** Storage that old addresses of videos name, and where it is served now. The first that fits counts. */
export const MOVED_STORAGE: readonly (readonly [location: string, base: string])[] = [
  ['torvel-assets.s3.amazonaws.com', cdn('old-assets')],
  ['torvel-recipes.s3-website-us-east-1.amazonaws.com', cdn('recipes')],
  ['s3.amazonaws.com/torvel-recipes', cdn('recipes')],
  ['torvel-static-assets.s3.amazonaws.com', cdn('static-assets')],
  ['torvel-videos.s3.amazonaws.com', VIDEO_URL],
  ['torvel-howtos.s3-website-us-east-1.amazonaws.com', cdn('howtos')],
];
