/*
 * Exercises the retry hook through a page whose request status is set by the test. `load` is a
 * bare mock that never changes the status, so a test plays the request's course itself with
 * `setStatus`. The hook's result is captured at each render and reduced to 'failed', 'retrying' or
 * undefined. Time passes only through `pass`, and the connection changes through the store.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { networkActionCreators } from '@/state/network/actions';
import { renderSync } from '@/testing/renderSync';
import { startTestStore } from '@/testing/testStore';
import { type RetryState, useRetryOnFailure } from './useRetryOnFailure';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => void vi.useRealTimers());

interface Status {
  isLoading: boolean;
  hasFailed: boolean;
}

const loading = { isLoading: true, hasFailed: false };
const failed = { isLoading: false, hasFailed: true };
const loaded = { isLoading: false, hasFailed: false };

interface PageProps extends Status {
  load: () => void;
  onResult: (failure: RetryState | undefined) => void;
}

function Page({ onResult, ...request }: PageProps) {
  // Hands the result out during rendering, so the test sees the state of the latest render.
  onResult(useRetryOnFailure(request));
  return null;
}

/** Renders a page. The test controls the status of its request. */
function openPage(first: Status) {
  const { store, dispatch } = startTestStore();
  const load = vi.fn();
  let failure: RetryState | undefined;
  const setFailure = (newFailure?: RetryState) => {
    failure = newFailure;
  };
  const renderPage = (status: Status) => (
    <Provider store={store}>
      <Page {...status} load={load} onResult={setFailure} />
    </Provider>
  );
  const { redraw } = renderSync(renderPage(first));
  return {
    load,
    getShownState: () => failure && (failure.isRetrying ? 'retrying' : 'failed'),
    setStatus: (status: Status) => redraw(renderPage(status)),
    // One call fires at most one retry: the effect that schedules the next one runs when `act`
    // ends. Tests therefore pass each pause separately.
    pass: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    setOnline: (isInternetReachable: boolean) =>
      act(() => dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never))),
  };
}

test('a failure is shown until a request succeeds, and retries become less frequent', () => {
  const page = openPage(loading);
  expect(page.getShownState()).toBeUndefined();
  page.setStatus(failed);
  expect(page.getShownState()).toBe('failed');
  page.pass(3000);
  expect(page.load).not.toHaveBeenCalled();
  // 3 s + 4 s = 7 s in all: the first pause must end between 3 s and 7 s.
  page.pass(4000);
  expect(page.load).toHaveBeenCalledTimes(1);

  page.setStatus(loading);
  expect(page.getShownState()).toBe('retrying');
  // No timer runs while a request is loading, however long it takes.
  page.pass(600_000);
  expect(page.load).toHaveBeenCalledTimes(1);
  page.setStatus(failed);
  // The attempt count survives the loading phase, so the second pause is longer: it must end
  // between 7 s and 13 s.
  page.pass(7000);
  expect(page.load).toHaveBeenCalledTimes(1);
  page.pass(6000);
  expect(page.load).toHaveBeenCalledTimes(2);

  page.setStatus(loading);
  page.setStatus(loaded);
  expect(page.getShownState()).toBeUndefined();
  page.pass(600_000);
  expect(page.load).toHaveBeenCalledTimes(2);
});

test('a request that doesn’t report its start is retried, too', () => {
  const page = openPage(failed);
  // The status stays 'failed' throughout, so each retry must schedule its successor without seeing
  // a loading phase.
  for (const wait of [7000, 13_000, 25_000]) page.pass(wait);
  expect(page.load).toHaveBeenCalledTimes(3);
});

test('requests wait while the phone is offline, and start at once when it is online again', () => {
  const page = openPage(loading);
  page.setOnline(false);
  // The request fails while the phone is offline, so no timer is started. The change to online is
  // what sends the request.
  page.setStatus(failed);
  page.pass(600_000);
  expect(page.load).not.toHaveBeenCalled();
  page.setOnline(true);
  expect(page.load).toHaveBeenCalledTimes(1);
});

test('an earlier request that fails after the phone is online again is repeated at once', () => {
  const page = openPage(loading);
  page.setStatus(failed);
  // Wait until the pauses are long.
  for (const wait of [7000, 13_000, 25_000, 50_000]) page.pass(wait);
  page.setOnline(false);
  page.setStatus(loading);
  // The phone is online again while a request is running. The hook only remembers this, so the
  // count stays at 4.
  page.setOnline(true);
  expect(page.load).toHaveBeenCalledTimes(4);
  // Now the remembered return takes effect: the fifth request is sent without a pause, and the
  // attempt count goes back to 0.
  page.setStatus(failed);
  expect(page.load).toHaveBeenCalledTimes(5);
  // 7 s are enough for the next retry only because the pauses start short again. The last pause
  // before this needed up to 50 s.
  page.pass(7000);
  expect(page.load).toHaveBeenCalledTimes(6);
});

test('the failure of an earlier visit ends with the first request of this visit', () => {
  const page = openPage(failed);
  expect(page.getShownState()).toBe('failed');
  // After a failure during this visit, the same change would show 'retrying'. A failure that was
  // there at the first render is dropped instead.
  page.setStatus(loading);
  expect(page.getShownState()).toBeUndefined();
});
