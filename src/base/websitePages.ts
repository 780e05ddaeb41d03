import { config } from '@/base/config';

const page = (path: string) => `${config.WEBSITE_URL}${path}`;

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
