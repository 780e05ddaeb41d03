import { setVideoCacheSizeAsync } from 'expo-video';
import { systemLog } from '@/base/log';
import { storage } from '@/platform/keyValue';

const MAX_BYTES = 200_000_000;
/** Key of the limit that the phone has accepted, in bytes. */
const ACCEPTED_KEY = 'videos/maxCacheBytes';

/**
 * Limits the phone's storage for downloaded videos. By default, the video library uses up to 1 GB. Call this before a
 * video player exists. The phone keeps the limit, so it is only set once.
 */
export async function limitVideoCache(): Promise<void> {
  if (storage.getNumber(ACCEPTED_KEY) === MAX_BYTES) return;
  try {
    await setVideoCacheSizeAsync(MAX_BYTES);
    storage.set(ACCEPTED_KEY, MAX_BYTES);
  } catch (error) {
    systemLog.error('Failed to limit the video cache:', error);
  }
}
