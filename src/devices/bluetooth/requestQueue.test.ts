/*
 * Drives `bleRequestSaga` through a test store on a fake clock, and checks which requests reach
 * the Bluetooth layer, when and in what order. `openQueue` replaces reads and service searches
 * with operations of 300 ms. The tests dispatch requests, advance the clock, and compare the
 * recorded calls or the IDs of successful reads. With the queue's pause of 200 ms, a peripheral
 * can start an operation every 500 ms.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bluetooth } from '@/platform/bluetooth';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { startTestStore } from '@/testing/testStore';
import { forgetServices } from './operations';
import { bleRequestSaga } from './requestQueue';

// The clock starts at 0, so recorded call times count from the start of the test, and `expiresAt:
// -1` is already past.
beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

const hub = (id: string) => ({
  category_id: '3',
  device: { model_number: 'TV12-1-HUB' },
  peripheral: { id },
});

/** Mocks operations that take 300 ms. `calls` lists the start and the peripheral of each. */
function openQueue() {
  const calls: [ms: number, peripheral: string, operation: string][] = [];
  const answer = async <Value>(peripheral: string, operation: string, value: Value) => {
    calls.push([Date.now(), peripheral, operation]);
    await new Promise((resolve) => setTimeout(resolve, 300));
    return value;
  };
  vi.spyOn(bluetooth, 'retrieveServices').mockImplementation((id) => answer(id, 'services', ['180A']));
  vi.spyOn(bluetooth, 'read').mockImplementation((at) => answer(at.peripheralId, 'value', [1]));
  const app = startTestStore({
    families: [bleRequestSaga],
    state: { Bluetooth: { uniqueDevices: { a: hub('A'), b: hub('B') } } },
  });
  // `more` is spread last, so a test can also replace `request` or `update`.
  const read = (deviceId: string, requestId: number, more: object = {}) =>
    app.dispatch(actions.request({ deviceId, request: 'read', update: 'mute', requestId, ...more }));
  const listAnsweredIds = () =>
    app.actions.filter(actions.readRequestSuccess.match).map(({ payload }) => payload.requestId);
  app.dispatch(actions.startWatchBleRequests());
  forgetServices('A');
  return { ...app, calls, read, listAnsweredIds };
}

test('an appliance handles one request at a time, with pauses, and doesn’t delay others', async () => {
  const { calls, read, listAnsweredIds } = openQueue();
  read('a', 1);
  read('a', 2);
  read('b', 3);
  await vi.advanceTimersByTimeAsync(600);
  // This request is sent during the pause after the last one.
  read('a', 4);
  await vi.advanceTimersByTimeAsync(2000);
  // For A, request 1 runs from 0 to 300 ms and the pause lasts until 500. Request 2 runs until
  // 800, and request 4 starts after the next pause, at 1000.
  expect(calls).toEqual([
    [0, 'A', 'value'],
    [0, 'B', 'value'],
    [500, 'A', 'value'],
    [1000, 'A', 'value'],
  ]);
  expect(listAnsweredIds()).toEqual([1, 3, 2, 4]);
});

test('the user’s requests come before the app’s own', async () => {
  const { read, listAnsweredIds } = openQueue();
  // Request 1 starts as soon as it is dispatched, because the queue is empty. Only 2 and 3 are
  // still waiting when 4 and 5 arrive and overtake them.
  for (const requestId of [1, 2, 3]) read('a', requestId, { canWait: true });
  for (const requestId of [4, 5]) read('a', requestId);
  await vi.advanceTimersByTimeAsync(3000);
  expect(listAnsweredIds()).toEqual([1, 4, 5, 2, 3]);
});

test('services are searched for once, and again after a failure', async () => {
  const { calls, dispatch, read } = openQueue();
  const requestServices = () => dispatch(actions.request({ deviceId: 'a', request: 'retrieveServices' }));
  requestServices();
  read('a', 1);
  requestServices();
  read('a', 2);
  await vi.advanceTimersByTimeAsync(2000);
  expect(calls.map(([, , operation]) => operation)).toEqual(['services', 'value', 'value']);
  // This rejection bypasses `answer`, so the failed read leaves no entry in `calls`. The last
  // entry can only be 'services' if the search really runs again.
  vi.mocked(bluetooth.read).mockRejectedValueOnce('Characteristic F054 not found');
  read('a', 3);
  requestServices();
  await vi.advanceTimersByTimeAsync(2000);
  expect(calls.at(-1)?.[2]).toBe('services');
});

test('disconnecting an appliance drops only its own requests', async () => {
  const { dispatch, read, listAnsweredIds } = openQueue();
  for (const requestId of [1, 2]) read('a', requestId);
  for (const requestId of [3, 4]) read('b', requestId);
  await vi.advanceTimersByTimeAsync(100);
  dispatch(actions.stopWatchBleRequests({ peripheralId: 'A' }));
  read('a', 5);
  dispatch(actions.startWatchBleRequests({ peripheralId: 'A' }));
  read('a', 6);
  await vi.advanceTimersByTimeAsync(3000);
  // Stopping A at 100 ms drops 1 and 2, and 5 arrives while A is closed. Request 6 gets a new
  // queue and ends at 400 ms, between 3 at 300 and 4 at 800.
  expect(listAnsweredIds()).toEqual([3, 6, 4]);

  read('b', 7);
  // Without a peripheral's ID, a start replaces all queues, so request 7 is dropped while it runs.
  dispatch(actions.startWatchBleRequests());
  read('b', 8);
  await vi.advanceTimersByTimeAsync(3000);
  expect(listAnsweredIds().slice(3)).toEqual([8]);
});

test('expired requests don’t delay new ones, even if there are hundreds after a night in the background', async () => {
  const { read, listAnsweredIds } = openQueue();
  for (let requestId = 1; requestId <= 300; requestId += 1) read('a', requestId, { expiresAt: -1 });
  read('a', 301);
  // This is just the time of one operation. A single pause of 200 ms after an expired request
  // would already make 301 late.
  await vi.advanceTimersByTimeAsync(300);
  expect(listAnsweredIds()).toEqual([301]);
});

test('requests that are impossible, expired or never end don’t block the queue', async () => {
  const { actions: seen, read, listAnsweredIds } = openQueue();
  read('a', 1, { request: 'dance' });
  read('a', 2, { update: 'weight' });
  read('a', 3);
  read('a', 4, { expiresAt: 500 });
  read('a', 5);
  // Request 3 gets this promise, which never settles. It holds the queue until it times out, and
  // by then request 4 has passed its expiry at 500 ms.
  vi.mocked(bluetooth.read).mockReturnValueOnce(new Promise(() => {}));
  await vi.advanceTimersByTimeAsync(50_000);
  expect(listAnsweredIds()).toEqual([5]);
  const failed = seen.filter(actions.readRequestFailed.match).map(({ payload }) => payload);
  // The array's length must match too, so the unknown request 1 may not report a failed read.
  expect(failed).toMatchObject([
    { requestId: 2, error: { message: 'Service or Characteristic UUID is not defined' } },
    { requestId: 3, error: { code: 'request-timed-out' } },
    { requestId: 4, error: { code: 'request-timed-out' } },
  ]);
});
