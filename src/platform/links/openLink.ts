import { Linking } from 'react-native';
import { systemLog } from '@/base/log';

/** Addresses that run code in the app's page or read the phone's files. Links from outside may name any. */
const REFUSED = ['javascript:', 'vbscript:', 'data:', 'blob:', 'file:', 'content:'];

function mayOpen(link: string): boolean {
  try {
    return !REFUSED.includes(new URL(link).protocol);
  } catch {
    return false;
  }
}

/**
 * Opens an address outside the app's screens, a page in the browser or another app, and says whether that worked.
 * Android tells an app nothing of what other apps can open, so there is no use in asking first.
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
