/*
 * Tests the Bluetooth connection from actions to state, against a simulated hub, radio and cloud.
 * openBluetoothKitchen sets these up, with the hub already connected unless a test asks otherwise.
 * A test dispatches actions as the user would, or changes the simulated surroundings, and then
 * lets a number of seconds go by with `pass`. It checks the result in the hub's `record()` and the
 * state, and counts dispatched actions with `times` to detect needless attempts.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { SCREENS } from '@/navigation/screens';
import { bluetooth } from '@/platform/bluetooth';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btStateSelector } from '@/state/bluetooth/selectors';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { openBluetoothKitchen, PROBE } from '@/testing/bluetoothKitchen';
import { HUB } from '../../../simulator/services/appliances';

test('a hub is found, paired and set up, and its readings reach the state', async () => {
  const { getState, record, times, cloud, pass } = await openBluetoothKitchen();
  // The phone is paired with exactly one peripheral, the one stored for the hub.
  expect([...cloud.radio.bonds]).toEqual([getState().Bluetooth.uniqueDevices[HUB]?.peripheral?.id]);
  expect(times(actions.connect)).toBe(1);
  expect(record()).toMatchObject({
    registered_list: expect.arrayContaining([PROBE]),
    battery: { battery_level: 100 },
    should_bt_reconnect: true,
  });
  const probe = () => getState().Device.accessories.probes?.[PROBE];
  const before = probe()?.ambient_temp ?? 0;
  await pass(30);
  expect(probe()?.ambient_temp).toBeGreaterThan(before);
  // Shows that the reading came over the connection. One taken from an advertisement would have
  // the source 'insta_read'.
  expect(probe()?.last_update_source).toBe('bluetooth_notify');
});

test('a cook started over Bluetooth is followed, and each command has one outcome', async () => {
  const { dispatch, getState, hub, pass, times } = await openBluetoothKitchen();
  // The caller picks the request ID, so that `outcome` can find the response to this very command
  // later.
  const command = (requestId: number, name: string, value: object) =>
    dispatch(
      actions.writeCommand({
        deviceId: HUB,
        service: 'thermometer',
        command: name,
        values: [{ ...value }],
        requestId,
      }),
    );
  const outcome = (requestId: number) =>
    deviceCommandResponseSelector(getStore().getState(), { requestId, deviceId: HUB });
  command(111_111_111, 'start-session', { probe_address: PROBE, target_temp: 135, cooking_category: 2 });
  await pass(3);
  const [cook] = hub.sessions;
  const sessionId = cook?.report().session_id as string;
  expect(outcome(111_111_111)).toMatchObject({ loading: false, data: [{ session_id: sessionId }] });
  await pass(10);
  expect(Object.keys(getState().Process.uniqueProcesses)).toEqual([sessionId]);

  // Determines how the simulated hub treats the next command: it answers this one with an error,
  // and the later 'ignored' one not at all.
  hub.nextCommand = 'refused';
  command(222_222_222, 'update-session', { session_id: sessionId, target_temp: 140 });
  await pass(2);
  expect(outcome(222_222_222)).toMatchObject({ loading: false, error: { code: expect.anything() } });
  const successCount = times(actions.writeCommandRequestSuccess);
  hub.nextCommand = 'ignored';
  command(333_333_333, 'update-session', { session_id: sessionId, target_temp: 140 });
  await pass(9);
  // Sending the ignored command succeeded, so the count rises by one, yet its outcome is still
  // open after 9 seconds. Two seconds later it has failed: the time limit lies between 9 and 11
  // seconds.
  expect(times(actions.writeCommandRequestSuccess)).toBe(successCount + 1);
  expect(outcome(333_333_333)?.loading).toBe(true);
  await pass(2);
  expect(outcome(333_333_333)).toMatchObject({ error: { code: 'request-timed-out' } });
});

test('a command without a response also fails in the background, where timers don’t run', async () => {
  const { dispatch, hub, pass } = await openBluetoothKitchen();
  const own = { deviceId: HUB, requestId: 444_444_444 };
  hub.nextCommand = 'ignored';
  dispatch(actions.writeCommand({ ...own, service: 'thermometer', command: 'get-probe-attributes' }));
  await pass(1);
  // Moves the clock without running the timers that are due, as when the phone suspends the app.
  // The command is now about 16 seconds old, well past its time limit.
  vi.setSystemTime(Date.now() + 15_000);
  // The hub's next report wakes the app.
  dispatch(deviceActionCreators.updateDevice({ deviceId: HUB, device: {} }));
  // No time passes after the dispatch above, so the action itself has to trigger the check for
  // overdue commands.
  expect(deviceCommandResponseSelector(getStore().getState(), own)?.error?.code).toBe('request-timed-out');
});

test('a cook that is started and ended elsewhere appears and disappears', async () => {
  const { getState, hub, pass } = await openBluetoothKitchen();
  // Gives the command directly to the hub, past the app, as if it came from another phone. The app
  // can learn of it only through the hub's reports.
  const order = (command: string, data: object) => hub.take(command, { ...data }, () => {});
  const cooks = () => Object.keys(getState().Process.uniqueProcesses).length;
  order('start-session', { probe_address: PROBE, target_temp: 135 });
  await pass(10);
  expect(cooks()).toBe(1);
  order('cancel-session', { session_id: hub.sessions[0]?.id });
  await pass(5);
  expect(cooks()).toBe(0);
});

test('a cook gets all of its alert rules even if the connection drops while they are being sent', async () => {
  const { dispatch, cloud, hub, pass } = await openBluetoothKitchen();
  const ids = ['flip', 'remove', 'rest', 'close'];
  const cooking_state_notifications = ids.map((notification_id) => ({ notification_id, timer: 600 }));
  const values = [{ probe_address: PROBE, target_temp: 135, cooking_state_notifications }];
  dispatch(actions.writeCommand({ deviceId: HUB, service: 'thermometer', command: 'start-session', values }));
  await pass(0.5);
  const rules = () => hub.sessions[0]?.rules.rules.map(({ notification_id }) => notification_id);
  // Makes sure that the connection drops in the middle: the cook exists, but some of its rules
  // haven't arrived. Without a cook the length would be undefined, and this check would fail too.
  expect(rules()?.length).toBeLessThan(4);
  cloud.radio.drop(HUB, 8);
  await pass(30);
  // Compares the whole list, so a rule that was sent twice or in the wrong order would be noticed
  // as well.
  expect(rules()).toEqual(ids);
});

test('a hub that the app no longer tried to reconnect is reconnected again after the user has connected it', async () => {
  const { dispatch, record, hub, pass } = await openBluetoothKitchen();
  hub.setConnectivity({ isInRange: false });
  // Long enough for the app to give up. The 70 seconds in range that follow prove it, as the hub
  // remains disconnected.
  await pass(1400);
  hub.setConnectivity({ isInRange: true });
  await pass(70);
  expect(record()?.is_bt_connected).toBe(0);
  dispatch(actions.scanForDeviceAndConnect({ deviceId: HUB }));
  await pass(10);
  expect(record()?.is_bt_connected).toBe(1);
  // A second, short loss of connection. The hub now returns without the user's help, so connecting
  // by hand has also turned automatic reconnecting on again.
  hub.setConnectivity({ isInRange: false });
  await pass(8);
  hub.setConnectivity({ isInRange: true });
  await pass(40);
  expect(record()?.is_bt_connected).toBe(1);
});

test('the app never stops trying to reconnect a hub with a cook', async () => {
  const { record, hub, pass } = await openBluetoothKitchen();
  hub.take('start-session', { probe_address: PROBE, target_temp: 135 }, () => {});
  await pass(10);
  hub.setConnectivity({ isInRange: false });
  // Longer than the 1400 seconds after which the app has given up a hub without a cook in the test
  // above.
  await pass(1800);
  hub.setConnectivity({ isInRange: true });
  // Leaves more time than the other tests, as the next attempt may be some minutes away after such
  // a long absence.
  await pass(310);
  expect(record()?.is_bt_connected).toBe(1);
});

test('a hub that was out of reach reconnects by itself, every time', async () => {
  const { record, hub, pass, getState } = await openBluetoothKitchen();
  // The second, longer absence checks that the first reconnection left nothing behind that
  // prevents another one.
  for (const outOfRangeSec of [8, 40]) {
    hub.setConnectivity({ isInRange: false });
    await pass(outOfRangeSec);
    expect(record()).toMatchObject({ is_bt_connected: 0, should_bt_reconnect: true });
    hub.setConnectivity({ isInRange: true });
    // Reconnecting takes no longer than the current pause between two attempts.
    await pass(outOfRangeSec + 35);
    expect(record()?.is_bt_connected).toBe(1);
    // A hub that remained in this list would still count as waiting for a connection.
    expect(getState().Bluetooth.reconnectDeviceIds).toEqual([]);
  }
});

test('switching Bluetooth off disconnects the hub, switching it on reconnects it', async () => {
  const { record, cloud, pass, times } = await openBluetoothKitchen();
  cloud.radio.change({ adapter: 'off' });
  await pass(1);
  expect(record()?.is_bt_connected).toBe(0);
  // Counted after the disconnection, so that any attempt made while Bluetooth is off shows up as a
  // difference.
  const attempts = times(actions.connect);
  await pass(60);
  expect(times(actions.connect)).toBe(attempts);
  cloud.radio.change({ adapter: 'on' });
  await pass(10);
  expect(record()?.is_bt_connected).toBe(1);
});

test('a screen that shows probes scans for them once Bluetooth is on, even if no hub has to be reconnected', async () => {
  const { dispatch, getState, cloud, pass } = await openBluetoothKitchen();
  cloud.radio.change({ adapter: 'off' });
  // Excludes the hub from reconnecting. Otherwise its reconnection might be what starts the scan,
  // and the test would prove nothing about the screen.
  dispatch(actions.disconnectAndTurnOffReconnect({ deviceId: HUB }));
  dispatch(screenActionCreators.setScreenLocation(SCREENS.COOK_CONTROL_MAIN));
  dispatch(actions.scanProbes());
  await pass(10);
  // The scan was requested while Bluetooth was off, so it can't have started. The request must not
  // be lost, however: the same scan has to run after switching on.
  expect(getState().Bluetooth.isScanProbe).toBe(false);
  cloud.radio.change({ adapter: 'on' });
  await pass(3);
  expect(getState().Bluetooth.isScanProbe).toBe(true);
});

test.each([
  ['reconnects after Bluetooth was off for a moment', true],
  ['stays disconnected if the user disconnected it', false],
])('a hub that is still being set up %s', async (_, isReconnected) => {
  const { dispatch, record, cloud, pass, times } = await openBluetoothKitchen({ isConnected: false });
  dispatch(actions.scanForDeviceAndConnect({ deviceId: HUB }));
  // Goes on in small steps until the app reads from the hub for the first time, which places the
  // interruption in the middle of the setup.
  while (times(actions.read) === 0) await pass(0.5);
  await pass(0.5);
  if (isReconnected) {
    // Both changes happen without any time in between, so the app has to cope with the two events
    // in direct succession.
    cloud.radio.change({ adapter: 'off' });
    cloud.radio.change({ adapter: 'on' });
  } else dispatch(actions.disconnect({ deviceId: HUB, shouldBtReconnectFromDisconnect: false }));
  await pass(15);
  expect(record()?.is_bt_connected).toBe(Number(isReconnected));
  // Requests that were still open when the first connection ended aren't repeated.
  const requestCount = times(actions.request);
  await pass(120);
  // Two minutes later neither the connection nor the number of requests has changed. A leftover of
  // the interrupted setup would show up here as an additional request.
  expect([record()?.is_bt_connected, times(actions.request)]).toEqual([Number(isReconnected), requestCount]);
});

test('a user who refuses to pair gets instructions, and isn’t asked again', async () => {
  const { dispatch, getState, cloud, record, pass, times } = await openBluetoothKitchen({
    isConnected: false,
  });
  cloud.radio.change({ pairing: 'refused' });
  dispatch(actions.scanForDeviceAndConnect({ deviceId: HUB }));
  await pass(10);
  expect(getState().Bluetooth.scanForDeviceAndConnectState?.error).toMatchObject({
    code: 'unauthenticated',
    translationKey: 'errors:bluetooth.pairingRefused',
  });
  // Without should_bt_reconnect the app makes no further attempts, which the next 60 seconds
  // confirm. Another attempt would ask the user to pair again.
  expect(record()).toMatchObject({ should_bt_reconnect: false, is_bt_connected: 0 });
  const attempts = times(actions.connect);
  await pass(60);
  expect(times(actions.connect)).toBe(attempts);
});

test('a phone restored from another phone’s backup finds the hub again', async () => {
  const { dispatch, getState, record, pass } = await openBluetoothKitchen({ isConnected: false });
  // iOS identifies a peripheral by a UUID that differs from phone to phone, whereas the hub is
  // found here under an address. The stored ID therefore leads nowhere.
  const device = { peripheral: { id: '6A1F0C52-0000-4000-8000-0123456789AB' } };
  dispatch(actions.updateDevice({ deviceId: HUB, device, force: true }));
  dispatch(deviceActionCreators.updateDevice({ deviceId: HUB, device: { should_bt_reconnect: true } }));
  dispatch(actions.reconnectBtForAll());
  await pass(60);
  expect(record()?.is_bt_connected).toBe(1);
  // The app has replaced the useless ID with the one under which it found the hub, so later
  // connections can use it directly.
  expect(getState().Bluetooth.uniqueDevices[HUB]?.peripheral?.id).toBe('2D:8C:4E:61:F0:02');
});

test('registering a probe doesn’t connect a hub that the phone hasn’t found yet', async () => {
  const { dispatch, times, pass } = await openBluetoothKitchen({ isConnected: false });
  // Removes the peripheral's ID, without which there is nothing to connect to.
  dispatch(actions.updateDevice({ deviceId: HUB, device: { peripheral: {} }, force: true }));
  dispatch(deviceActionCreators.registerProbe({ deviceId: HUB, address: 'C0:FF:EE:00:00:09' }));
  await pass(5);
  expect(times(actions.connect)).toBe(0);
});

test('scans find probes and appliances without exceeding Android’s limit for starting scans', async () => {
  const { dispatch, cloud, pass } = await openBluetoothKitchen({ isConnected: false });
  const onDiscover = vi.fn();
  onTestFinished(bluetooth.onDiscover(onDiscover));
  // The spy still calls the real method, so it counts the starts without preventing the scans.
  const begin = vi.spyOn(bluetooth, 'scan');
  dispatch(actions.scan({ scanEvery: 50, scanProbe: true }));
  const discoveryTimes: number[] = [];
  for (let seconds = 5; seconds <= 65; seconds += 5) {
    onDiscover.mockClear();
    await pass(5);
    if (onDiscover.mock.calls.length > 0) discoveryTimes.push(seconds);
  }
  // The loop checks 13 periods of 5 seconds, and something has to be found in each. Starting a new
  // scan for every period would break Android's limit of five starts within 30 seconds.
  expect(discoveryTimes).toHaveLength(13);
  expect(begin.mock.calls.length).toBeLessThan(5);

  const isFound = () =>
    Object.values(btStateSelector(getStore().getState()).peripherals).some(
      ({ advertisingData }) => advertisingData?.device_id === HUB,
    );
  begin.mockClear();
  // Seven changes in 14 seconds would mean seven starts if each were carried out at once. Fewer
  // than five may reach the phone.
  for (let count = 0; count < 7; count += 1) {
    dispatch(actions.stopScan());
    await pass(1);
    dispatch(actions.scan({ scanDevice: true }));
    await pass(1);
  }
  expect(begin.mock.calls.length).toBeLessThan(5);
  // Gives a start that was held back because of the limit time to take place, so the last request
  // still finds the hub.
  await pass(30);
  expect(isFound()).toBe(true);
  // Switching Bluetooth off ends the scan, but the phone doesn't report that. The app must start the scan again
  // nevertheless.
  for (const seconds of [1, 70]) {
    cloud.radio.change({ adapter: 'off' });
    await pass(seconds);
    // Cleared just before Bluetooth is switched on, so that discoveries from before don't count.
    onDiscover.mockClear();
    cloud.radio.change({ adapter: 'on' });
    await pass(10);
    expect(onDiscover).toHaveBeenCalled();
  }
  expect(isFound()).toBe(true);
});
