import { fork } from 'typed-redux-saga';
import { documentCookSaga } from './cookCommands';
import { cookerLinkSaga } from './cookerLink';
import { followCookSaga } from './followCook';
import { sessionSaga } from './session';
import { timerSaga } from './timers';

/** Plays recipe documents: their sessions, their timers, and what their appliances cook. */
export function* documentSaga() {
  yield* fork(sessionSaga);
  yield* fork(cookerLinkSaga);
  yield* fork(timerSaga);
  yield* fork(documentCookSaga);
  yield* fork(followCookSaga);
}
