import { systemLog } from '@/base/log';
import { ONBOARDING } from '@/base/onboardingKeys';
import { sentryCaptureException } from '@/platform/crashReporting';
import { legacyStore } from '@/platform/legacyStore';
import { recallClock } from '@/state/access/clock';
import { getStorageString, setStorageItem } from '@/state/access/storage';
import type { Persistor } from './persistence';

const MARKER = 'emit.storageMigration.done';
const MOVED_KEYS = [...Object.values(ONBOARDING), 'COLOR_THEME'];
const MAX_RETRIES = 3;

function report(functionName: string, error: unknown, extra?: Record<string, unknown>): void {
  systemLog.error(`${functionName} error:`, error, extra);
  sentryCaptureException({ error, tags: { functionName }, extra });
}

/** Moves one key out of the legacy store; a key that keeps failing stays there. */
export async function migrateKey(key: string, attempt = 0): Promise<void> {
  try {
    const value = await legacyStore.getItem(key);
    const isMoved = value === null || value === undefined || setStorageItem(key, value);
    // Without room it holds until the app ends, and the next version may find it here.
    if (isMoved) await legacyStore.removeItem(key);
  } catch (error) {
    if (attempt < MAX_RETRIES) return migrateKey(key, attempt + 1);
    report('migrateKey', error, { key });
  }
}

/** Moves what an older installation left in the legacy store. Runs once per installation and never fails. */
export async function migrateFromLegacyStorage(): Promise<void> {
  try {
    const keys = await legacyStore.getAllKeys();
    const moved = keys.filter((key) => key.includes('persist:') || MOVED_KEYS.includes(key));
    await Promise.all(moved.map((key) => migrateKey(key)));
  } catch (error) {
    report('useStorageMigration', error);
  }
  // Also after a failure: a second run would put old values over newer ones.
  setStorageItem(MARKER, 'done');
}

export async function migrateAndRestore(persistor: Persistor): Promise<void> {
  if (getStorageString(MARKER) !== 'done') await migrateFromLegacyStorage();
  persistor.persist();
  recallClock();
}
