import { Platform } from 'react-native';
import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { systemLog } from '@/base/log';
import { IOS_STORE_URL } from '@/base/storePages';
import { openLink } from '@/platform/links/openLink';

const storeLinks: Partial<Record<typeof Platform.OS, string>> = {
  android: `market://details?id=${config.APP_BUNDLE_ID}`,
  ios: config.APP_STORE_ID && IOS_STORE_URL,
};

/** Opens the app's page in the phone's app store. Failures are not shown to the user. */
async function handleOpenAppStore(): Promise<void> {
  const link = storeLinks[Platform.OS];
  systemLog.info('appStoreLink:', link);
  if (link) await openLink(link);
  else systemLog.error('handleOpenAppStore error:', Errors.App.NotSupported());
}

const operations = { handleOpenAppStore };

export const useAppStore = () => operations;
