import { Linking } from 'react-native';
import { systemLog } from '@/base/log';

/** Opens an address outside the app's screens: a page in the browser, or another app. */
export async function openLink(link: string): Promise<void> {
  try {
    await Linking.openURL(link);
  } catch (error) {
    systemLog.error('Link not opened:', error);
  }
}
