/*
 * Checks reads and writes from the dispatched action to the stored values, with the real Bluetooth
 * sagas running on a test store. Only the platform's Bluetooth calls are replaced, so the
 * conversion of values and the repetition of failed writes take part. Time is faked, and each test
 * advances it to let the sagas finish before it looks at the records or the outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bluetooth } from '@/platform/bluetooth';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { startTestStore } from '@/testing/testStore';
import { bluetoothRootSaga } from './bluetoothRootSaga';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

function openApp() {
  const device = { category_id: '3', device: { model_number: 'TV12-1-HUB' } };
  vi.spyOn(bluetooth, 'retrieveServices').mockResolvedValue(['180A']);
  const write = vi.spyOn(bluetooth, 'write').mockResolvedValue();
  // These two bytes are decoded to the volume 60 that the first test expects.
  const read = vi.spyOn(bluetooth, 'read').mockResolvedValue([60, 0]);
  const app = startTestStore({
    families: [bluetoothRootSaga],
    state: {
      Device: { uniqueDevices: { a: device } },
      Bluetooth: { uniqueDevices: { a: { ...device, peripheral: { id: 'A' } } } },
    },
  });
  app.dispatch(actions.startWatchBleRequests());
  // The outcome is looked up by request and appliance, so tests must send their actions with
  // `requestId: 7`.
  const outcome = () => deviceCommandResponseSelector(getStore().getState(), { requestId: 7, deviceId: 'a' });
  // The app's record comes first, then the Bluetooth record. Both belong to the same appliance
  // `a`.
  const records = () => [app.getState().Device.uniqueDevices.a, app.getState().Bluetooth.uniqueDevices.a];
  return { ...app, write, read, outcome, records };
}

test('a value that was read is stored in the Bluetooth record and the app’s record, except with `skipUpdate`', async () => {
  const { dispatch, outcome, records } = openApp();
  const readVolume = async (skipUpdate: boolean) => {
    dispatch(actions.read({ deviceId: 'a', updates: ['volume'], requestId: 7, skipUpdate }));
    await vi.advanceTimersByTimeAsync(1000);
    return records().map((record) => record?.audio?.volume);
  };
  expect(await readVolume(true)).toEqual([undefined, undefined]);
  // The caller still gets the value that was read, although neither record has changed.
  expect(outcome()).toMatchObject({ data: [{ status: 'fulfilled', update: 'volume', value: 60 }] });
  expect(await readVolume(false)).toEqual([60, 60]);
});

test('a written name is stored at once, a command isn’t', async () => {
  const { dispatch, write, records } = openApp();
  const network = { connect: { ssid: 'Kitchen', pwd: 'dinnertime' } };
  const updates = ['device_name', 'set_wifi_network'];
  dispatch(actions.write({ deviceId: 'a', updates, values: ['Grill', network], requestId: 7 }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(records().map((record) => record?.device?.device_name)).toEqual(['Grill', 'Grill']);
  expect(records()[0]).not.toHaveProperty('set_wifi_network');
  // The network is the second update, so its bytes are those of the last call. Turning each byte
  // into a character restores the text, because the JSON has only ASCII characters.
  expect(String.fromCharCode(...(write.mock.lastCall?.[1] ?? []))).toBe(JSON.stringify(network));
});

test('the error of a failed write contains the value, but no password', async () => {
  const { dispatch, write, outcome, actions: seen } = openApp();
  write.mockRejectedValue('Error writing');
  const values = [{ connect: { ssid: 'Kitchen', pwd: 'dinnertime' } }, 60];
  dispatch(actions.write({ deviceId: 'a', updates: ['set_wifi_network', 'volume'], values, requestId: 7 }));
  await vi.advanceTimersByTimeAsync(10_000);
  // Two updates lead to six calls, so failed writes are repeated before the outcome is an error.
  // The 10 seconds above leave time for that.
  expect(write).toHaveBeenCalledTimes(6);
  expect(outcome()?.error).toMatchObject({
    code: 'request-failed',
    translationKey: 'errors:bluetooth.failedToProcessWriteRequest',
    analyticsFailureMessage:
      'Failed to write request: Error writing update:set_wifi_network, Error writing update:volume value:60',
  });
  // The action dispatched above necessarily contains the password. The check therefore leaves out
  // the actions that carry the values to be written, and covers all others, including those with
  // the error.
  const otherActions = seen.filter(({ type }) => !['BLUETOOTH_WRITE', 'BLUETOOTH_REQUEST'].includes(type));
  expect(JSON.stringify(otherActions)).not.toContain('dinnertime');
});
