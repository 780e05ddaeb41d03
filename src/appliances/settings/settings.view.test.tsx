import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { ScreenName } from '@/navigation/screens';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { putFinger } from '@/testing/finger';
import { renderApp } from '@/testing/renderApp';

const oven: DeviceRecord = {
  category_id: '4',
  is_wifi_connected: 1,
  device: { model_number: 'TV11' },
  system: { timezone: -5, auto_dst: 0, use_24hour_notation: 1, temp_unit: 0 },
  display: { brightness: 20 },
  audio: { volume: 60 },
};

let deviceId = '';
let count = 0;

async function open(name: ScreenName, record = oven) {
  // Nobody answers here, so that what one test has set would be awaited in the next.
  deviceId = `S${++count}`;
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name, params: { deviceId } }],
    state: {
      Device: { uniqueDevices: { [deviceId]: record } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  await expect.element(page.getByRole('button', { name: 'Back' })).toBeVisible();
  const sent = () =>
    app.actions
      .filter(deviceActionCreators.updateSystem.match)
      .map(({ payload: { command, payload } }) => [command, payload]);
  return { ...app, sent };
}

const press = (name: string) => page.getByRole('button', { name }).click();

test('the display follows the finger, and is told when that is lifted', async () => {
  const { sent } = await open('BrightnessSettings');
  const finger = await putFinger(page.getByRole('slider', { name: 'Brightness' }).element());
  await finger.moveTo(30);
  await finger.moveTo(38);
  expect(sent()).toEqual([]);
  await finger.lift();
  await vi.waitFor(() => expect(sent()).toEqual([['display', { brightness: 75 }]]));
});

test('an oven is told the time and the unit', async () => {
  const { sent, getScreen } = await open('ClockTempSettings');
  await press('Off Daylight Savings');
  await press('On 24-Hour Time');
  await page.getByRole('radio', { name: '°C' }).click();
  await expect.element(page.getByRole('button', { name: 'On Daylight Savings' })).toBeVisible();
  await vi.waitFor(() =>
    expect(sent()).toEqual([
      ['system', { auto_dst: true }],
      ['system', { use_24hour_notation: false }],
      ['system', { temp_unit: 1 }],
    ]),
  );

  expect(page.getByText('EST').query()).not.toBeNull();
  await press('Select Time Zone EST');
  await vi.waitFor(() => expect(getScreen()).toBe('TimeZoneSettings'));
  await expect.element(page.getByRole('radio', { name: 'Eastern Standard Time' })).toBeChecked();
  await page.getByRole('radio', { name: 'Pacific Standard Time' }).click();
  await vi.waitFor(() => expect(sent().at(-1)).toEqual(['system', { timezone: -8 }]));
  await page.getByRole('button', { name: 'Back' }).last().click();
  await expect.element(page.getByText('PST')).toBeVisible();
});

test.each([
  ['BrightnessSettings', 1],
  ['ClockTempSettings', 5],
  ['SoundSettings', 4],
] as const)('nothing can be changed on %s while the oven is out of reach', async (name, controls) => {
  await open(name, { ...oven, is_wifi_connected: 0 });
  await vi.waitFor(() =>
    expect(document.querySelectorAll('[aria-disabled=true], button:disabled')).toHaveLength(controls),
  );
});

test('the settings of an appliance that is not the user’s any more close', async () => {
  const { dispatch, getScreen } = await open('ClockTempSettings');
  await press('Select Time Zone EST');
  await vi.waitFor(() => expect(getScreen()).toBe('TimeZoneSettings'));
  dispatch(deviceActionCreators.deleteDevice(deviceId));
  await vi.waitFor(() => expect(getScreen()).toBe('Main'));
});
