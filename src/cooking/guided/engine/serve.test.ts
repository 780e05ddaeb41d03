/*
 * Tests how guided cooking requests are served, and what their senders hear back. Most tests run
 * on `start`, where an `ASK` action makes a saga send a request and record its outcome as text.
 * One request kind is served by `serveLatest` and another by `serveEvery`, with the same worker,
 * so differing results come from the way of serving. Time moves only when a test advances the fake
 * clock.
 */
import { call, delay, fork, takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sendRequest } from '@/state/access/requestActionFamily';
import { guidedCookingActions, guidedRequests } from '@/state/guidedCooking/actions';
import { handleStepActionsLoadingSelector as isBusySelector } from '@/state/guidedCooking/selectors';
import { startTestStore } from '@/testing/testStore';
import { GuidedCookingError, served, serveEvery, serveLatest } from './serve';

const { handleStepActions, finishLastStep } = guidedRequests;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

interface SendAction {
  type: 'ASK';
  name: string;
  family: typeof handleStepActions;
  recipeId: string;
}

/**
 * Starts workers that take a second, or fail at once for the recipe "burnt". `results` lists the outcomes that the
 * senders receive.
 */
function start() {
  const results: string[] = [];
  function* work({ recipeId }: { recipeId: string }) {
    // Thrown before the first delay, so the sender has its failure as soon as the action is
    // dispatched, without any time passing.
    if (recipeId === 'burnt') throw new GuidedCookingError({ message: 'Burnt', code: 'burnt' });
    yield* delay(1000);
  }
  function* sendAndRecord({ name, family, recipeId }: SendAction) {
    // The limit is well above the worker's 1000 ms, so a request times out only if nothing serves
    // it. The index is arbitrary, because `work` ignores it.
    const outcome = yield* sendRequest(family, { recipeId, index: 0 }, { timeoutMs: 5000 });
    results.push(`${name} ${outcome?.succeeded ? 'done' : (outcome?.payload.code ?? 'unanswered')}`);
  }
  const app = startTestStore({
    families: [
      () => serveLatest(served(handleStepActions, work)),
      () => serveEvery(served(finishLastStep, work)),
      function* () {
        // Each `ASK` gets its own sender. A sender cancelled by the next `ASK` couldn't record its
        // outcome.
        yield* takeEvery<SendAction>('ASK', sendAndRecord);
      },
    ],
  });
  const send = (name: string, recipeId: string, family: object = handleStepActions) =>
    app.dispatch({ type: 'ASK', name, family, recipeId });
  const isBusy = (recipeId: string) => isBusySelector(app.getState(), { recipeId });
  return { ...app, results, send, isBusy };
}

test('a newer request of a recipe cancels its older one, and leaves other recipes alone', async () => {
  const { results, send, isBusy } = start();
  send('soup', 'soup');
  await vi.advanceTimersByTimeAsync(500);
  send('stew', 'stew');
  send('soup again', 'soup');
  expect(results).toEqual(['soup request-canceled']);
  // Soup stays busy although its first request has just ended, because the newer one is still
  // running.
  expect([isBusy('soup'), isBusy('stew')]).toEqual([true, true]);
  await vi.advanceTimersByTimeAsync(1000);
  // Both requests began at 500 ms and end together at 1500 ms. Sorting keeps their order out of
  // the test.
  expect(results.slice(1).sort()).toEqual(['soup again done', 'stew done']);
  expect([isBusy('soup'), isBusy('stew')]).toEqual([false, false]);
});

test('concurrent requests each receive their own outcome', async () => {
  const { results, send } = start();
  send('first', 'soup', finishLastStep);
  await vi.advanceTimersByTimeAsync(500);
  send('second', 'soup', finishLastStep);
  send('failure', 'burnt', finishLastStep);
  expect(results).toEqual(['failure burnt']);
  // The first request began at 0 ms and ends now, at 1000 ms. The second began at 500 ms and ends
  // at 1500 ms, undisturbed by the failure.
  await vi.advanceTimersByTimeAsync(500);
  expect(results).toEqual(['failure burnt', 'first done']);
  await vi.advanceTimersByTimeAsync(500);
  expect(results).toEqual(['failure burnt', 'first done', 'second done']);
});

test('a request that no worker handles times out', async () => {
  const { results, send } = start();
  // `start` serves no requests of this kind.
  send('timer', 'soup', guidedRequests.executeOptionalTimer);
  await vi.advanceTimersByTimeAsync(5000);
  expect(results).toEqual(['timer unanswered']);
});

test('the outcome of a screen’s request names its recipe', async () => {
  const app = start();
  app.dispatch(guidedCookingActions.handleStepActions({ recipeId: 'soup', index: 0 }));
  await vi.advanceTimersByTimeAsync(1000);
  const outcomes = app.actions.filter(guidedCookingActions.handleStepActionsSuccess.match);
  expect(outcomes).toMatchObject([{ payload: true, meta: { recipeId: 'soup' } }]);
});

test('two workers share a kind of request, and their forked tasks end with the next request', async () => {
  const log: string[] = [];
  const isOven = (_: unknown, { recipeId }: { recipeId: string }) => recipeId === 'cake';
  const app = startTestStore({
    families: [
      function* () {
        yield* serveLatest(
          served(handleStepActions, function* ({ index }) {
            // The forked task outlives the handler, so success is reported at once, while the task
            // still waits.
            yield* fork(function* () {
              yield* delay(1000);
              log.push(`oven ${index}`);
            });
          }),
          isOven,
        );
        yield* serveLatest(
          served(handleStepActions, function* ({ index }) {
            yield* call(() => log.push(`cooker ${index}`));
          }),
          (state, payload) => !isOven(state, payload),
        );
      },
    ],
  });
  const press = (recipeId: string, index: number) =>
    app.dispatch(guidedCookingActions.handleStepActions({ recipeId, index }));
  press('cake', 1);
  press('cake', 2);
  press('soup', 3);
  expect(app.actions.filter(guidedCookingActions.handleStepActionsSuccess.match)).toHaveLength(3);
  await vi.advanceTimersByTimeAsync(1000);
  // The second press for the cake cancelled the task of the first, so "oven 1" is missing. The
  // soup's press went to the other worker and left the cake's task running.
  expect(log).toEqual(['cooker 3', 'oven 2']);
});
