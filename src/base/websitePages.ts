import { config } from '@/base/config';

const page = (path: string) => `${config.WEBSITE_URL}${path}`;

export const TORVEL_URL_CONSTANTS = {
  /** Terms that users accept when they create an account. */
  TOS: page('/pages/terms-of-service'),
  PRIVACY: page('/pages/privacy'),
  TORVEL_SHOP: page('/products'),
} as const;

/**
 * Whether an address is on the maker's website. Check this before showing an address from a message or link as a page.
 */
export function isWebsitePage(address: string): boolean {
  try {
    return new URL(address).origin === new URL(config.WEBSITE_URL).origin;
  } catch {
    return false;
  }
}

export const TORVEL_WEBSITE_URLS = {
  HOME: config.WEBSITE_URL,
  TOAF_PROBE_COMPATIBILITY: page('/pages/torvel-quill-compatibility'),
  DEVICE: {
    SMART_COOKER: page('/torvel-cooker'),
    SMART_THERMOMETER: page('/torvel-quill'),
    SMART_TOAF: page('/torvel-minioven'),
  },
} as const;
