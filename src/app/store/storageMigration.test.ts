/*
 * Starts the app's storage against data left by an old version. Tests seed `browserStorage`, which
 * is what `legacyStore` reads here, and `startApp` then builds a store and persistor and runs the
 * migration. The results are checked in three places: the restored state, the current storage and
 * the keys left in the old store. The cases cover a complete move, a single key that can't be
 * read, and a failure to list the keys.
 */
import type { Store } from '@reduxjs/toolkit';
import { afterEach, expect, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import { legacyStore } from '@/platform/legacyStore';
import { persistDeviceMigration, persistVersion } from '@/state/access/deviceMigration';
import type { SliceTable } from '@/state/access/sliceTable';
import { getStorageString, setStorageItem } from '@/state/access/storage';
import { createStore } from './createStore';
import { createPersistor } from './persistence';
import { migrateAndRestore } from './storageMigration';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

const MARKER = 'emit.storageMigration.done';

/**
 * `scanning` isn't among the persisted fields, so it keeps the reducer's default after a restore.
 */
const table: SliceTable = {
  Device: {
    reducer: (state = { uniqueDevices: {}, scanning: false }) => state,
    actions: {},
    owner: 'user',
    persist: {
      own: { only: ['uniqueDevices', 'models'] },
      version: persistVersion,
      migrate: persistDeviceMigration,
    },
  },
};

/**
 * Builds a new store and persistor on the same storage, so a second call acts like the next start
 * of the app.
 */
async function startApp() {
  const { store } = createStore<Record<string, object>>(table);
  const persistor = createPersistor(store as unknown as Store, table);
  await migrateAndRestore(persistor);
  expect(persistor.isRestored()).toBe(true);
  persistor.flush();
  return store.getState();
}

// The marker must be gone before the next test, or its migration would be skipped.
afterEach(() => {
  vi.restoreAllMocks();
  vi.mocked(sentryCaptureException).mockClear();
  browserStorage.clear();
});

test('an update from an old version keeps the appliances and the theme', async () => {
  // The migration files each appliance under its `device_id` instead of the old key, moves
  // `device_info` and `network_info` to `device` and `network`, unpacks `system_info` and drops
  // `getters`. Entries that are null or have no id are left out.
  const uniqueDevices = {
    'AA:BB': {
      device_id: 'hub-1',
      name: 'Kitchen',
      device: { model: 'old' },
      device_info: { model: 'hub' },
      network_info: { ssid: 'home' },
      system_info: { audio: { volume: 3 }, battery: { level: 80 } },
      getters: { battery: [] },
    },
    lost: { name: 'without an id' },
    empty: null,
  };
  const record = { uniqueDevices: JSON.stringify(uniqueDevices), models: '[{"id":1}]' };
  browserStorage.setItem('persist:Device', JSON.stringify(record));
  browserStorage.setItem('COLOR_THEME', 'light');
  browserStorage.setItem('foreign', 'stays');

  const expected = {
    scanning: false,
    models: [{ id: 1 }],
    uniqueDevices: {
      'hub-1': {
        device_id: 'hub-1',
        name: 'Kitchen',
        device: { model: 'hub' },
        network: { ssid: 'home' },
        audio: { volume: 3 },
        battery: { level: 80 },
      },
    },
  };
  expect((await startApp()).Device).toEqual(expected);
  expect(getStorageString('COLOR_THEME')).toBe('light');
  expect(getStorageString(MARKER)).toBe('done');
  expect(await legacyStore.getAllKeys()).toEqual(['foreign']);

  // The marker from the first start makes the second one skip the old store.
  const readLegacy = vi.spyOn(legacyStore, 'getAllKeys');
  expect((await startApp()).Device).toEqual(expected);
  expect(readLegacy).not.toHaveBeenCalled();
});

// One read plus three retries make four attempts: three failures still move the key, a fourth
// leaves it behind and reports it once.
test.each([
  { failures: 3, moved: 'light', left: [], reports: 0 },
  { failures: 4, moved: undefined, left: ['COLOR_THEME'], reports: 1 },
])(
  "if a key can't be read $failures times, the app tries again or leaves the key in the old store",
  async ({ failures, moved, left, reports }) => {
    browserStorage.setItem('COLOR_THEME', 'light');
    browserStorage.setItem('emit.appIntro.done', 'done');
    // Keep the real method: once the spy is installed, `legacyStore.getItem` would call the mock
    // itself again.
    const read = legacyStore.getItem;
    let remaining = failures;
    vi.spyOn(legacyStore, 'getItem').mockImplementation(async (key) => {
      if (key === 'COLOR_THEME' && remaining-- > 0) throw new Error('busy');
      return read(key);
    });

    await startApp();

    expect(getStorageString('COLOR_THEME')).toBe(moved);
    expect(getStorageString('emit.appIntro.done')).toBe('done');
    expect(await legacyStore.getAllKeys()).toEqual(left);
    expect(vi.mocked(sentryCaptureException).mock.calls).toEqual(
      Array(reports).fill([
        { error: new Error('busy'), tags: { functionName: 'migrateKey' }, extra: { key: 'COLOR_THEME' } },
      ]),
    );
  },
);

test("the app starts even if it can't list the keys in the store of old versions", async () => {
  // This record is already in the current store, so it can be restored although the migration
  // fails.
  setStorageItem('persist:Device', '{"models":"[2]"}');
  vi.spyOn(legacyStore, 'getAllKeys').mockRejectedValue(new Error('broken'));

  expect((await startApp()).Device).toMatchObject({ models: [2] });
  expect(getStorageString(MARKER)).toBe('done');
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ tags: { functionName: 'useStorageMigration' } }),
  );
});
