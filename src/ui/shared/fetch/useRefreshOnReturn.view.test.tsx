/*
 * Exercises the refresh hook in a tiny view below a faked navigation context. `openScreen` returns
 * steps that first move the clock and then signal a return, either through the screen's listeners
 * or through the document's visibility event. Each step awaits an async `act`, so the outcome of a
 * request is recorded before the next step compares ages. The steps share one clock, so their
 * times add up.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, type ComponentProps } from 'react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { renderSync } from '@/testing/renderSync';
import { useRefreshOnReturn } from './useRefreshOnReturn';

// Only the date is faked, so it moves just when a test sets it, while `setTimeout` stays real. A
// test that waits for a retry must fake the timers as well.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

type Screen = NonNullable<ComponentProps<typeof NavigationContext.Provider>['value']>;

function List({ load }: { load: () => unknown }) {
  useRefreshOnReturn(load);
  return null;
}

/** Renders a screen whose list is refreshed. The test can cover it with another screen. */
function openScreen() {
  const listeners = new Set<() => void>();
  let isFocused = true;
  // Has just the two methods that the hook uses. The event type can be ignored, because the hook
  // subscribes to nothing but 'focus'.
  const screen = {
    isFocused: () => isFocused,
    addListener(_type: string, listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  } as unknown as Screen;
  const load = vi.fn(async () => {});
  renderSync(
    <NavigationContext.Provider value={screen}>
      <List load={load} />
    </NavigationContext.Provider>,
  );
  const runAfter = (ms: number, callback: () => void) =>
    act(async () => {
      // Move the clock before the event, because the hook checks the age when the event arrives.
      // This changes the date without firing timers.
      vi.setSystemTime(Date.now() + ms);
      callback();
    });
  return {
    load,
    comeBackAfter: (ms: number) =>
      runAfter(ms, () => {
        for (const listener of listeners) listener();
      }),
    /** Simulates a browser tab that was hidden and becomes visible again. */
    wakeAfter: (ms: number) =>
      runAfter(ms, () => {
        const seen = vi.spyOn(document, 'visibilityState', 'get');
        // Pass through 'hidden' first, so that 'visible' is a change. The getter must return the
        // new state before the event is sent, because a listener may read it.
        for (const state of ['hidden', 'visible'] as const) {
          seen.mockReturnValue(state);
          document.dispatchEvent(new Event('visibilitychange'));
        }
        seen.mockRestore();
      }),
    cover: () => {
      isFocused = false;
    },
  };
}

test('a view is reloaded when the user returns, but not within a minute of the last response', async () => {
  const { load, comeBackAfter, wakeAfter } = openScreen();
  await comeBackAfter(0);
  await comeBackAfter(59_000);
  expect(load).not.toHaveBeenCalled();
  // 59 s + 2 s = 61 s since the view was mounted, so it is reloaded. The response restarts the
  // minute, so the wake-up 1 s later sends nothing.
  await comeBackAfter(2000);
  await wakeAfter(1000);
  expect(load).toHaveBeenCalledTimes(1);
  await wakeAfter(3600_000);
  expect(load).toHaveBeenCalledTimes(2);
});

test('after a failure, the next return retries at once', async () => {
  const { load, comeBackAfter } = openScreen();
  load.mockRejectedValueOnce(new Error('offline'));
  await comeBackAfter(61_000);
  // The failure didn't count as a response, so the age is now 62 s and the request is sent again.
  // This one succeeds, so the third return finds fresh content.
  await comeBackAfter(1000);
  await comeBackAfter(1000);
  expect(load).toHaveBeenCalledTimes(2);
});

test('after a failure, the request is repeated even without a return, until it succeeds', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const { load, wakeAfter } = openScreen();
  load.mockRejectedValueOnce(new Error('busy')).mockRejectedValueOnce(new Error('busy'));
  await wakeAfter(3600_000);
  await act(() => vi.advanceTimersByTimeAsync(7000));
  expect(load).toHaveBeenCalledTimes(2);
  // The third request succeeds and schedules no further one, so the count stays at 3 for the rest
  // of the hour.
  await act(() => vi.advanceTimersByTimeAsync(3600_000));
  expect(load).toHaveBeenCalledTimes(3);
});

test('a user who returns while offline sees new content once the phone is online', async () => {
  const { load, comeBackAfter } = openScreen();
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  // Restore the property even if an expectation fails, or later tests would start offline.
  onTestFinished(() => void online.mockRestore());
  await act(async () => void dispatchEvent(new Event('offline')));
  await comeBackAfter(3600_000);
  expect(load).not.toHaveBeenCalled();
  online.mockReturnValue(true);
  await act(async () => void dispatchEvent(new Event('online')));
  expect(load).toHaveBeenCalledOnce();
});

test('a view below another screen isn’t reloaded', async () => {
  const { load, wakeAfter, cover } = openScreen();
  cover();
  await wakeAfter(3600_000);
  expect(load).not.toHaveBeenCalled();
});
