/*
 * Runs `untilAnswered` as a saga in a test store, on fake time, with a mock that throws until
 * `speak` gives it an answer. The tests move the clock, report network changes or switch the
 * visibility of the page. They then compare how often the mock was called before and after, which
 * tells a repetition after a pause from one that an event has caused.
 */
import { call } from 'typed-redux-saga';
import { beforeEach, expect, test, vi } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { networkActionCreators } from './actions';
import { untilAnswered } from './untilAnswered';

/**
 * An event target with a visibility is all that these tests need of a `document`.
 */
const page = Object.assign(new EventTarget(), { visibilityState: 'visible' });

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('document', page);
  return () => {
    vi.unstubAllGlobals();
    vi.useRealTimers();
  };
});

function setInFront(isInFront: boolean): void {
  page.visibilityState = isInFront ? 'visible' : 'hidden';
  page.dispatchEvent(new Event('visibilitychange'));
}

/** Asks somebody who is silent until the test says otherwise. */
function askSilence(isWanted: () => boolean = () => true) {
  const app = startTestStore();
  const ask = vi.fn((): string => {
    throw new Error('silence');
  });
  const onFailure = vi.fn();
  // Filled only when the saga returns, so an empty array means that it is still asking.
  const answers: unknown[] = [];
  app.run(function* () {
    answers.push(yield* untilAnswered(() => call(ask), { isWanted: () => call(isWanted), onFailure }));
  });
  const setReachable = (isInternetReachable: boolean) =>
    app.dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
  // `mockReturnValue` replaces the function that throws, so later calls succeed.
  return { ask, answers, onFailure, setReachable, speak: () => ask.mockReturnValue('yes') };
}

test('it is asked again, ever more rarely, until there is an answer', async () => {
  const { ask, answers, onFailure, speak } = askSilence();
  await vi.advanceTimersByTimeAsync(60_000);
  const inFirstMinute = ask.mock.calls.length;
  expect(inFirstMinute).toBeGreaterThan(3);
  await vi.advanceTimersByTimeAsync(3_600_000);
  const inFirstHour = ask.mock.calls.length - inFirstMinute;
  expect(inFirstHour).toBeGreaterThan(8);
  // Between 9 and 24 requests in an hour means one every 150 to 400 seconds on average, against
  // more than 3 in the first minute.
  expect(inFirstHour).toBeLessThan(25);
  speak();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(answers).toEqual(['yes']);
  // Many requests have failed by now, but only one failure is reported.
  expect(onFailure).toHaveBeenCalledTimes(1);
  const asked = ask.mock.calls.length;
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(ask).toHaveBeenCalledTimes(asked);
});

test('nobody waits out a pause when the internet or the person is back', async () => {
  const { ask, answers, setReachable, speak } = askSilence();
  setReachable(false);
  await vi.advanceTimersByTimeAsync(3_600_000);
  // Counted after an hour, when the pauses last minutes. A request within the next millisecond
  // therefore comes from the report, not from the clock.
  const asked = ask.mock.calls.length;
  setReachable(false);
  await vi.advanceTimersByTimeAsync(1);
  expect(ask).toHaveBeenCalledTimes(asked);
  setReachable(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(ask).toHaveBeenCalledTimes(asked + 1);
  // One report more about the same network is no return.
  setReachable(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(ask).toHaveBeenCalledTimes(asked + 1);
  await vi.advanceTimersByTimeAsync(3_600_000);
  setInFront(false);
  speak();
  await vi.advanceTimersByTimeAsync(1);
  // The answer is ready, but nobody asks for it while the page is hidden.
  expect(answers).toEqual([]);
  setInFront(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(answers).toEqual(['yes']);
});

test('what nobody wants any more isn’t asked for again', async () => {
  let isWanted = true;
  const { ask, answers } = askSilence(() => isWanted);
  await vi.advanceTimersByTimeAsync(10_000);
  isWanted = false;
  await vi.advanceTimersByTimeAsync(10_000);
  const asked = ask.mock.calls.length;
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(ask).toHaveBeenCalledTimes(asked);
  // The single undefined shows that the saga has ended without an answer, rather than waiting
  // forever.
  expect(answers).toEqual([undefined]);
});
