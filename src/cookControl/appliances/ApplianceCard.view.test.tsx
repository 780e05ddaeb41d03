/*
 * Renders the cooking home page in a browser, with one oven and one probe in a prepared store, and
 * checks what the oven's card shows and does. openOven builds the state, and the tests change the
 * parts they need, either before rendering or by dispatching actions afterwards. The checks cover
 * the Wi-Fi button, appliances that the app can't control, and the choice between a probe's
 * temperature and a failure text.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { DeviceState, SessionProbeStatus } from '@/base/catalogue/ovenStates';
import { SCREENS } from '@/navigation/screens';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { processActionCreators } from '@/state/process/actions';
import type { CookProcess } from '@/state/process/types';
import { temperatureUnitSetting } from '@/state/settings/settings';
import { renderApp } from '@/testing/renderApp';

// Imported here, so that loading doesn't count towards the tests' time limits.
await import('@/cookControl/home/CookControlMain');

/**
 * The defaults come before the spread of oven, so a test can replace or unset them, but only as
 * whole fields: a test that passes device also loses the name "Corner Oven". Without cook there is
 * no process, and the card then shows no probe although P1 is in the store.
 */
const openOven = (oven: DeviceRecord, cook?: CookProcess) =>
  renderApp({
    routes: [{ name: SCREENS.MAIN, params: { screen: SCREENS.COOK_CONTROL } }],
    state: {
      Auth: { user: { user_id: 'U1' } },
      Network: { netInfo: { isInternetReachable: true } as never },
      Device: {
        uniqueDevices: {
          O1: {
            device_id: 'O1',
            category_id: SMART_TOAF_CATEGORY,
            device: { model_number: 'TV11', device_name: 'Corner Oven' },
            is_wifi_connected: true,
            device_state: DeviceState.STANDBY,
            ...oven,
          },
        },
        accessories: { probes: { P1: { address: 'P1', number: 1, internal_temp: 120.3 } } },
      },
      Process: { uniqueProcesses: cook ? { C1: { deviceId: 'O1', ...cook } } : {} },
    },
  });

test('a press on “Set Up Wi-Fi” on a shared oven’s card connects the oven, and opens no page', async () => {
  const app = await openOven({ role: DeviceAccessRoleEnum.Control, is_defer_wifi_onboard: true });
  await expect.element(page.getByRole('button', { name: 'Corner Oven, Stand By, Shared' })).toBeVisible();
  await page.getByRole('button', { name: 'Set Up Wi-Fi' }).click();
  expect(app.actions).toContainEqual({ type: 'DEVICE_CONNECT', payload: { deviceId: 'O1' } });
  // The button lies inside the card, whose own press opens the oven's page. The press must not
  // reach the card as well.
  expect(app.getScreen()).toBe(SCREENS.COOK_CONTROL_MAIN);
});

test.each([
  ['a dehydrator', 'TP24-SQ-WIFI', 'Dehydrator'],
  ['a model newer than the app', 'TP99', 'TP99'],
])('the card of %s says that this app can’t control it, and isn’t a button', async (_, model, name) => {
  // The cloud sends the records of these appliances without a category.
  await openOven({ category_id: undefined, device: { model_number: model } });
  await expect.element(page.getByText('Not Supported in This App')).toBeVisible();
  await expect.element(page.getByText(name)).toBeVisible();
  // query() looks only once, so this must come after the waits above. On a page that is still
  // loading, it would pass without a card.
  expect(page.getByRole('button', { name: new RegExp(`${name}|Not Supported`) }).query()).toBeNull();
});

test("an oven that cooks with a probe shows the probe's temperature and its target", async () => {
  const settings = { probe: { probe_address: 'P1', target_temp: 145 } };
  const app = await openOven(
    { device_state: DeviceState.COOKING_SESSION_RUNNING },
    { cookingSessions: [{ settings }] },
  );
  await expect.element(page.getByRole('button', { name: 'Corner Oven, In Use' })).toBeVisible();
  await expect.element(page.getByText('120°/145°')).toBeVisible();
  await expect.element(page.getByText('Manual')).toBeVisible();
  temperatureUnitSetting.setSetting('celsius');
  // In Celsius, 120.3 is about 49.06 and 145 is about 62.8.
  await expect.element(page.getByText('49°/63°')).toBeVisible();
  // The state still has the probe's last temperature. The card must hide it, because it is outdated.
  const warn = (operating_warning: number, probe_status: number) => {
    const process = { cookingSessions: [{ settings, operating_warning, probe_status }] };
    app.dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'C1', process }));
  };
  // Both values are needed: the card takes the probe as disconnected only if the session has lost
  // it and also warns about it.
  warn(OPERATING_WARNING.PROBE_WARNING, SessionProbeStatus.LOST_COMM);
  await expect.element(page.getByText('Disconnected')).toBeVisible();
  expect(page.getByText('49°/63°').elements()).toEqual([]);
  warn(0, SessionProbeStatus.OK);
  await expect.element(page.getByText('49°/63°')).toBeVisible();
  // This failure comes from the probe's record and not from the cook, which is still without a
  // warning.
  app.dispatch(deviceActionCreators.updateProbe({ probeAddress: 'P1', probe: { is_sensor_fail: true } }));
  await expect.element(page.getByText('Sensor Failure')).toBeVisible();
  expect(page.getByText('49°/63°').elements()).toEqual([]);
});
