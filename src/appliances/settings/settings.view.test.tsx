/*
 * Renders one settings screen at a time in the browser and checks which actions reach the store
 * when the user changes something. Every test starts with `open`, which puts an appliance record
 * into the state and returns the tools to inspect the result. A choice becomes an `updateSystem`
 * action, and `sent` reads it back as a pair of command and payload. No appliance answers, so the
 * tests dispatch `updateDevice` themselves where they need a report from it. Commands can be
 * delayed, which is why their checks are usually wrapped in `vi.waitFor`.
 */
import { expect, test, vi } from 'vitest';
import { type Locator, page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { getCurrentRoute, navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { startMouseDrag } from '@/testing/finger';
import { renderApp } from '@/testing/renderApp';

/**
 * The expected commands start from these values: brightness 20 becomes 75, `auto_dst` 0 becomes
 * true, `use_24hour_notation` 1 becomes false and `temp_unit` 0 becomes 1.
 */
const oven: DeviceRecord = {
  category_id: '4',
  is_wifi_connected: 1,
  device: { model_number: 'TV11' },
  system: { timezone: -5, auto_dst: 0, use_24hour_notation: 1, temp_unit: 0 },
  display: { brightness: 20 },
  audio: { volume: 60 },
};

/**
 * Set by `open`. Tests use it in payloads and store changes, so they must call `open` first.
 */
let deviceId = '';
let count = 0;

async function open(name: ScreenName, record = oven) {
  // Use a new appliance for each test. The commands of the previous test got no response, so the app is still waiting
  // for them.
  deviceId = `S${++count}`;
  const app = await renderApp({
    routes: [{ name: 'Main' }, { name, params: { deviceId } }],
    state: {
      Device: { uniqueDevices: { [deviceId]: record } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  // Wait for the screen here, so that the tests can use its controls straight away.
  await expect.element(page.getByRole('button', { name: 'Back' })).toBeVisible();
  // A function rather than a list, because the actions must be filtered again at each check to
  // include later ones.
  const sent = () =>
    app.actions
      .filter(deviceActionCreators.updateSystem.match)
      .map(({ payload: { command, payload } }) => [command, payload]);
  return { ...app, sent };
}

const press = (name: string) => page.getByRole('button', { name }).click();
/**
 * Presses several choices so quickly that only the last one is sent. A simulated mouse may be too slow for this on a
 * busy machine.
 */
function pressQuickly(...choices: Locator[]): void {
  // The DOM's own `click` runs synchronously, so no time passes between the choices as it would
  // with awaited clicks.
  for (const choice of choices) (choice.element() as HTMLElement).click();
}

test("the display's brightness is sent when the user releases the slider", async () => {
  const { sent } = await open('BrightnessSettings');
  const finger = await startMouseDrag(page.getByRole('slider', { name: 'Brightness' }).element());
  await finger.moveTo(30);
  await finger.moveTo(38);
  // The finger is still down here. The positions it passed on the way must not have caused any
  // command.
  expect(sent()).toEqual([]);
  await finger.lift();
  await vi.waitFor(() => expect(sent()).toEqual([['display', { brightness: 75 }]]));
});

test('an oven receives changes of its clock and its temperature unit', async () => {
  const { sent, getScreen } = await open('ClockTempSettings');
  // The name of the button gives the current state, not the effect of the press: pressing "Off"
  // switches the setting on.
  await press('Off Daylight Savings');
  await press('On 24-Hour Time');
  await page.getByRole('radio', { name: '°C' }).click();
  // The button already shows the new state although no appliance has confirmed it.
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
  // The record has `timezone` -5, which the list must show as Eastern Standard Time.
  await expect.element(page.getByRole('radio', { name: 'Eastern Standard Time' })).toBeChecked();
  await page.getByRole('radio', { name: 'Pacific Standard Time' }).click();
  // The three earlier commands are still in the list, so only the last one is compared.
  await vi.waitFor(() => expect(sent().at(-1)).toEqual(['system', { timezone: -8 }]));
  // The clock screen below has a Back button too; the last one belongs to the time zone screen.
  await page.getByRole('button', { name: 'Back' }).last().click();
  await expect.element(page.getByText('PST')).toBeVisible();
});

// The number is how many disabled controls the screen must have. Adjust it when a control is added
// to or removed from one of these screens.
test.each([
  ['BrightnessSettings', 1],
  ['ClockTempSettings', 5],
  ['SoundSettings', 4],
] as const)('nothing can be changed on %s while the oven is disconnected', async (name, controls) => {
  await open(name, { ...oven, is_wifi_connected: 0 });
  await vi.waitFor(() =>
    expect(document.querySelectorAll('[aria-disabled=true], button:disabled')).toHaveLength(controls),
  );
});

test("the settings of an appliance close when it is no longer the user's", async () => {
  const { dispatch, getScreen } = await open('ClockTempSettings');
  await press('Select Time Zone EST');
  await vi.waitFor(() => expect(getScreen()).toBe('TimeZoneSettings'));
  // Two settings screens are open now. Both must close, so the expected screen is `Main` and not
  // `ClockTempSettings`.
  dispatch(deviceActionCreators.deleteDevice(deviceId));
  await vi.waitFor(() => expect(getScreen()).toBe('Main'));
});

/**
 * It has no `system` values, so the weight unit test also covers a cooker that hasn't reported its
 * unit: `lb | oz` is then checked.
 */
const cooker: DeviceRecord = {
  category_id: '2',
  is_wifi_connected: 1,
  device: { model_number: 'TP21-6-WIFI', device_name: 'Big Pot' },
  network: { ssid: 'Kitchen', auth: 3, rssi: -60 },
};
const hub: DeviceRecord = {
  category_id: '3',
  is_wifi_connected: 1,
  device: { model_number: 'TV12-4D-HUB' },
  system: { language: 'en' },
};

test('a cooker receives its new weight unit when the dial stops, or when the user leaves before that', async () => {
  const { sent, dispatch } = await open('WeightUnit', cooker);
  const unit = (name: string) => page.getByRole('radio', { name });
  await expect.element(unit('lb | oz')).toBeChecked();
  // The choice ends on a unit other than the initial one. Sending every press would give three
  // commands instead of the single `weight_unit: 1`.
  pressQuickly(unit('kg | gr'), unit('lb | oz'), unit('kg | gr'));
  expect(sent()).toEqual([]);
  await vi.waitFor(() => expect(sent()).toEqual([['system', { weight_unit: 1 }]]));

  // Plays the part of the cooker reporting its unit. This is an `updateDevice` action, so `sent`
  // doesn't count it.
  const setUnit = (weight_unit: number) =>
    dispatch(deviceActionCreators.updateDevice({ deviceId, device: { system: { weight_unit } } }));
  setUnit(1);
  await expect.element(page.getByText('kg | gr').first()).toBeVisible();
  // Simulate that the cooker refuses the change.
  setUnit(0);
  // The reported unit must win over the one that the user chose before.
  await expect.element(unit('lb | oz')).toBeChecked();
  await unit('kg | gr').click();
  // Leave right after the choice, before the dial has stopped. The pending unit must still be
  // sent, as the second command.
  await press('Back');
  await vi.waitFor(() => expect(sent()).toHaveLength(2));
});

test('a hub receives the language that was chosen last, while it is connected', async () => {
  const { sent, dispatch } = await open('LanguageSettings', hub);
  const french = page.getByRole('radio', { name: 'French (Canadian)' });
  const english = page.getByRole('radio', { name: 'English (US)' });
  // English is chosen in between and must not be sent.
  pressQuickly(french, english, french);
  await vi.waitFor(() => expect(sent()).toEqual([['system', { language: 'fr-CA' }]]));
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
  await expect.element(page.getByText(/^Unable to update the hub's language/)).toBeVisible();
  await expect.element(french).toBeDisabled();
});

test('an appliance can only get a name that it can display', async () => {
  const { actions, getScreen } = await open('UpdateAppliance', cooker);
  const field = page.getByPlaceholder('Big Pot');
  const confirm = page.getByRole('button', { name: 'Confirm' });
  // A name of only spaces counts as empty.
  await field.fill('  ');
  await expect.element(confirm).toBeDisabled();
  // Each of these characters takes two bytes, so together they are longer than 30 bytes.
  await field.fill('é'.repeat(16));
  await expect.element(page.getByText('Error: Maximum 30 characters')).toBeVisible();
  // The message must also be tied to the field, so that screen readers announce it with the field.
  await expect.element(field).toHaveAccessibleDescription('Error: Maximum 30 characters');
  await expect.element(confirm).toBeDisabled();
  // The typographic apostrophe must arrive as a plain one in the payload below.
  await field.fill('Sam’s Pot');
  await confirm.click();
  expect(actions.find(deviceActionCreators.setDeviceName.match)?.payload).toEqual({
    deviceId,
    name: "Sam's Pot",
  });
  await vi.waitFor(() => expect(getScreen()).toBe('Main'));
});

test('changing the Wi-Fi network needs Bluetooth, and may need a new pairing', async () => {
  const { actions, dispatch, getScreen } = await open('WifiNetwork', { ...cooker, is_wifi_required: true });
  await press('Connect to Bluetooth');
  await expect.element(page.getByRole('button', { name: 'Connect to Bluetooth' })).toBeDisabled();
  // The failed search for the known cooker is what leads to the new pairing, which is limited to
  // Bluetooth by `connectToBtOnly`.
  dispatch(bluetoothActionCreators.scanForDeviceAndConnectFailed(Errors.RequestTimedOut().promiseError));
  await vi.waitFor(() =>
    expect(actions.find(deviceActionCreators.connect.match)?.payload).toEqual({
      deviceId,
      modelNumber: 'TP21-6-WIFI',
      connectToBtOnly: true,
      isReconnect: true,
    }),
  );
  // Pretend that the pairing succeeded, since changing the network needs the Bluetooth connection.
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: { is_bt_connected: 1 } }));
  // The first press may be ignored, because it could belong to a double press on the previous button.
  await vi.waitFor(async () => {
    await press('Change Wi-Fi Network');
    // While the screen is unchanged this throws, which makes `waitFor` press the button again.
    expect(getScreen()).not.toBe('WifiNetwork');
  });
  await vi.waitFor(() => expect(getScreen()).toBe('SelectWifi'));
  expect(getCurrentRoute()?.params).toMatchObject({
    deviceId,
    deviceCategory: '2',
    isReconnect: true,
    isChangeNetwork: true,
  });
});

test("the pairing doesn't open if the user has opened another screen meanwhile", async () => {
  const { actions, dispatch, getScreen } = await open('WifiNetwork', { ...cooker, is_wifi_required: true });
  const connect = page.getByRole('button', { name: 'Connect to Bluetooth' });
  await connect.click();
  await expect.element(connect).toBeDisabled();
  // Leave while the search is still running, so that its failure arrives on a different screen.
  navigate('AboutApp');
  await vi.waitFor(() => expect(getScreen()).toBe('AboutApp'));
  dispatch(bluetoothActionCreators.scanForDeviceAndConnectFailed(Errors.RequestTimedOut().promiseError));
  // Wait until nothing is busy any more. Otherwise the next check could pass merely because the
  // failure hadn't been handled yet.
  await expect.poll(() => document.querySelector('[aria-busy="true"]')).toBeNull();
  expect(actions.filter(deviceActionCreators.connect.match)).toEqual([]);
});
