/*
 * Runs the real bluetoothRootSaga against a phone whose Bluetooth calls are replaced by spies, to
 * check when a connection succeeds, is retried or is given up. A test changes a spy, dispatches
 * connect, moves the fake clock on, and then reads the outcomes and often the appliance's record.
 * The clock is moved with the async timer function, which also lets pending promises settle
 * between timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { bluetooth } from '@/platform/bluetooth';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { startTestStore } from '@/testing/testStore';
import { bluetoothRootSaga } from './bluetoothRootSaga';

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

const advertisingData = {
  device_id: 'a',
  category_id: '3',
  device_type: 'TV12-1-HUB',
  model_number: 'TV12-1-HUB',
};
/**
 * A is the ID that the phone's Bluetooth calls use; a is the key of the appliance's record in the
 * store.
 */
const peripheral = { id: 'A', name: 'Quill', advertisingData };

/** Opens the app on a phone whose Bluetooth calls succeed unless the test changes them. */
function openApp({ btState = 'on' } = {}) {
  const phone = {
    isConnected: vi.spyOn(bluetooth, 'isConnected').mockResolvedValue(false),
    getBondedIds: vi.spyOn(bluetooth, 'getBondedIds').mockResolvedValue(['A']),
    createBond: vi.spyOn(bluetooth, 'createBond').mockResolvedValue(),
    connect: vi.spyOn(bluetooth, 'connect').mockResolvedValue(),
    disconnect: vi.spyOn(bluetooth, 'disconnect').mockResolvedValue(),
    requestMTU: vi.spyOn(bluetooth, 'requestMTU').mockResolvedValue(512),
    retrieveServices: vi.spyOn(bluetooth, 'retrieveServices').mockResolvedValue(['180A']),
    read: vi.spyOn(bluetooth, 'read').mockResolvedValue([1, 0, 0, 0]),
    write: vi.spyOn(bluetooth, 'write').mockResolvedValue(),
    startNotification: vi.spyOn(bluetooth, 'startNotification').mockResolvedValue(),
  };
  // Spying again on a method that is already a spy returns the same spy, so without this, calls
  // from an earlier test could be counted.
  for (const spy of Object.values(phone)) spy.mockClear();
  const app = startTestStore({
    families: [bluetoothRootSaga],
    state: {
      Bluetooth: { btState },
      Device: {
        deviceCategories: CATEGORIES as never,
        uniqueDevices: { a: { device_id: 'a', should_bt_reconnect: true, device: {} } },
      },
    },
  });
  app.dispatch(actions.startWatchBleRequests());
  // Lists the connection results in order: connected for a success, the error code for a failure.
  // Other actions give an empty array, which flatMap drops.
  const outcomes = () =>
    app.actions.flatMap((action) => {
      if (actions.connectSuccess.match(action)) return 'connected';
      return actions.connectFailed.match(action) ? [action.payload.code] : [];
    });
  const record = () => app.getState().Device.uniqueDevices.a;
  return { ...app, phone, outcomes, record };
}

test('without Bluetooth the app doesn’t try to connect', async () => {
  const { dispatch, phone, outcomes } = openApp({ btState: 'off' });
  dispatch(actions.connect({ peripheral }));
  await vi.advanceTimersByTimeAsync(5000);
  expect(outcomes()).toEqual(['permissions/bluetooth-required']);
  expect(phone.isConnected).not.toHaveBeenCalled();
});

test('two requests for the same appliance lead to one connection', async () => {
  const { dispatch, phone, outcomes } = openApp();
  dispatch(actions.connect({ peripheral }));
  // Arrives while the first request is still in progress, because the clock hasn't moved in
  // between.
  dispatch(actions.connect({ peripheral, isReconnect: true }));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(outcomes()).toEqual(['connected']);
  expect(phone.connect).toHaveBeenCalledTimes(1);
  expect(phone.createBond).not.toHaveBeenCalled();
});

test('a request to connect an appliance that is connected, but still being set up, succeeds at once', async () => {
  const { dispatch, outcomes, getState } = openApp();
  dispatch(actions.connect({ peripheral }));
  // waitFor checks again in small steps of the fake clock, so the test goes on soon after
  // connectSuccess, while the set-up is still running.
  await vi.waitFor(() => expect(outcomes()).toEqual(['connected']));
  dispatch(actions.reconnectAndSetup({ peripheral, isManualReconnect: true }));
  await vi.advanceTimersByTimeAsync(1000);
  expect(getState().Bluetooth.reconnectAndSetupState).toMatchObject({ loading: false, data: true });
});

test('if the phone is connected to an appliance without the app knowing, the app closes the connection and opens another', async () => {
  const { dispatch, phone, outcomes } = openApp();
  // True for the first check only; later checks find no connection.
  phone.isConnected.mockResolvedValueOnce(true);
  dispatch(actions.connect({ peripheral, isReconnect: true }));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(phone.disconnect).toHaveBeenCalledWith('A');
  expect(outcomes()).toEqual(['connected']);
});

test('the app retries once after a connection error, but not if the appliance has removed the pairing', async () => {
  const { dispatch, phone, outcomes, record } = openApp();
  phone.connect.mockRejectedValue('Connection Error: Device disconnected');
  dispatch(actions.connect({ peripheral }));
  await vi.advanceTimersByTimeAsync(5000);
  // Two attempts give one failure: the error of the first attempt isn't reported by itself.
  expect([phone.connect.mock.calls.length, outcomes()]).toEqual([2, ['connection-failed']]);
  expect(record()).toMatchObject({ should_bt_reconnect: true, should_bt_reconnect_from_disconnect: false });

  phone.connect.mockRejectedValue('Peer removed pairing information');
  dispatch(actions.connect({ peripheral }));
  await vi.advanceTimersByTimeAsync(5000);
  // The spy still holds the 2 earlier calls, so 3 means a single attempt this time.
  expect(phone.connect).toHaveBeenCalledTimes(3);
  expect(record()?.should_bt_reconnect).toBe(false);
});

test('a connection attempt that never ends is stopped after its time limit', async () => {
  const { dispatch, phone, outcomes } = openApp();
  phone.connect.mockReturnValue(new Promise(() => {}));
  dispatch(actions.connect({ peripheral }));
  await vi.advanceTimersByTimeAsync(31_000);
  expect(outcomes()).toEqual(['request-timed-out']);
  expect(phone.disconnect).toHaveBeenCalledWith('A');
});

test('a connection that succeeds while the app is asleep counts, even after the time limit', async () => {
  const { dispatch, phone, outcomes } = openApp();
  const { promise, resolve } = Promise.withResolvers<void>();
  phone.connect.mockReturnValue(promise);
  dispatch(actions.connect({ peripheral, isReconnect: true }));
  await vi.advanceTimersByTimeAsync(10_000);
  // Moves the clock by 20 minutes without firing timers, as when the phone suspends the app. When
  // the connection succeeds, the timers have run for 10 + 20 = 30 s, while the clock shows 1230 s.
  vi.setSystemTime(Date.now() + 20 * 60_000);
  await vi.advanceTimersByTimeAsync(20_000);
  resolve();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(outcomes()).toEqual(['connected']);
  expect(phone.disconnect).not.toHaveBeenCalled();
});

// The first column chooses how the phone answers, the last becomes isReconnect, and the middle one
// appears only in the test's title. For an iPhone the list of bonded IDs isn't available; for the
// phone that has just been allowed to pair, the first list is empty and later ones contain A.
test.each([
  ['an Android phone', 'looked for by itself', true],
  ['an iPhone', 'looked for by itself', true],
  ['an Android phone', 'asked for by hand', false],
  ['an Android phone that has just been allowed to pair', 'asked for by hand', false],
  ['an iPhone', 'asked for by hand', false],
])(
  'a known hub that disconnects during pairing doesn’t count as refused by the user (%s, hub %s)',
  async (name, _, isReconnect) => {
    const { dispatch, phone, outcomes, record } = openApp();
    if (name === 'an iPhone') phone.getBondedIds.mockRejectedValue('Not supported');
    if (name.includes('just')) phone.getBondedIds.mockResolvedValueOnce([]);
    // The write fails in all three rounds; what differs at first is whether the phone still has a
    // connection afterwards. Here it has none, so the app reports connection-failed and leaves
    // reconnecting switched on.
    phone.write.mockRejectedValue('Device is not connected');
    dispatch(actions.connect({ peripheral, isReconnect }));
    await vi.advanceTimersByTimeAsync(10_000);
    expect(outcomes()).toEqual(['connection-failed']);
    expect(record()?.should_bt_reconnect).toBe(true);

    // False answers the check before connecting, true the checks after it. A write that fails
    // while the connection is still there counts as refused, which switches reconnecting off.
    phone.isConnected.mockResolvedValueOnce(false).mockResolvedValue(true);
    dispatch(actions.connect({ peripheral, isReconnect }));
    await vi.advanceTimersByTimeAsync(10_000);
    expect(outcomes()[1]).toBe('unauthenticated');
    expect(record()?.should_bt_reconnect).toBe(false);

    // The user refuses to pair on an iPhone, which then disconnects.
    phone.getBondedIds.mockRejectedValue('Not supported');
    // These are the same answers as in the first round of the iPhone row that is asked for by
    // hand. The outcome is now unauthenticated, with should_bt_reconnect already false.
    phone.isConnected.mockResolvedValue(false);
    dispatch(actions.connect({ peripheral }));
    await vi.advanceTimersByTimeAsync(10_000);
    expect(outcomes()[2]).toBe('unauthenticated');
  },
);

test('if the set-up after connecting fails, the app connects once more', async () => {
  const { dispatch, phone, outcomes } = openApp();
  phone.startNotification.mockRejectedValue('Error writing descriptor');
  dispatch(actions.connect({ peripheral }));
  await vi.advanceTimersByTimeAsync(60_000);
  expect(phone.connect).toHaveBeenCalledTimes(2);
  // connectSuccess is dispatched before the set-up, so both attempts show up as connected. The
  // second failure ends in request-failed, not in a third attempt.
  expect(outcomes()).toEqual(['connected', 'connected', 'request-failed']);
});
