/*
 * Checks how the process sagas load a cook's graph, instructions and history entry into the store.
 * A fake `fetchApi` hands out prepared answers in order and counts the requests. Each test
 * dispatches an action, advances the fake clock where a request has to run, and compares the
 * resulting state.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { processActionCreators as actions } from '@/state/process/actions';
import { startTestStore } from '@/testing/testStore';
import { processRootSaga } from './processRootSaga';

/**
 * Hoisted along with the mock, so that the object exists before the imports are evaluated.
 */
const cloud = vi.hoisted(() => ({ answers: [] as unknown[], asked: 0 }));
vi.mock('@/cloud/rest/fetchApi', () => ({
  // biome-ignore lint/correctness/useYield: the mock must be a generator like the original
  *fetchApi() {
    cloud.asked += 1;
    // Answers go out in the order of the requests. Once the queue is empty, a request gets
    // undefined.
    return cloud.answers.shift();
  },
}));

// Vitest runs the returned function after each test, which restores the real timers even if the
// test failed.
beforeEach(() => {
  vi.useFakeTimers();
  cloud.asked = 0;
  return () => void vi.useRealTimers();
});

const start = () =>
  startTestStore({
    families: [processRootSaga],
    state: {
      Process: {
        uniqueProcesses: { roast: {} },
        uniqueProcessesInstructions: { roast: { resultNodeId: 'beef' } },
      },
    },
  });

const series = { time: ['t'], total_elapsed_time: [0], internal_temp: [70], ambient_temp: [200] };

// An answer whose `time` is empty counts as empty, even if its other series have values. In the
// first row the third answer is the first usable one. In the second row the third empty answer
// uses up the `retryNumber` of 3, and no fourth request may follow.
test.each([
  [
    'is requested until it has measurements',
    [{}, { ...series, time: [] }, series],
    3,
    { internal_temp: [70], loading: false },
  ],
  [
    'that stays empty counts as failed',
    [{}, {}, {}],
    3,
    { error: { translationKey: 'errors:process.emptyGraphData' } },
  ],
])('the graph of a cook %s', async (_, answers, times, entry) => {
  cloud.answers = answers;
  const { dispatch, getState } = start();
  dispatch(actions.getGraphData({ sessionId: 'roast', startTime: '', endTime: '', retryNumber: 3 }));
  await vi.advanceTimersByTimeAsync(600);
  expect(getState().Process.graphDataById.roast).toMatchObject(entry);
  expect(cloud.asked).toBe(times);
});

test('a request for a cook’s instructions that fails is reported as failed', async () => {
  const { dispatch, getState } = start();
  const state = () => getState().Process.singleInstructionsState;
  dispatch(actions.retrieveSingleProcessInstructions({ sessionId: 'roast' }));
  expect(state()).toMatchObject({ loading: true });
  dispatch({ type: 'GET_CALCULATOR_NODES_SUCCESS', payload: {} });
  expect(state()).toMatchObject({ loading: false, error: null });
  // The store holds no instructions for this id, so the request fails at once, without waiting for
  // calculator nodes.
  dispatch(actions.retrieveSingleProcessInstructions({ sessionId: 'unknown' }));
  const error = { translationKey: 'errors:process.failedToRetrieveInstructions' };
  expect(state()).toMatchObject({ loading: false, error });
});

test('a cook is linked to its entry in the cooking history', async () => {
  const link = { cooking_history_id: 'h', created_at: 'then', updated_at: 'now' };
  // The first answer goes to `roast` and the empty one to `other`, which must still be marked as
  // fetched.
  cloud.answers = [[link], []];
  const { dispatch, getState } = start();
  for (const sessionId of ['roast', 'other']) dispatch(actions.getSessionDetail({ sessionId }));
  await vi.advanceTimersByTimeAsync(0);
  expect(getState().Process.sessionDetails).toEqual({
    roast: {
      sessionId: 'roast',
      cookingHistoryId: 'h',
      createdAt: 'then',
      updatedAt: 'now',
      fetchData: true,
    },
    other: { sessionId: 'other', fetchData: true },
  });
});
