/*
 * Renders the whole app on an appliance's control screen and checks the "more" list there: which
 * rows are enabled for cookers and hubs, and where a press on the sharing row leads. Each case
 * merges its own fields into a device record, and openList turns that record, the guests and the
 * supported features into a sharing service and a store state. The rows are then read back by
 * their button texts.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { preloadDialogs } from '@/testing/DialogStage';
import { renderApp } from '@/testing/renderApp';
import { makeShare, startSharingService } from '@/testing/sharingService';

// Awaited at the top level, so it is finished before any test starts.
await preloadDialogs('CookControlMoreModal', 'SharedDeviceLimitReachDrawer');

const model = (model_number: string) => ({ model_number, manifest_version: '1.3.0' });
const cooker = { category_id: '2', is_wifi_connected: 1, device: model('TP21-6-WIFI') };
const hub = { category_id: '3', is_wifi_connected: 1, device: model('TV12-4D-HUB') };
/**
 * The update row needs both the flag and a version that differs from the installed one, here 2.0.0
 * against 1.3.0.
 */
const update = { system: { has_new_update: 1 }, manifest: { version: '2.0.0' } };
/**
 * Merged into a cooker's record, this makes it count as cooking, which leaves just the sharing and
 * settings rows enabled.
 */
const running = { state: { operating_state: 4 }, status: { operating_error: 0 } };

interface Scene {
  shares?: number;
  /** Features that the newest firmware supports. */
  features?: string[];
}

/**
 * The service has to be running with its shares before the app renders and asks for them.
 */
async function openList(record: DeviceRecord, { shares = 0, features = [] }: Scene = {}) {
  await startSharingService(
    Array.from({ length: shares }, (_, index) =>
      makeShare({ shared_device_id: `S${index}`, device_id: 'D' }),
    ),
  );
  // The minimum versions are below the app's 2.0.0 and the firmware's 1.3.0, so a feature is
  // supported if its name is listed in the scene, and unsupported if it is left out.
  const compatibility = {
    model_number: record.device?.model_number,
    min_app_version: '1',
    min_fw_version: '1',
  };
  const control = { screen: 'CookerControl', initial: false, params: { deviceId: 'D' } };
  const app = await renderApp({
    routes: [{ name: 'Main', params: { screen: 'CookControl', params: control } }],
    state: {
      App: { deviceInfo: { APP_VERSION: '2.0.0' } },
      Auth: { user: { user_id: 'ann' } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
      Device: {
        uniqueDevices: { D: { device_id: 'D', ...record } },
        featureCompatibilitiesState: {
          loading: false,
          error: null,
          data: features.map((name) => ({ name, ...compatibility })),
        },
      },
    },
  });
  await expect.element(page.getByText('MORE')).toBeVisible();
  return app;
}

/** Returns the texts of the enabled rows. */
const getRows = () => {
  // A row's title and value run together without a space, as in "Update Firmware2.0.0". Buttons
  // without text that come before the first row are cut off; one further down would stay in the
  // result.
  const names = page
    .getByRole('button', { disabled: false })
    .elements()
    .map(({ textContent }) => textContent);
  return names.slice(names.findIndex((name) => name !== ''));
};

const sharing = ['Share Appliance', 'Advanced Settings'];

// The lists hold the enabled rows in their order on the screen. A row missing from a list may
// therefore be hidden, filtered out or merely disabled, as "Scale" is while the cooker is offline.
test.each<[string, DeviceRecord, string[]]>([
  [
    'its owner',
    { ...cooker, ...update },
    ['Update Firmware2.0.0', 'Scale', 'Change Appliance Name', ...sharing],
  ],
  ['its owner while it is cooking', { ...cooker, ...update, ...running }, sharing],
  [
    'its owner while it is offline',
    { ...cooker, ...update, is_wifi_connected: 0 },
    [...sharing, 'Plan A Cook'],
  ],
  ['a guest', { ...cooker, role: 'CONTROL' }, ['Scale', 'Advanced Settings']],
])('a cooker’s list for %s', async (_, record, rows) => {
  await openList(record);
  await expect.poll(getRows).toEqual(rows);
});

test('a hub’s list', async () => {
  await openList(
    { ...hub, registered_list: ['P'], system: { language: 'fr-CA' } },
    { features: ['language_settings'] },
  );
  const own = [
    'Rename Probe(s)',
    'Rename Thermometer',
    'Adjust Volume',
    'Add New Probes',
    'Probe Connectivity',
  ];
  // This checks that the rows are present, but neither their order nor the absence of others.
  await expect
    .poll(getRows)
    .toEqual(expect.arrayContaining(['Language SettingsFrench (Canadian)', ...own, ...sharing]));
});

// Each row gives the scene, a check of what has appeared, and the screen that must be open at the
// end. Both dialogs leave the control screen in place, so the screen name alone wouldn't tell them
// from a press without effect.
test.each<[string, Scene, () => Promise<unknown>, string]>([
  [
    'old firmware has to be updated first',
    {},
    () => expect.element(page.getByRole('button', { name: /^update$/i })).toBeVisible(),
    'CookerControl',
  ],
  [
    'the number of guests is limited',
    { shares: 4, features: ['device_sharing'] },
    () => expect.element(page.getByText(/limit/i).first()).toBeVisible(),
    'CookerControl',
  ],
  [
    'the owner can invite another guest',
    { shares: 3, features: ['device_sharing'] },
    async () => undefined,
    'ApplianceInvite',
  ],
])('sharing a cooker: %s', async (_, scene, see, screen) => {
  const app = await openList(cooker, scene);
  const hasOpened = () =>
    page.getByRole('dialog').elements().length > 0 || app.getScreen() === 'ApplianceInvite';
  // The row does nothing until the shares are loaded. Press it again only if nothing has opened, since another press
  // would close the dialog.
  await expect
    .poll(
      async () => {
        // Checked before each press, so the attempt after a successful press ends the polling. The
        // interval gives a dialog or screen 1.5 seconds to appear before that.
        if (hasOpened()) return true;
        await page.getByRole('button', { name: 'Share Appliance' }).first().click();
        return false;
      },
      { interval: 1500 },
    )
    .toBe(true);
  await see();
  expect(app.getScreen()).toBe(screen);
});
