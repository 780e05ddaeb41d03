import { Linking, Platform } from 'react-native';
import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { systemLog } from '@/base/log';
import { IOS_STORE_URL } from '@/base/storePages';

const storeLinks: Partial<Record<typeof Platform.OS, string>> = {
  android: `market://details?id=${config.APP_BUNDLE_ID}`,
  ios: config.APP_STORE_ID && IOS_STORE_URL,
};

/** Opens the app's page in the phone's store. The user sees nothing of a failure. */
async function handleOpenAppStore(): Promise<void> {
  try {
    const link = storeLinks[Platform.OS];
    systemLog.info('appStoreLink:', link);
    if (!link) throw Errors.App.NotSupported();
    // Android tells an app nothing of what other apps can open, so there is no use in asking first.
    await Linking.openURL(link);
  } catch (error) {
    systemLog.error('handleOpenAppStore error:', error);
  }
}

const operations = { handleOpenAppStore };

export const useAppStore = () => operations;
