/*
 * Opens the details of sample appliances in a browser and checks the developer rows: which of them
 * appear for each kind, stage and role, and what a change sends. The tests press real controls and
 * then read the recorded store actions, so they cover the path from the row through the dialog to
 * the action.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { config } from '@/base/config';
import { appActionCreators } from '@/state/app/actions';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { applianceRecords, DEVICE_ID, openDetails } from '../testing';

// Awaited at module level, so the screen's code is loaded before the first test starts.
await import('../ApplianceDetails');

/**
 * The minimum app version of 0.0.0 is met by the 1.0.0 that open() sets, so the role decides
 * whether the migration row appears outside PROD.
 */
const features = [
  { name: 'env_specific', model_number: 'X', min_app_version: '0.0.0', min_fw_version: '9.0.0' },
];
const row = (name: string | RegExp) => page.getByRole('button', { name });
const rows = ['DT Interval', 'Wifi Mode', 'Sleep Timeout', 'Env Specific Migration', 'File Transfer'];
/**
 * The result follows the order of the list above, not that of the page, so a comparison proves
 * presence but not position.
 */
const readRows = () => rows.filter((text) => page.getByText(text, { exact: true }).query());

// Gives config.ENV its real value back, so that a mocked stage can't leak into the next test.
afterEach(() => vi.restoreAllMocks());

async function open(kind: keyof typeof applianceRecords, record = {}) {
  const app = await openDetails({
    record: { ...applianceRecords[kind], ...record },
    state: { featureCompatibilitiesState: { data: features } },
  });
  app.dispatch(appActionCreators.setAppState({ deviceInfo: { APP_VERSION: '1.0.0' } }));
  return app;
}

test.each([
  ['cooker', 'DEV', ['Env Specific Migration', 'File Transfer']],
  ['hub', 'BETA', ['DT Interval', 'Wifi Mode', 'Env Specific Migration', 'File Transfer']],
  ['oven', 'DEV', ['DT Interval', 'Sleep Timeout', 'Env Specific Migration', 'File Transfer']],
  ['oven', 'PROD', []],
  // Only the owner can migrate an appliance to another cloud, because this resets the appliance.
  ['cooker', 'DEV', ['File Transfer'], { role: 'CONTROL' }],
] as const)(
  'the settings that testers can change on a %s; stage %s',
  async (kind, stage, shown, record?: object) => {
    vi.spyOn(config, 'ENV', 'get').mockReturnValue(stage);
    await open(kind, record);
    // Wait for the page itself first. Otherwise the empty list expected for PROD would match
    // before anything is drawn.
    await expect.element(page.getByText(/^Firmware Version/i).first()).toBeInTheDocument();
    await expect.poll(readRows).toEqual(shown);
  },
);

test('only valid values can be sent, and each setting starts with an empty field', async () => {
  const app = await open('oven', { system: { sleep_timeout: 600 }, developer: { dt_update_interval: 5 } });
  await row(/^Sleep Timeout.*00:10:00/).click();
  const field = page.getByRole('textbox');
  const set = row('SET');
  await expect.element(field).toHaveAttribute('placeholder', '600');
  // In turn: not above 0, not whole, not a number, and one above the maximum of 43200. The maximum
  // itself is accepted below.
  for (const invalidValue of ['0', '0.5', 'x', '43201']) {
    await field.fill(invalidValue);
    await expect.element(set).toBeDisabled();
  }
  await field.fill('43200');
  await set.click();
  const sent = () => app.actions.filter(actions.updateSystem.match).map(({ payload }) => payload);
  expect(sent()).toEqual([{ deviceId: DEVICE_ID, payload: { sleep_timeout: 43200 }, command: 'system' }]);

  await row(/^DT Interval/).click();
  await expect.element(field).toHaveValue('');
  await field.fill('3600');
  await set.click();
  // This setting goes through deviceFunctions, yet it ends in the same action type with another
  // command.
  expect(sent()[1]).toMatchObject({ payload: { dt_update_interval: 3600 }, command: 'developer' });
});

test("a hub's Wi-Fi is turned off over Bluetooth", async () => {
  const app = await open('hub', { is_bt_connected: 1, system: { wifi_mode: 1 } });
  // The last radio is the off position.
  await page.getByRole('radiogroup', { name: 'Wifi Mode' }).getByRole('radio').last().click();
  const write = { deviceId: DEVICE_ID, updates: ['wifi_mode'], values: [0] };
  // Opening the page dispatches actions too, so only the final two are compared, in order.
  expect(app.actions.slice(-2)).toEqual([
    bluetooth.write(write),
    actions.updateDevice({ deviceId: DEVICE_ID, device: { is_wifi_connected: 0 } }),
  ]);
});
