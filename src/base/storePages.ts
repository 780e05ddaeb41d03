/*
 * Builds the addresses of the app's store pages from the configured ids.
 */
import { config } from '@/base/config';

export const ANDROID_STORE_URL = `https://play.google.com/store/apps/details?id=${config.APP_BUNDLE_ID}`;
export const IOS_STORE_URL = `https://apps.apple.com/us/app/torvel/id${config.APP_STORE_ID}`;
