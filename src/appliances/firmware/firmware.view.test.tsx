/*
 * Tests the firmware page inside the rendered app. A test opens the page with `openFirmware`, or
 * with `openOffer` if it needs an available version, and then plays the devices service by
 * dispatching results and changes of the appliance's record. It checks the visible texts, the
 * buttons and the recorded actions. Time is faked, and a check stays visible for at least 2 s, so
 * a test has to answer the check and also let 2 s pass before it can expect a result.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { Errors } from '@/base/errors';
import { withMeta } from '@/state/access/outcome';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { ClientStatus } from '@/state/wifi/types';
import { advanceTimersUntil, nextFrame } from '@/testing/waitUntil';
import { applianceRecords, button, firmwareOffer, isShown, openFirmware } from './testing';

/**
 * The requests of a newly opened page, in this order. They are compared with `toEqual`, so an
 * additional or repeated request fails a test too.
 */
const LOOKED_UP = ['DEVICE_OTA_RESET', 'DEVICE_GET_OTA_STATUS', 'DEVICE_CHECK_FOR_UPDATE'];
/**
 * Later rounds don't repeat the reset, which leaves the status request and the check.
 */
const LOOKED_UP_AGAIN = LOOKED_UP.slice(1);
const UP_TO_DATE = 'Firmware is up to date';
/**
 * The offer's version is "v1.3.0"; the page capitalizes it for display.
 */
const AVAILABLE = 'Update Available - V1.3.0';
const UPDATE = 'Update Appliance Firmware';
const error = Errors.RequestTimedOut().promiseError;
/**
 * Lies before the page opens, so a session with this start can't be an update that was started
 * from the page.
 */
const YESTERDAY = '2020-01-01T10:00:00.000Z';

test.each(['cooker', 'hub', 'oven'] as const)(
  "the search for a %s's new firmware is shown for at least 2 s",
  async (kind) => {
    const app = await openFirmware({ record: applianceRecords[kind] });
    await advanceTimersUntil(() => app.getRequestTypes().length);
    expect(app.getRequestTypes()).toEqual(LOOKED_UP);
    await app.answer();
    // `answer` has already let 20 ms pass, so this is 1820 ms after the result arrived. The next
    // step makes it 2020 ms, just past the minimum.
    await app.pass(1800);
    expect(isShown('Checking for update...')).toBe(true);
    await app.pass(200);
    await advanceTimersUntil(() => isShown(UP_TO_DATE));
    // Names of buttons match by part and regardless of case, so "Update" would also find "Update
    // Appliance Firmware".
    expect(button('Update').query()).toBeNull();
  },
);

test('no result is shown while an earlier check for updates is still running', async () => {
  // The state of a check for the same appliance that hasn't ended when the page opens.
  const checkForUpdateState = { loading: true, data: null, error: null, deviceId: 'D' };
  // A `Device` slice given here replaces the default one as a whole, so the record has to be
  // repeated in it.
  const app = await openFirmware({
    record: applianceRecords.cooker,
    state: { Device: { uniqueDevices: { D: applianceRecords.cooker }, checkForUpdateState } },
  });
  // Far more than the 2 s minimum, which shows that the page waits for the result and not just for
  // the time.
  await app.pass(10_000);
  expect(isShown('Checking for update...')).toBe(true);
  await app.answer();
  await advanceTimersUntil(() => isShown(UP_TO_DATE));
});

test("a failed check for updates is reported, and the firmware isn't called up to date", async () => {
  const app = await openFirmware({ record: applianceRecords.cooker });
  // The meta says which appliance the failure belongs to.
  app.dispatch(withMeta(actions.checkForUpdateFailed(error), { deviceId: 'D' }));
  await app.pass(2000);
  await advanceTimersUntil(() => isShown("Couldn't check for updates") && isShown('Request timed out'));
  expect(isShown(UP_TO_DATE)).toBe(false);

  // A failed check is repeated automatically, and also when the user presses the button.
  const countChecks = () => app.actions.filter(actions.checkForUpdate.match).length;
  // The count of 2 includes the check from the opening of the page; the second one comes without
  // any press.
  await app.pass(5000);
  await advanceTimersUntil(() => countChecks() === 2);
  app.dispatch(withMeta(actions.checkForUpdateFailed(error), { deviceId: 'D' }));
  await app.pass(2000);
  // The second failure brings the button back into use, and pressing it sends the third check at
  // once.
  await button('Try Again').click();
  expect(countChecks()).toBe(3);
  await app.answer();
  await app.pass(2000);
  await advanceTimersUntil(() => isShown(UP_TO_DATE));
  expect(button('Try Again').query()).toBeNull();
});

test('a new version is shown, even after an earlier update or if the check of another appliance has failed', async () => {
  // A finished update that started long ago. The page must not take it for the success of an
  // update of its own, because it would then hide the new version.
  const ota_session = { ota_status: 0, is_new: true, started_at: YESTERDAY };
  const app = await openFirmware({ record: { ...applianceRecords.cooker, ota_session } });
  // Simulate the devices service's report about the last update.
  await app.change({ ota_session });
  await app.answer(firmwareOffer);
  await app.pass(2000);
  // The check of the other appliance starts and fails after the result for "D" is known. Its error
  // must not appear on this page, nor replace the offer.
  app.dispatch(actions.checkForUpdate({ deviceId: 'other' }));
  await nextFrame();
  app.dispatch(withMeta(actions.checkForUpdateFailed(error), { deviceId: 'other' }));
  await advanceTimersUntil(() => isShown(AVAILABLE));
  expect(isShown(firmwareOffer.description)).toBe(true);
  expect(isShown('Request timed out')).toBe(false);
  await expect.element(button(UPDATE)).toBeEnabled();
});

/**
 * Opens the page and brings it to the point where a new version is on offer. The 2 s have to pass
 * after the answer, since the page shows the running check until then.
 */
async function openOffer(start: Parameters<typeof openFirmware>[0]) {
  const app = await openFirmware(start);
  await app.answer(firmwareOffer);
  await app.pass(2000);
  await advanceTimersUntil(() => isShown(AVAILABLE));
  return app;
}

test('an update can be repeated after a failure, and a later success replaces the error', async () => {
  const app = await openOffer({ record: applianceRecords.hub });
  await button(UPDATE).click();
  await advanceTimersUntil(() => isShown('Updating to V1.3.0'));
  // The payload names just the appliance, not a version.
  expect(app.actions.find(actions.ota.match)?.payload).toEqual({ deviceId: 'D' });
  await expect.element(button('Updating')).toBeDisabled();
  expect(isShown('Please do not turn off your Torvel Quill while firmware is updating.')).toBe(true);
  // Simulate the restart of the appliance during the update. The page must not offer to connect it.
  await app.change({ is_wifi_connected: 0 });
  // Being unreachable doesn't count as offline once an update has started, so the button stays the
  // same and disabled.
  await expect.element(button('Updating')).toBeDisabled();

  app.dispatch(actions.otaFailed({ deviceId: 'D', error }));
  // After a failure the error and the offer are shown together, which is what makes another
  // attempt possible.
  await advanceTimersUntil(() => isShown('Request timed out') && isShown(AVAILABLE));
  await button(UPDATE).click();
  await advanceTimersUntil(() => isShown('Updating to V1.3.0'));
  // The new attempt clears the error of the previous one.
  expect(isShown('Request timed out')).toBe(false);

  app.dispatch(actions.otaFailed({ deviceId: 'D', error }));
  await advanceTimersUntil(() => isShown('Request timed out'));
  // The start is taken from the fake clock now, after the button was pressed, unlike the old
  // session in the test above. The page therefore accepts it as the success of its update,
  // although a failure was reported before.
  await app.change({ ota_session: { ota_status: 0, started_at: new Date().toISOString() } });
  await advanceTimersUntil(() => isShown(UP_TO_DATE));
  expect(isShown('Request timed out')).toBe(false);
  expect(button('Update').query()).toBeNull();
});

test("if another phone updates an oven, the page doesn't send requests until that has ended, and then checks for new firmware", async () => {
  // The oven is already installing when the page opens, and its record holds the offer, so the
  // version can be named without a check.
  const app = await openFirmware({
    record: {
      ...applianceRecords.oven,
      device_state: 'DEV_STATE_OTA_IN_PROGRESS',
      ota_session: { progress_percent: 42 },
      manifest: firmwareOffer,
      system: { has_new_update: true },
    },
  });
  await advanceTimersUntil(() => isShown('Updating to V1.3.0') && isShown('42 %'));
  // An announced restart counts as full progress, so the display goes from 42 to 100 %.
  await app.change({ is_wifi_connected: 0, is_rebooting: true });
  await advanceTimersUntil(() => isShown('Rebooting...') && isShown('100 %'));
  expect(button('Connect').query()).toBeNull();
  // Not even the reset and the first check are sent while the oven is installing.
  expect(app.getRequestTypes()).toEqual([]);

  // Leaving the installing state triggers the postponed lookup, without a reset.
  await app.change({ is_wifi_connected: 1, is_rebooting: false, device_state: 'DEV_STATE_STANDBY' });
  await advanceTimersUntil(() => isShown('Checking for update...'));
  expect(app.getRequestTypes()).toEqual(LOOKED_UP_AGAIN);
  // Simulate that the update on the other phone has failed: the service offers the new version again.
  await app.answer(firmwareOffer);
  await app.pass(2000);
  await advanceTimersUntil(() => isShown(AVAILABLE));

  // A changed installed version triggers another lookup, because the earlier result was for the
  // old firmware.
  await app.change({ device: { manifest_version: 'v1.3.0' } });
  expect(app.getRequestTypes()).toEqual([...LOOKED_UP_AGAIN, ...LOOKED_UP_AGAIN]);
});

test('an oven that loses power during its update is shown as unreachable, not as timed out', async () => {
  const UNREACHABLE = "Your Torvel MiniOven can't be reached. Make sure that it's plugged in.";
  const app = await openOffer({ record: applianceRecords.oven });
  await button(UPDATE).click();
  // From here the oven reports the update itself. The page then stops showing errors of the
  // request, since the app may give up waiting while the oven carries on.
  await app.change({ device_state: 'DEV_STATE_OTA_IN_PROGRESS', ota_session: { progress_percent: 7 } });
  // A lost connection without `is_rebooting` is what tells a power cut from the restart at the end
  // of an update.
  await app.change({ is_wifi_connected: 0 });
  await advanceTimersUntil(() => isShown(UNREACHABLE));
  app.dispatch(actions.otaFailed({ deviceId: 'D', error }));
  // Gives the page time to render the failure; otherwise the absence of its text would prove
  // nothing.
  await app.pass(20);
  expect([isShown(UNREACHABLE), isShown('Request timed out')]).toEqual([true, false]);
  // The oven is back and still installing, so the earlier timeout stays hidden as well.
  await app.change({ is_wifi_connected: 1, ota_session: { progress_percent: 8 } });
  await advanceTimersUntil(() => !isShown(UNREACHABLE));
  expect(isShown('Request timed out')).toBe(false);
  // Simulate the restart of the oven with the new firmware.
  await app.change({ is_wifi_connected: 0, is_rebooting: true });
  expect(isShown(UNREACHABLE)).toBe(false);
});

test('the page of a hub with outdated probes says that they must be docked', async () => {
  // The address is the one in the hub's `registered_list`, which makes the probe count as one of
  // its own.
  const probes = { aa: { address: 'aa', is_incompatible: 1 } };
  const state = { Device: { uniqueDevices: { D: applianceRecords.hub }, accessories: { probes } } };
  const app = await openFirmware({ record: applianceRecords.hub, state });
  // Without a new version for the hub, because the advice is given only if the hub itself is up to
  // date.
  await app.answer();
  await app.pass(2000);
  await advanceTimersUntil(() => isShown(UP_TO_DATE));
  // A pattern, as `isShown` compares the whole text.
  const advice = /Dock the probe to your powered-on hub/;
  expect(page.getByText(advice).query()).not.toBeNull();
  // A docked probe no longer needs the advice, because the hub updates it itself.
  await app.change({ docked_list: ['aa'] });
  await advanceTimersUntil(() => !page.getByText(advice).query());
});

test('if another phone updates a cooker, this one checks for new firmware after a failure or a restart', async () => {
  const app = await openFirmware({ record: applianceRecords.cooker });
  await app.answer(firmwareOffer);
  // Spread again at the end of the test, so that the finished session has the same start as the
  // running one.
  const running = { ota_status: 1, is_new: true, started_at: new Date().toISOString() };
  await app.change({ ota_session: running });
  await app.pass(2000);
  await advanceTimersUntil(() => isShown('Updating to V1.3.0'));
  // The update of the other phone adds no requests while it runs.
  expect(app.getRequestTypes()).toEqual(LOOKED_UP);
  await app.change({ is_wifi_connected: 0 });
  // The appliance may drop its connection during the update without the page offering to connect
  // it.
  expect(button('Connect').query()).toBeNull();
  await app.change({ is_wifi_connected: 1 });

  // The update ends without a new version being installed, which starts the second round of
  // requests.
  await app.change({ ota_status: 768 });
  expect(app.getRequestTypes()).toEqual([...LOOKED_UP, ...LOOKED_UP_AGAIN]);
  // The installed version changes, which starts a third round: 3 + 2 + 2 = 7 requests in all.
  await app.change({ ota_status: null, device: { manifest_version: '1.3.0' } });
  expect(app.getRequestTypes()).toEqual([...LOOKED_UP, ...LOOKED_UP_AGAIN, ...LOOKED_UP_AGAIN]);
  await app.answer();
  await app.change({ ota_session: { ...running, ota_status: 0 } });
  await app.answer();
  await app.pass(2000);
  await advanceTimersUntil(() => isShown(UP_TO_DATE));
});

/**
 * A running cook that belongs to "D" and uses probe "aa". The cases for the hub and the oven need
 * it, whereas a cooker's own `state` says that it is cooking.
 */
const cook = { sessionId: 'S', deviceId: 'D', probe_address: 'aa' };
test.each<[string, DeviceRecord, object]>([
  ['a cooker that is cooking', { ...applianceRecords.cooker, state: { operating_state: 3 } }, {}],
  ['a cooker in a guided cook', { ...applianceRecords.cooker, state: { gc_link: 1 } }, {}],
  ['a hub whose probe is in use', applianceRecords.hub, { S: cook }],
  ['an oven that is cooking', applianceRecords.oven, { S: cook }],
])("the firmware can't be updated: %s", async (_, record, uniqueProcesses) => {
  // Only the `Process` slice is replaced, so the record still reaches the page through the default
  // `Device` slice.
  await openOffer({ record, state: { Process: { uniqueProcesses } } });
  // The offer stays visible, but its button is disabled and the message gives the reason.
  await expect.element(button(UPDATE)).toBeDisabled();
  expect(isShown('Firmware cannot be updated while a cook is in progress.')).toBe(true);
});

test.each([
  [
    'an appliance that isn’t on the Wi-Fi',
    { is_wifi_connected: 0, is_bt_connected: 1 },
    ClientStatus.CONNECTED,
  ],
  ['a phone that isn’t connected to the cloud', {}, ClientStatus.DISCONNECTED],
])('with %s, the page only offers to connect', async (_, change, clientStatus) => {
  // The status still announces the new version, so `openOffer` works as usual; reachability
  // changes only the button.
  const app = await openOffer({ record: { ...applianceRecords.hub, ...change }, clientStatus });
  expect(button(UPDATE).query()).toBeNull();
  await button('Connect to Wi-Fi to update').click();
  // The category is the `category_id` of the hub's record.
  expect(app.actions.find(actions.connect.match)?.payload).toEqual({ deviceId: 'D', deviceCategory: '3' });
});

test("while an update is running, the app returns to the first page, but after a failure it stays on the update's page", async () => {
  const app = await openOffer({ record: applianceRecords.cooker, params: { popToTop: true } });
  await button(UPDATE).click();
  // Fails within the second that the page waits before it closes, which must cancel the return.
  app.dispatch(actions.otaFailed({ deviceId: 'D', error }));
  await advanceTimersUntil(() => isShown('Request timed out'));
  // Three times the delay for closing, so a timer that was left running would have fired.
  await app.pass(3000);
  expect(app.getScreen()).toBe('FirmwareUpdateFromMore');

  await button(UPDATE).click();
  await advanceTimersUntil(() => isShown('Updating to V1.3.0'));
  // The page stays for 1 s after the start, so that the user sees the update running.
  expect(app.getScreen()).toBe('FirmwareUpdateFromMore');
  await app.pass(1000);
  await advanceTimersUntil(() => app.getScreen() === 'Main');
});

test('updating an oven also loads the presets for its new firmware, but may require an update of the app first', async () => {
  // Applies to the oven's model and demands app version 9.0.0, while the state below says 1.0.0.
  const entry = { name: 'x', model_number: 'TV11', min_app_version: '9.0.0', min_fw_version: '2.0.0' };
  const app = await openOffer({
    record: applianceRecords.oven,
    state: { App: { deviceInfo: { APP_VERSION: '1.0.0' } } },
  });
  app.dispatch(actions.retrieveFeatureCompatibilitiesSuccess([entry]));
  await nextFrame();
  await button(UPDATE).click();
  await advanceTimersUntil(() => button('Update App').query());
  // The press ends at the request to update the app: neither the update nor the loading of presets
  // has begun.
  expect(app.actions.some(actions.ota.match)).toBe(false);
  await button('Update App').click();

  // An empty list lifts the demand, so the same button now starts the update.
  app.dispatch(actions.retrieveFeatureCompatibilitiesSuccess([]));
  await nextFrame();
  await button(UPDATE).click();
  await advanceTimersUntil(() => app.actions.some(actions.ota.match));
  // The presets are requested for the version on offer, spelled as in the manifest, and not for
  // the installed 1.2.0.
  expect(app.actions.find(({ type }) => type === 'GET_CALCULATOR_DATA')).toMatchObject({
    payload: { firmwareVersion: 'v1.3.0', byPath: true },
  });
});
