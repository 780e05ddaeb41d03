/*
 * Checks how an appliance that somebody else shares becomes a record of the app, and when pending
 * invitations count as new. The first is a plain conversion, the second a saga that reads the ids
 * already shown from the store.
 */
import { expect, test } from 'vitest';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { startTestStore } from '@/testing/testStore';
import { generateSharedDevice, shouldDisplayPendingSharedDevice } from './sharedDevices';

const hub = {
  device_id: 'hub',
  serial_number: '00123',
  name: null,
  model_number: 'TV12-2B-HUB',
  model_variant: null,
  model: { category_id: 'a542fa25-5053-4946-8b77-e358467baa0f', model_number: 'TV12-2B-HUB' },
  hw_version: null,
  manifest_version: '1.10.0',
  esp_version: '3',
};

test('a shared appliance is converted to a record with its catalogue data', () => {
  const record = generateSharedDevice({ device: hub, deviceCategories: CATEGORIES, role: 'VIEW' });
  // `esp_version` becomes `esp_rev`, and the model's `category_id` becomes `category_uuid`.
  // `toEqual` skips undefined fields but not null ones, so the hub's nulls must not be passed on.
  expect(record).toEqual({
    id: 3,
    category_id: '3',
    name: 'Torvel Quill',
    type: 'TV12-2B-HUB',
    is_wifi_required: false,
    device_id: 'hub',
    device: {
      model_number: 'TV12-2B-HUB',
      serial_number: '00123',
      manifest_version: '1.10.0',
      esp_rev: '3',
      category_uuid: 'a542fa25-5053-4946-8b77-e358467baa0f',
    },
    should_bt_reconnect_from_disconnect: true,
    role: 'VIEW',
  });
  const unknown = { ...hub, model: null };
  expect(
    generateSharedDevice({ device: unknown, deviceCategories: CATEGORIES, role: 'VIEW' }),
  ).not.toHaveProperty('category_id');
});

// One id that wasn't shown before is enough, like "b" in the last row. Invitations that are gone
// don't count.
test.each([
  [[], [], true],
  [['a'], [], false],
  [['a', 'b'], ['b'], false],
  [['a'], ['a', 'b'], true],
])(
  'after the invitations %j were shown, %j are shown as new: %s',
  async (displayedPendingSharedDeviceIds, pending, expected) => {
    let answer: boolean | undefined;
    startTestStore({
      state: { Device: { displayedPendingSharedDeviceIds } },
      families: [
        function* () {
          answer = yield* shouldDisplayPendingSharedDevice(pending);
        },
      ],
    });
    // Nothing is awaited before this, so the saga has to finish while the store starts. Otherwise
    // the answer would still be undefined.
    expect(answer).toBe(expected);
  },
);
