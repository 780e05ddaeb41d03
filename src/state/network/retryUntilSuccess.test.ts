/*
 * Runs `retryUntilSuccess` as a saga in a test store, on fake time, with a request that throws
 * until `succeed` is called. The tests influence it through the clock, network reports and
 * visibility events, and compare the request counts before and after. The last two also change
 * `serverErrors`, whose counter is shared by the whole module, so they reset it.
 */
import { call } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { networkActionCreators } from './actions';
import { retryUntilSuccess } from './retryUntilSuccess';
import { serverErrors } from './serverErrors';

const page = Object.assign(new EventTarget(), { visibilityState: 'visible' });

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('document', page);
  // Vitest runs the returned function after each test, so neither the fake clock nor the replaced
  // `document` reaches the next one.
  return () => {
    vi.unstubAllGlobals();
    vi.useRealTimers();
  };
});

function setInFront(isInFront: boolean): void {
  page.visibilityState = isInFront ? 'visible' : 'hidden';
  page.dispatchEvent(new Event('visibilitychange'));
}

/** Runs `retryUntilSuccess` with a request that fails until `succeed` is called. */
function startRetrying(isNeeded: () => boolean = () => true) {
  const app = startTestStore();
  const request = vi.fn((): string => {
    throw new Error('silence');
  });
  const onFailure = vi.fn();
  // Stays empty while the saga is still retrying. An array can tell this apart from a saga that
  // has ended with undefined, which gives `[undefined]`.
  const results: unknown[] = [];
  app.run(function* () {
    results.push(
      yield* retryUntilSuccess(() => call(request), { isStillNeeded: () => call(isNeeded), onFailure }),
    );
  });
  const setReachable = (isInternetReachable: boolean) =>
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
  return { request, results, onFailure, setReachable, succeed: () => request.mockReturnValue('yes') };
}

test('retries with growing pauses until the request succeeds', async () => {
  const { request, results, onFailure, succeed } = startRetrying();
  await vi.advanceTimersByTimeAsync(60_000);
  const inFirstMinute = request.mock.calls.length;
  expect(inFirstMinute).toBeGreaterThan(3);
  await vi.advanceTimersByTimeAsync(3_600_000);
  const inFirstHour = request.mock.calls.length - inFirstMinute;
  // An hour holds 12 pauses of the longest length, 5 minutes. With constant pauses of 2 seconds
  // there would be 1800 requests.
  expect(inFirstHour).toBeGreaterThan(8);
  expect(inFirstHour).toBeLessThan(25);
  succeed();
  // Twice the longest pause, so the next retry is certain to fall into this time.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(results).toEqual(['yes']);
  expect(onFailure).toHaveBeenCalledTimes(1);
  const requestCount = request.mock.calls.length;
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(request).toHaveBeenCalledTimes(requestCount);
});

test('retries at once when the phone is online again or the user opens the app', async () => {
  const { request, results, setReachable, succeed } = startRetrying();
  setReachable(false);
  await vi.advanceTimersByTimeAsync(3_600_000);
  const requestCount = request.mock.calls.length;
  // A second offline report isn't a return, so it must not end the pause.
  setReachable(false);
  await vi.advanceTimersByTimeAsync(1);
  expect(request).toHaveBeenCalledTimes(requestCount);
  setReachable(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(request).toHaveBeenCalledTimes(requestCount + 1);
  // If the phone reports again that it is online, this doesn't count as coming online.
  setReachable(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(request).toHaveBeenCalledTimes(requestCount + 1);
  // Coming online has set the number of pauses back to 0. This hour makes them long again, so that
  // the next request can't be due to a short pause.
  await vi.advanceTimersByTimeAsync(3_600_000);
  setInFront(false);
  // The request would succeed from now on, but hiding the app doesn't end the pause, so nothing is
  // sent yet.
  succeed();
  await vi.advanceTimersByTimeAsync(1);
  expect(results).toEqual([]);
  setInFront(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(results).toEqual(['yes']);
});

test('stops retrying when the result is no longer needed', async () => {
  let isNeeded = true;
  const { request, results } = startRetrying(() => isNeeded);
  await vi.advanceTimersByTimeAsync(10_000);
  // The flag is read only when a pause ends. The retry that is waiting now is then dropped, and
  // the saga returns undefined.
  isNeeded = false;
  await vi.advanceTimersByTimeAsync(10_000);
  const requestCount = request.mock.calls.length;
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(request).toHaveBeenCalledTimes(requestCount);
  expect(results).toEqual([undefined]);
});

test('a service that keeps failing hardly delays the requests to others', async () => {
  for (let count = 0; count < 10; count += 1) serverErrors.add();
  // An error each second means that every pause sees a newer one and is followed by another pause.
  // This ends with the first pause that finishes 45 seconds or more after the failure; then the
  // second request is sent despite the errors.
  const failures = setInterval(serverErrors.add, 1000);
  const { request } = startRetrying();
  await vi.advanceTimersByTimeAsync(100_000);
  clearInterval(failures);
  serverErrors.reset();
  expect(request).toHaveBeenCalledTimes(2);
});

test('a request that was postponed because others failed is sent as soon as another one succeeds', async () => {
  // Four errors are just enough for `isCloudFailing`.
  for (let count = 0; count < 4; count += 1) serverErrors.add();
  const { request } = startRetrying();
  await vi.advanceTimersByTimeAsync(1000);
  // Only an error that is later than the start of the pause postpones the request. The four above
  // came too early for that.
  serverErrors.add();
  await vi.advanceTimersByTimeAsync(1500);
  expect(request).toHaveBeenCalledTimes(1);
  // Sets the count to 0 and then calls the listeners. The additional pause ends, the cloud no
  // longer counts as failing, and the request is sent without further delay.
  serverErrors.reset();
  await vi.advanceTimersByTimeAsync(0);
  expect(request).toHaveBeenCalledTimes(2);
});
