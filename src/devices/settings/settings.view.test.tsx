/*
 * Drives the settings drawers in a rendered app in the browser, and checks what the controls show,
 * which commands are dispatched and where the rows lead. Most tests start with `open`, which puts
 * one appliance into the store and shows its drawer over a main page. They then compare two
 * results: `shownBy` reads the value on a slider, and `updates` lists the commands so far. A
 * change is shown at once but may be sent half a second later, so expected commands are awaited.
 * The time zone names are tested through the hook alone, and the ambient temperature has its own
 * setup.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { getCurrentRoute, navigationRef } from '@/navigation/navigationService';
import { removeStorageItem } from '@/state/access/storage';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { closeDialogs, preloadDialogs } from '@/testing/DialogStage';
import { startMouseDrag } from '@/testing/finger';
import { renderApp } from '@/testing/renderApp';
import { renderHook } from '@/testing/renderHook';
import { startTestStore } from '@/testing/testStore';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useDeviceSystem } from './useDeviceSystem';

// Loaded here, so that loading doesn't count towards the tests' time limits.
await preloadDialogs('DeviceSettingsDrawer', 'AmbientSettingsDrawer');

afterEach(closeDialogs);

/**
 * Light mode 2 is Auto, which the test of the light button starts from. The waiting update in
 * `has_new_update` lets another test check that the drawer doesn't offer it while one is running.
 */
const oven: DeviceRecord = {
  category_id: '4',
  is_wifi_connected: 1,
  device: { model_number: 'TV11', manifest_version: '1.2.0' },
  system: { cavity_light_mode: 2, has_new_update: 1 },
  audio: { mute: 0, volume: 60 },
  display: { brightness: 80 },
};
/**
 * Starts muted, so that a change of the volume has something to unmute.
 */
const hub: DeviceRecord = {
  category_id: '3',
  is_wifi_connected: 1,
  device: { model_number: 'TV12-4D-HUB-X', manifest_version: '1.2.0' },
  audio: { mute: 1, volume: 20 },
};

/**
 * Set by `open` for the running test. The counter is never reset, because `getSettingChanges`
 * keeps its object for an id as long as the module is loaded.
 */
let deviceId = '';
let count = 0;

async function open(record: DeviceRecord) {
  // Each test has its own appliance. No command gets a response here, so a test with the same appliance would still
  // wait for the commands of the last one.
  deviceId = `D${++count}`;
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: {
      Device: { uniqueDevices: { [deviceId]: record } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  const drawer = modalPortal.show('DeviceSettingsDrawer', { deviceId });
  // The tests click and drag at positions, so wait until the drawer has moved into view.
  await expect.element(page.getByText('Advanced Settings')).toBeInViewport();
  return {
    ...app,
    drawer,
    // A function, so that each retry of a `waitFor` sees the actions dispatched since. An entry
    // has the settings group as its key, such as `{ audio: { volume: 50 } }`, in the order of
    // dispatch.
    updates: () =>
      app.actions
        .filter(({ type }) => type === 'DEVICE_UPDATE_SYSTEM')
        .map((action) => {
          const { command, payload } = (
            action as unknown as { payload: { command: string; payload: object } }
          ).payload;
          return { [command]: payload };
        }),
  };
}

const slider = (name: string) => page.getByRole('slider', { name });
/**
 * Reads the attribute once, without retrying. Poll it where the view may not have rendered the
 * change yet.
 */
const shownBy = (name: string) => Number(slider(name).element().getAttribute('aria-valuenow'));

test('the sliders of the drawer respond to a drag, a press and the keyboard', async () => {
  const { updates } = await open(oven);
  expect([shownBy('Brightness'), shownBy('Volume')]).toEqual([80, 60]);

  await slider('Volume').click({ position: { x: 80, y: 22 } });
  await expect.poll(() => shownBy('Volume')).toBe(50);
  const finger = await startMouseDrag(slider('Brightness').element());
  await finger.moveTo(-8);
  await finger.moveTo(-75);
  expect(shownBy('Brightness')).toBe(0);
  await finger.moveTo(30);
  await finger.lift();
  expect(shownBy('Brightness')).toBe(70);

  (slider('Volume').element() as HTMLElement).focus();
  // Two steps up and one page down take the volume from 50 to 42, which fits steps of 1 and 10: 50
  // + 1 + 1 - 10.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{PageDown}');
  expect(shownBy('Volume')).toBe(42);
  const last = { display: { brightness: 70 }, audio: { volume: 42 } };
  // Merge the commands, so that later ones replace earlier ones of the same group. The first
  // volume is sent at once and further ones after a rest, so the number of commands depends on how
  // fast the test runs, but the last values don't.
  await vi.waitFor(() => expect(Object.assign({}, ...updates())).toEqual(last));
});

test('changing the volume of a muted hub unmutes it, and a volume of 0 mutes it', async () => {
  const { updates } = await open(hub);
  await slider('Volume').click({ position: { x: 80, y: 22 } });
  // The volume comes first because its first change is sent without delay, while `mute` waits for
  // half a second.
  await vi.waitFor(() => expect(updates()).toEqual([{ audio: { volume: 50 } }, { audio: { mute: false } }]));
  await slider('Volume').click({ position: { x: 1, y: 22 } });
  await expect.element(page.getByRole('button', { name: 'Unmute' })).toBeVisible();
  // Muting again counts as a change because `getKnown` puts the `false` sent before over the hub's
  // report of being muted. Compared with that report alone, `true` would be dropped as nothing
  // new.
  await vi.waitFor(() =>
    expect(updates().slice(2)).toEqual([{ audio: { volume: 0 } }, { audio: { mute: true } }]),
  );
});

// The sign is ignored when the name is looked up, and a missing offset or 0 falls back to -5. So
// -3.5 becomes the key part `3_5`, while 3 leads to a key without a text and gives empty names.
test.each([
  [undefined, 'EST', 'Eastern Standard Time'],
  [0, 'EST', 'Eastern Standard Time'],
  [-8, 'PST', 'Pacific Standard Time'],
  [-4, 'AST', 'Atlantic Standard Time'],
  [-3.5, 'NST', 'Newfoundland Standard Time'],
  [3, '', ''],
])('the time zone %s is called "%s"', (timezone, timeZoneShort, timeZoneFull) => {
  const app = startTestStore({ state: { Device: { uniqueDevices: { D: { system: { timezone } } } } } });
  const { current } = renderHook(app, () => useDeviceSystem('D'));
  expect(current).toMatchObject({ timeZoneShort, timeZoneFull });
});

test('the button for an oven’s light selects the next mode and shows the selected one', async () => {
  const { updates } = await open(oven);
  const light = page.getByRole('button', { name: /Oven Light/ });
  // Press without waiting, because the setting is sent half a second after the last press.
  const press = () => (light.element() as HTMLElement).click();
  for (const mode of ['Auto', 'Off', 'On']) {
    await expect.element(light).toHaveAccessibleName(`${mode} Oven Light`);
    press();
  }
  // The fourth press matters: three lead from Auto through Off and On back to Auto, which the oven
  // already has, so nothing would be sent. This one ends at Off, and as each press restarts the
  // delay, a single command with mode 0 goes out.
  press();
  await vi.waitFor(() => expect(updates()).toEqual([{ system: { cavity_light_mode: 0 } }]));
});

test('the settings of an oven can’t be changed during its update', async () => {
  const ota_session = { is_new: true, ota_status: OtaStatus.LOADING, started_at: Date.now() };
  const { updates } = await open({ ...oven, ota_session });
  await expect.element(page.getByText('Updating Firmware')).toBeVisible();
  await expect.element(page.getByText('Update Available')).not.toBeInTheDocument();
  for (const control of ['Brightness', 'Volume']) {
    expect(slider(control).element().getAttribute('aria-disabled')).toBe('true');
    const finger = await startMouseDrag(slider(control).element());
    await finger.moveTo(30);
    await finger.lift();
  }
  for (const name of ['Mute', 'Auto Oven Light']) {
    await expect.element(page.getByRole('button', { name })).toBeDisabled();
  }
  // No wait is needed here. A change would be shown before it is sent, so the old values also rule
  // out a command that is still delayed.
  expect([shownBy('Brightness'), shownBy('Volume'), updates()]).toEqual([80, 60, []]);
  await expect.element(page.getByRole('button', { name: /^Firmware/ })).toBeEnabled();
});

test('the app undoes a drag if the oven disconnects, and closes the drawer if the oven is removed', async () => {
  const { dispatch, drawer, updates } = await open(oven);
  const finger = await startMouseDrag(slider('Brightness').element());
  await finger.moveTo(-8);
  await finger.moveTo(-60);
  dispatch(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
  // Let the slider render as disabled before the finger lifts, so that the end of the drag meets a
  // disconnected oven.
  await expect.element(slider('Brightness')).toHaveAttribute('aria-disabled', 'true');
  await finger.lift();
  expect(shownBy('Brightness')).toBe(80);
  dispatch(deviceActionCreators.deleteDevice(deviceId));
  await drawer.promise;
  // Checked after the drawer has closed, because closing the last view sends changes at once whose
  // delay is still running.
  expect(updates()).toEqual([]);
});

test.each([
  ['Firmware', 'FirmwareUpdateFromMore', []],
  ['Probe Connectivity', 'ProbeConnectivity', ['"screen_content_id"']],
  ['Advanced Settings', 'ApplianceDetails', ['"popToTop":true', '"screen_content_id"']],
])('"%s" of a hub opens another page, and the drawer reopens after that', async (row, screen, params) => {
  const { drawer } = await open(hub);
  await expect.element(page.getByText('Brightness')).not.toBeInTheDocument();
  await page.getByRole('button', { name: new RegExp(`^${row}`) }).click();
  await drawer.promise;
  // `useReopenSettingsDrawer` reads these parameters when the main page comes into view again.
  expect(navigationRef.getRootState()?.routes[0]).toMatchObject({
    name: 'Main',
    params: { reopenSettingsDrawer: true, deviceId },
  });
  // Search the whole route: a page that can't be opened yet is a parameter of the page that is shown instead.
  const route = JSON.stringify(getCurrentRoute());
  for (const part of [screen, `"deviceId":"${deviceId}"`, ...params]) expect(route).toContain(part);
});

test('the first choice on this phone explains the ambient temperature', async () => {
  // The explanation appears only for the first choice, so forget any that an earlier run has
  // stored.
  removeStorageItem('ambientSettings.hasSeenTemperatureModal');
  const app = await renderApp({
    routes: [{ name: 'Main' }],
    state: { Device: { uniqueDevices: { D: hub } } },
  });
  // Returns the drawer itself, not its promise. An async function would wait for a returned
  // promise, and the first drawer is still to be confirmed with "Got it" at that point.
  const choose = async (name: string) => {
    const drawer = modalPortal.show('AmbientSettingsDrawer', { deviceId: 'D', sectionName: 'more' });
    await page.getByRole('radio', { name }).click();
    return drawer;
  };
  const first = await choose('Show');
  await page.getByRole('button', { name: 'Got it' }).click();
  await first.promise;
  expect(app.getState().AmbientSettings.entities.D?.ambientTemperature).toBe('Show');
  // The second choice closes the drawer without a further press, so the explanation isn't shown
  // again.
  await (await choose('Hide')).promise;
  expect(app.getState().AmbientSettings.entities.D?.ambientTemperature).toBe('Hide');
});
