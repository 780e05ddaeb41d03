/*
 * Runs a `takeEvery` worker behind `matchReports` and records which reports start it. Three cooks
 * get their appliance by report, and only those on the oven count.
 */
import { take, takeEvery } from 'typed-redux-saga';
import { expect, test } from 'vitest';
import { processActionCreators as actions } from '@/state/process/actions';
import { startTestStore } from '@/testing/testStore';
import { matchReports } from './matchReports';

test('starts a worker for each matching report, even while others run, and checks the state after the report', () => {
  const started: unknown[] = [];
  // The cooks have no `deviceId` at first. A check against the state before the report would
  // therefore match none of them.
  const cook = { inSession: true };
  const { dispatch } = startTestStore({
    families: [
      function* () {
        yield* takeEvery(
          matchReports(
            actions.updateUniqueProcess.match,
            ({ Process }, { sessionId }) => Process.uniqueProcesses[sessionId]?.deviceId === 'oven',
          ),
          function* ({ payload }) {
            started.push(payload.sessionId);
            // Keeps the worker of `roast` running, so that `bread` has to start a second one
            // beside it.
            yield* take('NEVER');
          },
        );
      },
    ],
    state: { Process: { uniqueProcesses: { roast: cook, stew: cook, bread: cook } } },
  });
  for (const [sessionId, deviceId] of Object.entries({ roast: 'oven', stew: 'cooker', bread: 'oven' })) {
    dispatch(actions.updateUniqueProcess({ sessionId, process: { deviceId } }));
  }
  expect(started).toEqual(['roast', 'bread']);
});
