import { expect, test } from 'vitest';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { processActionCreators as actions } from '@/state/process/actions';
import { startTestStore } from '@/testing/testStore';
import { processRootSaga } from './processRootSaga';

const { PENDING_COOKING, STANDBY } = OPERATING_STATE;
const cooker = (operating_state: number, session_id: number) => ({
  category_id: '2',
  device: { model_number: 'TP21-6-WIFI' },
  state: { operating_state, session_id },
});

test('when it starts, the app deletes the stored data of past cooks only', () => {
  const app = startTestStore({
    families: [processRootSaga],
    state: {
      Device: {
        recordedData: Object.fromEntries(
          [
            '100000001',
            '100000002',
            'roast',
            'steak',
            'done',
            'recipe',
            'past',
            'ownPast',
            'endedInVain',
          ].map((id) => [id, { target_temp: 140, startedBy: 'phone' }]),
        ),
        uniqueDevices: { waiting: cooker(PENDING_COOKING, 100000001), idle: cooker(STANDBY, 100000002) },
      },
      Process: {
        uniqueProcesses: {
          roast: { deviceId: 'hub' },
          document: { sessionId: 'steak', guidedId: 'document' },
        },
        sessionDetails: {
          done: { showCookSummary: true },
          past: {},
          endedInVain: { createdAt: new Date().toISOString() },
        },
      },
      GuidedCooking: { guidedSessions: { recipe: {} } },
    },
  });
  app.dispatch(actions.clearFinishedProcessesInstructions());
  expect(Object.keys(app.getState().Device.recordedData)).toEqual([
    '100000001',
    'roast',
    'steak',
    'done',
    'recipe',
    'endedInVain',
  ]);
});
