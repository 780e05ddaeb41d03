import { expect, test } from 'vitest';
import { createPersistor } from '@/app/store/persistence';
import { appActionCreators } from '@/state/app/actions';
import { appRatingActionCreators } from '@/state/appRating/actions';
import { slices } from '@/state/slices';
import { startTestStore } from '@/testing/testStore';
import { processActionCreators } from './actions';

function launch() {
  const app = startTestStore();
  const persistor = createPersistor(app.store, slices);
  persistor.persist();
  return { ...app, persistor };
}

test('a restart keeps running cooks and the user’s settings, but no temporary state', () => {
  const first = launch();
  const session = { sessionId: 'roast' };
  for (const action of [
    processActionCreators.startProcessSuccess({ ...session, processObj: { deviceId: 'hub' } }),
    processActionCreators.addProcessInstructions({
      ...session,
      processInstructions: { resultNodeId: 'beef' },
    }),
    processActionCreators.addSessionDetail({ ...session, session: { targetTemp: 140 } }),
    processActionCreators.getGraphData({ ...session, startTime: '', endTime: '' }),
    processActionCreators.removeProcessSuccess({ sessionId: 'over', userIntended: true }),
    appActionCreators.setTheme('light'),
    appActionCreators.displayTabbar(false),
    appActionCreators.setWaitingForConnection(true),
    appRatingActionCreators.setShouldIgnoreRating(true),
    appRatingActionCreators.setCoreTaskAccomplished('savedRecipe'),
  ]) {
    first.dispatch(action);
  }
  first.persistor.flush();

  const { Process, App, AppRating } = launch().getState();
  expect(Process).toEqual({
    uniqueProcesses: { roast: { deviceId: 'hub' } },
    wishes: {},
    uniqueProcessesInstructions: { roast: { resultNodeId: 'beef' } },
    sessionDetails: { roast: { sessionId: 'roast', targetTemp: 140 } },
    deletedProcesses: [],
    endingCooks: [],
    unsettled: {},
    unreadNews: {},
    loading: false,
    singleInstructionsState: {},
    graphDataById: {},
    askedGraphs: [],
  });
  expect(App).toMatchObject({ theme: 'light', showTabbar: true, waitingForConnection: false });
  expect(AppRating.shouldIgnoreRating).toBe(false);
  expect(AppRating.coreTasksAccomplished.savedRecipe).toBe(1);
});
