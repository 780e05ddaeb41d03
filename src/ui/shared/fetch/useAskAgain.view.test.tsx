/*
 * Mounts `useAskAgain` below a fake navigation screen and counts the calls of `load`. The test
 * moves the clock, then plays a return to the screen, to the browser tab or to the network.
 * Mounting doesn't call `load`, because the hook takes that moment as the time of the last answer.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, type ComponentProps } from 'react';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { drawAtOnce } from '@/testing/drawAtOnce';
import { useAskAgain } from './useAskAgain';

// Timers stay real, so a retry planned after a failure doesn't run when a test merely moves the
// date.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());

type Screen = NonNullable<ComponentProps<typeof NavigationContext.Provider>['value']>;

function List({ load }: { load: () => unknown }) {
  useAskAgain(load);
  return null;
}

/** A screen that shows a list, and lies below others now and then. */
function openScreen() {
  const listeners = new Set<() => void>();
  let isFocused = true;
  const screen = {
    isFocused: () => isFocused,
    // Ignores the event type, which is enough as long as the hook listens only for `focus`.
    addListener(_type: string, listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  } as unknown as Screen;
  const load = vi.fn(async () => {});
  drawAtOnce(
    <NavigationContext.Provider value={screen}>
      <List load={load} />
    </NavigationContext.Provider>,
  );
  // The clock moves before the event, because the hook compares the times when it is called. The
  // asynchronous `act` lets the promise of `load` settle, so the next step sees the new time of
  // the answer.
  const after = (ms: number, happen: () => void) =>
    act(async () => {
      vi.setSystemTime(Date.now() + ms);
      happen();
    });
  return {
    load,
    comeBackAfter: (ms: number) =>
      after(ms, () => {
        for (const listener of listeners) listener();
      }),
    /** The browser's own word. */
    wakeAfter: (ms: number) =>
      after(ms, () => {
        const seen = vi.spyOn(document, 'visibilityState', 'get');
        // Hidden comes first, so that becoming visible is a real change.
        for (const state of ['hidden', 'visible'] as const) {
          seen.mockReturnValue(state);
          document.dispatchEvent(new Event('visibilitychange'));
        }
        seen.mockRestore();
      }),
    // Tells no listener. The hook asks `isFocused` itself at the next event.
    cover: () => {
      isFocused = false;
    },
  };
}

// The returns come 0, 59 and 61 seconds after mounting, and only the last one passes the limit of
// 60. Its answer starts a new minute, so waking a second later asks nothing.
test('a view is asked again by who comes back, but not within a minute of its last answer', async () => {
  const { load, comeBackAfter, wakeAfter } = openScreen();
  await comeBackAfter(0);
  await comeBackAfter(59_000);
  expect(load).not.toHaveBeenCalled();
  await comeBackAfter(2000);
  await wakeAfter(1000);
  expect(load).toHaveBeenCalledTimes(1);
  await wakeAfter(3600_000);
  expect(load).toHaveBeenCalledTimes(2);
});

// The failure at 61 seconds leaves the time of the last answer unchanged, so the return at 62 asks
// again. That call succeeds, and the return at 63 is too early.
test('after a failure the next return asks at once', async () => {
  const { load, comeBackAfter } = openScreen();
  load.mockRejectedValueOnce(new Error('offline'));
  await comeBackAfter(61_000);
  await comeBackAfter(1000);
  await comeBackAfter(1000);
  expect(load).toHaveBeenCalledTimes(2);
});

test('after a failure it is asked again without a return, until there is an answer', async () => {
  // Now the timers are fake as well, because this test waits for the retries themselves.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  const { load, wakeAfter } = openScreen();
  load.mockRejectedValueOnce(new Error('busy')).mockRejectedValueOnce(new Error('busy'));
  await wakeAfter(3600_000);
  // Long enough for the first pause, but not for the longer second one. The asynchronous variant
  // also lets the rejected promise plan its next try.
  await act(() => vi.advanceTimersByTimeAsync(7000));
  expect(load).toHaveBeenCalledTimes(2);
  await act(() => vi.advanceTimersByTimeAsync(3600_000));
  expect(load).toHaveBeenCalledTimes(3);
});

test('a person who comes back without a network sees what is new once there is one', async () => {
  const { load, comeBackAfter } = openScreen();
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  onTestFinished(() => void online.mockRestore());
  // A browser changes the property and sends the event, so the test does both.
  await act(async () => void dispatchEvent(new Event('offline')));
  await comeBackAfter(3600_000);
  expect(load).not.toHaveBeenCalled();
  online.mockReturnValue(true);
  await act(async () => void dispatchEvent(new Event('online')));
  expect(load).toHaveBeenCalledOnce();
});

test('what lies below another screen waits until somebody sees it', async () => {
  const { load, wakeAfter, cover } = openScreen();
  cover();
  await wakeAfter(3600_000);
  expect(load).not.toHaveBeenCalled();
});
