import { Linking } from 'react-native';
import { systemLog } from '@/base/log';

/**
 * Schemes of addresses that run code in the app's page or read the phone's files. External links may contain any of
 * them.
 */
const UNSAFE_SCHEMES = ['javascript:', 'vbscript:', 'data:', 'blob:', 'file:', 'content:'];

function mayOpen(link: string): boolean {
  try {
    return !UNSAFE_SCHEMES.includes(new URL(link).protocol);
  } catch {
    return false;
  }
}

/**
 * Opens an address outside of the app, in the browser or another app. Returns whether this worked. Android doesn't tell
 * apps what other apps can open, so checking first would be useless.
 */
export async function openLink(link: string): Promise<boolean> {
  if (!mayOpen(link)) return false;
  try {
    await Linking.openURL(link);
    return true;
  } catch (error) {
    systemLog.error('fail to open link error', error);
    return false;
  }
}
