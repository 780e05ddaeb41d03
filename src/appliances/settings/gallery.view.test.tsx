/*
 * Photographs the settings screens in each appearance that `testGallery` asks for. `show` turns a
 * screen name and an appliance record into a view function, which renders the app with that screen
 * on top of `Main` and waits until it is visible. The connection state comes from the theme,
 * whatever the record says.
 */
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/navigation/screens';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { type Appearance, testGallery } from '@/testing/gallery';
import { renderApp } from '@/testing/renderApp';

beforeEach(() => page.viewport(360, 640));

/**
 * Default record for the views that name no other appliance.
 */
const oven = {
  category_id: '4',
  is_wifi_connected: 1,
  device: { model_number: 'TV11' },
  system: { timezone: -8, auto_dst: 1, use_24hour_notation: 0, temp_unit: 1 },
  audio: { volume: 60, voice_notification: 0 },
  display: { brightness: 75 },
};

const cooker = {
  category_id: '2',
  is_bt_connected: 1,
  device: { model_number: 'TP21-6-WIFI', device_name: 'Grande marmite' },
  network: { ssid: 'Cuisine', auth: 3, rssi: -60 },
};
const hub = {
  category_id: '3',
  device: { model_number: 'TV12-4D-HUB', device_name: 'Base de la cuisine' },
  system: { language: 'fr-CA' },
};

const show =
  (name: ScreenName, record: DeviceRecord = oven) =>
  async ({ theme }: Appearance) => {
    // `is_wifi_connected` comes after the spread, so it replaces the value from the record.
    await renderApp({
      routes: [{ name: 'Main' }, { name, params: { deviceId: 'D' } }],
      state: {
        // The light theme shows the settings of a disconnected appliance.
        Device: { uniqueDevices: { D: { ...record, is_wifi_connected: theme === 'light' ? 0 : 1 } } },
        Wifi: { clientStatus: ClientStatus.CONNECTED },
      },
    });
    // `Main` lies below in the routes, so the last heading stands for the screen on top.
    await expect.element(page.getByRole('heading').last()).toBeVisible();
  };

testGallery({
  name: 'settings',
  minTexts: 1,
  views: {
    brightness: show('BrightnessSettings'),
    clock: show('ClockTempSettings'),
    timeZone: show('TimeZoneSettings'),
    sound: show('SoundSettings'),
    language: show('LanguageSettings', hub),
    name: show('UpdateAppliance', hub),
    network: show('WifiNetwork', cooker),
    distantNetwork: show('WifiNetwork', hub),
    weight: show('WeightUnit', cooker),
  },
});
