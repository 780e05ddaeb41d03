import { call, delay, fork, takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sendRequest } from '@/state/access/requestFamily';
import { guidedCookingActions, guidedRequests } from '@/state/guidedCooking/actions';
import { handleStepActionsLoadingSelector as isBusySelector } from '@/state/guidedCooking/selectors';
import { startTestStore } from '@/testing/testStore';
import { GuidedCookingError, served, serveEvery, serveLatest } from './serve';

const { handleStepActions, finishLastStep } = guidedRequests;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

interface Question {
  type: 'ASK';
  name: string;
  family: typeof handleStepActions;
  recipeId: string;
}

/** Workers that need a second, or fail at once for the recipe "burnt", and somebody who waits for each outcome. */
function start() {
  const heard: string[] = [];
  function* work({ recipeId }: { recipeId: string }) {
    if (recipeId === 'burnt') throw new GuidedCookingError({ message: 'Burnt', code: 'burnt' });
    yield* delay(1000);
  }
  function* ask({ name, family, recipeId }: Question) {
    const outcome = yield* sendRequest(family, { recipeId, index: 0 }, { timeoutMs: 5000 });
    heard.push(`${name} ${outcome?.succeeded ? 'done' : (outcome?.payload.code ?? 'unanswered')}`);
  }
  const app = startTestStore({
    families: [
      () => serveLatest(served(handleStepActions, work)),
      () => serveEvery(served(finishLastStep, work)),
      function* () {
        yield* takeEvery<Question>('ASK', ask);
      },
    ],
  });
  const send = (name: string, recipeId: string, family: object = handleStepActions) =>
    app.dispatch({ type: 'ASK', name, family, recipeId });
  const isBusy = (recipeId: string) => isBusySelector(app.getState(), { recipeId });
  return { ...app, heard, send, isBusy };
}

test('a newer request of a recipe replaces its older one, whose sender is told, and leaves other recipes alone', async () => {
  const { heard, send, isBusy } = start();
  send('soup', 'soup');
  await vi.advanceTimersByTimeAsync(500);
  send('stew', 'stew');
  send('soup again', 'soup');
  expect(heard).toEqual(['soup request-canceled']);
  expect([isBusy('soup'), isBusy('stew')]).toEqual([true, true]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(heard.slice(1).sort()).toEqual(['soup again done', 'stew done']);
  expect([isBusy('soup'), isBusy('stew')]).toEqual([false, false]);
});

test('requests that run side by side each hear their own outcome', async () => {
  const { heard, send } = start();
  send('first', 'soup', finishLastStep);
  await vi.advanceTimersByTimeAsync(500);
  send('second', 'soup', finishLastStep);
  send('failure', 'burnt', finishLastStep);
  expect(heard).toEqual(['failure burnt']);
  await vi.advanceTimersByTimeAsync(500);
  expect(heard).toEqual(['failure burnt', 'first done']);
  await vi.advanceTimersByTimeAsync(500);
  expect(heard).toEqual(['failure burnt', 'first done', 'second done']);
});

test('a caller that asks when nobody serves is left alone after a while', async () => {
  const { heard, send } = start();
  send('timer', 'soup', guidedRequests.executeOptionalTimer);
  await vi.advanceTimersByTimeAsync(5000);
  expect(heard).toEqual(['timer unanswered']);
});

test('a screen’s own request is answered too, with whose it was', async () => {
  const app = start();
  app.dispatch(guidedCookingActions.handleStepActions({ recipeId: 'soup', index: 0 }));
  await vi.advanceTimersByTimeAsync(1000);
  const outcomes = app.actions.filter(guidedCookingActions.handleStepActionsSuccess.match);
  expect(outcomes).toMatchObject([{ payload: true, meta: { recipeId: 'soup' } }]);
});

test('two share one kind of request, and what goes on after a success ends with the next request', async () => {
  const told: string[] = [];
  const isOven = (_: unknown, { recipeId }: { recipeId: string }) => recipeId === 'cake';
  const app = startTestStore({
    families: [
      function* () {
        yield* serveLatest(
          served(handleStepActions, function* ({ index }) {
            yield* fork(function* () {
              yield* delay(1000);
              told.push(`oven ${index}`);
            });
          }),
          isOven,
        );
        yield* serveLatest(
          served(handleStepActions, function* ({ index }) {
            yield* call(() => told.push(`cooker ${index}`));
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
  expect(told).toEqual(['cooker 3', 'oven 2']);
});
