import { Linking } from 'react-native';
import { systemLog } from '@/base/log';

/**
 * Opens an address outside the app's screens, a page in the browser or another app, and says whether that worked.
 * Android tells an app nothing of what other apps can open, so there is no use in asking first.
 */
export async function openLink(link: string): Promise<boolean> {
  try {
    await Linking.openURL(link);
    return true;
  } catch (error) {
    systemLog.error('fail to open link error', error);
    return false;
  }
}
