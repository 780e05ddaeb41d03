/*
 * Drives `useFailure` through the states of a request and checks what it returns and how often it
 * calls `load`. The mock `load` changes nothing by itself: the test says with `become` how the
 * request goes on, with `pass` how much time goes by and with `setOnline` whether there is
 * internet.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { networkActionCreators } from '@/state/network/actions';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { startTestStore } from '@/testing/testStore';
import { type Failure, useFailure } from './useFailure';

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
  tell: (failure: Failure | undefined) => void;
}

function Page({ tell, ...request }: PageProps) {
  // Runs on each render, so `see` reports the result of the latest one.
  tell(useFailure(request));
  return null;
}

/** A page whose request goes on as the test says. */
function openPage(first: Status) {
  const { store, dispatch } = startTestStore();
  const load = vi.fn();
  let failure: Failure | undefined;
  const tell = (told?: Failure) => {
    failure = told;
  };
  // Store, `load` and `tell` stay the same, so a redraw updates the mounted page and the hook
  // keeps its count of tries.
  const draw = (status: Status) => (
    <Provider store={store}>
      <Page {...status} load={load} tell={tell} />
    </Provider>
  );
  const { redraw } = drawAtOnce(draw(first));
  return {
    load,
    see: () => failure && (failure.isRetrying ? 'retrying' : 'failed'),
    become: (status: Status) => redraw(draw(status)),
    // One call lets at most one pause run out. The next timer is set by an effect, which runs when
    // `act` ends, so tests that want several tries call this several times.
    pass: (ms: number) => act(() => vi.advanceTimersByTime(ms)),
    setOnline: (isInternetReachable: boolean) =>
      act(() => dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable } as never))),
  };
}

test('a failure stays until there is an answer, and is asked again ever more rarely', () => {
  const page = openPage(loading);
  expect(page.see()).toBeUndefined();
  page.become(failed);
  expect(page.see()).toBe('failed');
  page.pass(3000);
  expect(page.load).not.toHaveBeenCalled();
  page.pass(4000);
  expect(page.load).toHaveBeenCalledTimes(1);

  page.become(loading);
  expect(page.see()).toBe('retrying');
  // No timer runs while the request is loading, however long it takes.
  page.pass(600_000);
  expect(page.load).toHaveBeenCalledTimes(1);
  page.become(failed);
  // The count of tries has survived the loading state. The second pause is longer than the first,
  // so 7 seconds no longer suffice, but 13 do.
  page.pass(7000);
  expect(page.load).toHaveBeenCalledTimes(1);
  page.pass(6000);
  expect(page.load).toHaveBeenCalledTimes(2);

  page.become(loading);
  page.become(loaded);
  expect(page.see()).toBeUndefined();
  page.pass(600_000);
  expect(page.load).toHaveBeenCalledTimes(2);
});

test('a request that doesn’t tell that it runs is asked again, too', () => {
  const page = openPage(failed);
  // The status never changes here. Each try raises the count, and that alone starts the next
  // pause.
  for (const wait of [7000, 13_000, 25_000]) page.pass(wait);
  expect(page.load).toHaveBeenCalledTimes(3);
});

test('offline nothing is asked, and at once when the internet is back', () => {
  const page = openPage(loading);
  page.setOnline(false);
  page.become(failed);
  page.pass(600_000);
  expect(page.load).not.toHaveBeenCalled();
  page.setOnline(true);
  expect(page.load).toHaveBeenCalledTimes(1);
});

test('a try from before that still fails when the internet is back is repeated at once', () => {
  const page = openPage(loading);
  page.become(failed);
  // By now the pauses are long.
  for (const wait of [7000, 13_000, 25_000, 50_000]) page.pass(wait);
  page.setOnline(false);
  page.become(loading);
  // The return of the internet is remembered but asks nothing yet, because a request is still
  // running.
  page.setOnline(true);
  expect(page.load).toHaveBeenCalledTimes(4);
  page.become(failed);
  // The remembered return makes the failure due at once. It also sets the count from 4 to 0, so
  // the following try comes within 7 seconds again.
  expect(page.load).toHaveBeenCalledTimes(5);
  page.pass(7000);
  expect(page.load).toHaveBeenCalledTimes(6);
});

test('the failure of an earlier visit ends with the first request of this one', () => {
  const page = openPage(failed);
  expect(page.see()).toBe('failed');
  // In the first test the same step gives "retrying", because that failure happened during the
  // visit.
  page.become(loading);
  expect(page.see()).toBeUndefined();
});
