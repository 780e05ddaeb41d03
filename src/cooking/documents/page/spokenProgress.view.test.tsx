/*
 * Follows the texts that `SpokenProgress` offers to screen readers while a recipe advances and a
 * timer runs, is paused and ends. The fake clock makes it possible to check the last second of the
 * timer.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { guidedCookingV2Actions as v2 } from '@/state/guidedCookingV2/slice';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { salmon } from '../samples/salmon';
import { createPlayingState } from '../testing';
import { SpokenProgress } from './SpokenProgress';

test('screen readers announce each new step and the end of each timer once', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { store } = startTestStore({ state: createPlayingState({ recipe: salmon, step: 3 }) });
  renderView(
    <Provider store={store}>
      <SpokenProgress />
    </Provider>,
  );
  const dispatch = (action: Parameters<typeof store.dispatch>[0]) => act(async () => store.dispatch(action));
  const pass = (ms: number) => act(async () => vi.advanceTimersByTime(ms));
  // A status element without text adds an empty array, which `flatMap` drops. Only real
  // announcements are left.
  const getAnnouncements = () =>
    page
      .getByRole('status')
      .elements()
      .flatMap((status) => status.textContent || []);
  // Without this wait, the empty list below would also be right if nothing had been rendered at
  // all.
  await vi.waitFor(() => expect(page.getByRole('status').elements()).not.toEqual([]));
  // Nothing is announced when the page opens: it only moves the focus to its heading.
  expect(getAnnouncements()).toEqual([]);
  await dispatch(v2.advanceToNextStep());
  expect(getAnnouncements()).toEqual([expect.stringMatching(/^Step 4\. .{10}/)]);
  // The text is removed after a while, so the next announcement starts from an empty element.
  await pass(10_000);
  expect(getAnnouncements()).toEqual([]);

  const timerId = 'timer-step-4';
  const length = (store.getState().GuidedCookingV2.session?.timers[timerId]?.durationSeconds ?? 0) * 1000;
  await dispatch(v2.startTimer({ timerId }));
  await pass(length - 1000);
  await dispatch(v2.pauseTimer({ timerId }));
  // Only one second was left, so the timer would end here if the pause counted.
  await pass(5000);
  await dispatch(v2.resumeTimer({ timerId }));
  expect(getAnnouncements()).toEqual([]);
  await pass(1000);
  expect(getAnnouncements()).toEqual(['Timer done']);
});
