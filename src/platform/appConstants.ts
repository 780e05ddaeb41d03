import { Dimensions } from 'react-native';
import { config } from '@/base/config';

export const AppConstants = {
  /** The maker's support. */
  email: config.SUPPORT_EMAIL,
  /** The maker's web site, without a slash at the end. */
  deepLink: config.WEBSITE_URL,
  /** Shown by cards whose item has no picture. */
  DummyPicture: `${config.ASSET_ENDPOINT}/images/placeholder.jpg`,
  /** As the app opened. */
  Window: { width: Dimensions.get('window').width },
  Error: {
    /** For an answer that names no reason. */
    Server: { default: 'Trouble connecting to our server. Try again.', code: 'ServerError' },
  },
} as const;
