import { config } from '@/base/config';

const page = (path: string) => `${config.WEBSITE_URL}${path}`;

/** The pages that the menus lead to. */
export const TORVEL_URL_CONSTANTS = {
  /** What a person who makes an account agrees to. */
  TOS: page('/pages/terms-of-service'),
  PRIVACY: page('/pages/privacy'),
  TORVEL_SHOP: page('/products'),
} as const;

/** Whether an address lies on the maker's web site. Messages and links can name any address as a page to show. */
export function isWebsitePage(address: string): boolean {
  try {
    return new URL(address).origin === new URL(config.WEBSITE_URL).origin;
  } catch {
    return false;
  }
}

/** Pages of the maker's web site. */
export const TORVEL_WEBSITE_URLS = {
  HOME: config.WEBSITE_URL,
  TOAF_PROBE_COMPATIBILITY: page('/pages/torvel-quill-compatibility'),
  DEVICE: {
    SMART_COOKER: page('/torvel-cooker'),
    SMART_THERMOMETER: page('/torvel-quill'),
    SMART_TOAF: page('/torvel-minioven'),
  },
} as const;
