/*
 * Runs the Bluetooth request sagas in a test store, with fake timers and a saga that plays the
 * phone's radio. readThree sends one batch through sendBleRequests, lets the radio answer as the
 * test decides, and returns the time and name of each request along with the results. The last
 * test dispatches notifications by hand instead, because waitForBluetoothCommandResponse sends
 * nothing itself.
 */
import { put, takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { BleRequestResult } from '@/state/bluetooth/types';
import { startTestStore } from '@/testing/testStore';
import { sendBleRequests, waitForBluetoothCommandResponse } from './bluetoothRequests';

beforeEach(() => {
  // Starting at 0 makes Date.now() the number of ms since the batch began.
  vi.useFakeTimers({ now: 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

const READS = ['mute', 'volume', 'temp_unit'];

/** Reads three characteristics. `answer` returns how the simulated phone responds to each request. */
async function readThree(answer: (update: string, attempts: number) => 'value' | 'refusal' | 'silence') {
  const requests: [number, string][] = [];
  let results: BleRequestResult[] | undefined;
  function* radio() {
    yield* takeEvery(bluetooth.request, function* ({ payload: { update = '', requestId = 0 } }) {
      // Recorded before answer is called, so attempts is 1 for the first request of a
      // characteristic.
      requests.push([Date.now(), update]);
      const reply = answer(update, requests.filter(([, name]) => name === update).length);
      const error = { code: 'busy', message: 'Busy' };
      // The reply comes without any delay, which works only because sendRequest listens before it
      // sends. For 'silence' nothing is put, and the time limit ends the attempt.
      if (reply === 'value') yield* put(bluetooth.readRequestSuccess({ requestId, data: update }));
      if (reply === 'refusal') yield* put(bluetooth.readRequestFailed({ requestId, error }));
    });
  }
  function* batch() {
    results = yield* sendBleRequests({
      deviceId: 'hub',
      requestType: 'read',
      updates: READS,
      successActionType: bluetooth.readRequestSuccess.type,
      failedActionType: bluetooth.readRequestFailed.type,
    });
  }
  // radio comes before batch, because a request that is put before takeEvery listens would get no
  // reply.
  startTestStore({ families: [radio, batch] });
  await vi.runAllTimersAsync();
  return { requests, results };
}

test('a characteristic that fails is requested again, the others aren’t', async () => {
  const { requests, results } = await readThree((update, attempts) =>
    update === 'volume' && attempts < 3 ? 'refusal' : 'value',
  );
  // The refusals at 0 and 500 ms arrive at once, so only the pause of 500 ms separates the three
  // tries.
  expect(requests).toEqual([...READS.map((update) => [0, update]), [500, 'volume'], [1000, 'volume']]);
  expect(results).toMatchObject(
    READS.map((update) => ({ status: 'fulfilled', update, value: { data: update } })),
  );
});

test('a characteristic that never responds doesn’t delay the others, and is given up after three tries', async () => {
  const { requests, results } = await readThree((update) => (update === 'mute' ? 'silence' : 'value'));
  // Skips the first round of three. mute is at place 0, so its limit is 10 s: it fails at 10,000,
  // is sent again at 10,500, fails at 20,500 and is sent a last time at 21,000.
  expect(requests.slice(3)).toEqual([
    [10_500, 'mute'],
    [21_000, 'mute'],
  ]);
  expect(results).toMatchObject([
    { status: 'rejected', value: { code: 'request-timed-out', message: 'Timeout', update: 'mute' } },
    { status: 'fulfilled' },
    { status: 'fulfilled' },
  ]);
});

test('the response to a command must have the right ID, appliance and characteristic', () => {
  const response = { commandId: 1, requestId: 7, responseCode: -1 };
  let receivedResponse: unknown;
  const { dispatch } = startTestStore({
    families: [
      function* () {
        receivedResponse = yield* waitForBluetoothCommandResponse({ deviceId: 'hub', requestId: 7 });
      },
    ],
  });
  const update = 'thermometer_command_response';
  // Each of these four notifications breaks one condition: the appliance, the characteristic, the
  // presence of a response, or the ID (8 instead of 7).
  dispatch(bluetooth.notify({ deviceId: 'another', update, commandResponse: response }));
  dispatch(bluetooth.notify({ deviceId: 'hub', update: 'weight', commandResponse: response }));
  dispatch(bluetooth.notify({ deviceId: 'hub', update }));
  dispatch(bluetooth.notify({ deviceId: 'hub', update, commandResponse: { ...response, requestId: 8 } }));
  // Must be checked before the matching notification, because the wait ends with the first match.
  expect(receivedResponse).toBeUndefined();
  dispatch(bluetooth.notify({ deviceId: 'hub', update, commandResponse: response }));
  expect(receivedResponse).toEqual(response);
});
