import { Dimensions } from 'react-native';
import { config } from '@/base/config';

export const AppConstants = {
  email: config.SUPPORT_EMAIL,
  /** The maker's web site, without a slash at the end. */
  deepLink: config.WEBSITE_URL,
  /** Picture for cards whose item has none. */
  DummyPicture: `${config.ASSET_ENDPOINT}/images/placeholder.jpg`,
  /** Width of the window when the app was opened. Later changes aren't included. */
  Window: { width: Dimensions.get('window').width },
  Error: {
    /** Error text and code for a response that gives no reason. */
    Server: { default: 'Trouble connecting to our server. Try again.', code: 'ServerError' },
  },
} as const;
