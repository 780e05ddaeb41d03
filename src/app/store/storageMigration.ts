import { systemLog } from '@/base/log';
import { ONBOARDING } from '@/base/onboardingKeys';
import { sentryCaptureException } from '@/platform/crashReporting';
import { legacyStore } from '@/platform/legacyStore';
import { reportClockChangeAtStart } from '@/state/access/clock';
import { getStorageString, setStorageItem } from '@/state/access/storage';
import type { Persistor } from './persistence';

const MARKER = 'emit.storageMigration.done';
const MOVED_KEYS = [...Object.values(ONBOARDING), 'COLOR_THEME'];
const MAX_RETRIES = 3;

function report(functionName: string, error: unknown, extra?: Record<string, unknown>): void {
  systemLog.error(`${functionName} error:`, error, extra);
  sentryCaptureException({ error, tags: { functionName }, extra });
}

/**
 * Moves a key to the current store from the one that old versions of the app have used. If this keeps failing, the key
 * stays in the old store.
 */
export async function migrateKey(key: string, attempt = 0): Promise<void> {
  try {
    const value = await legacyStore.getItem(key);
    const isMoved = value === null || value === undefined || setStorageItem(key, value);
    // If the storage is full, the value is only kept until the app ends. Leave the key in the old store then.
    if (isMoved) await legacyStore.removeItem(key);
  } catch (error) {
    if (attempt < MAX_RETRIES) return migrateKey(key, attempt + 1);
    report('migrateKey', error, { key });
  }
}

/** Moves the data of an old version of the app to the current store. Runs once per installation. Never throws. */
export async function migrateFromLegacyStorage(): Promise<void> {
  try {
    const keys = await legacyStore.getAllKeys();
    const moved = keys.filter((key) => key.includes('persist:') || MOVED_KEYS.includes(key));
    await Promise.all(moved.map((key) => migrateKey(key)));
  } catch (error) {
    report('useStorageMigration', error);
  }
  // Set the marker even after a failure: a second run would overwrite newer values with old ones.
  setStorageItem(MARKER, 'done');
}

export async function migrateAndRestore(persistor: Persistor): Promise<void> {
  if (getStorageString(MARKER) !== 'done') await migrateFromLegacyStorage();
  persistor.persist();
  reportClockChangeAtStart();
}
