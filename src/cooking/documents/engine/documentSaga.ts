import { fork } from 'typed-redux-saga';
import { documentCookSaga } from './cookCommands';
import { cookerLinkSaga } from './cookerLink';
import { followCookSaga } from './followCook';
import { sessionSaga } from './session';
import { timerSaga } from './timers';

/**
 * Runs recipe documents, which are recipes in JSON with instructions for appliances. Handles their sessions, timers,
 * linked cookers and cooks.
 */
export function* documentSaga() {
  yield* fork(sessionSaga);
  yield* fork(cookerLinkSaga);
  yield* fork(timerSaga);
  yield* fork(documentCookSaga);
  yield* fork(followCookSaga);
}
