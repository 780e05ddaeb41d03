/*
 * Checks the announcement of a timer's end against a real store and a rendered component. The
 * clock is moved to the end time first, then the store marks the timer as finished, and the status
 * element must contain the text.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { globalTimerActions } from '@/state/globalTimer/actions';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { createBakingState, ids } from '../oven/testing';
import { SpokenTimers } from './SpokenTimers';

test('a timer’s end is announced, even if the recipe advances at the same moment', async () => {
  // Only these functions are faked, so other scheduling that rendering may rely on keeps working.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const endTimestamp = Date.now() + 60_000;
  const { store } = startTestStore({
    state: createBakingState({ timer: { inTextTimerIndex: 0, endTimestamp } }),
  });
  await act(async () =>
    renderView(
      <Provider store={store}>
        <SpokenTimers recipeId={ids.recipeId} />
      </Provider>,
    ),
  );
  // Moves the clock without running pending timeouts, so the timer is already marked as finished
  // before a timeout could announce its end.
  vi.setSystemTime(endTimestamp);
  const end = { guidedId: ids.guidedId, timerId: 'timer', timerFinished: true };
  await act(async () => store.dispatch(globalTimerActions.updateTimerSet(end)));
  expect(page.getByRole('status').element().textContent).toBe('Timer done');
});
