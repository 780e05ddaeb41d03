import { call, select, takeLatest } from 'typed-redux-saga';
import { untilAnswered } from '@/state/network/untilAnswered';
import { actions, hasChangesSelector } from '@/state/shopping/slice';

function* sendUntilHeard() {
  if (!(yield* select(hasChangesSelector))) return;
  yield* untilAnswered(function* () {
    const { sendChanges } = yield* call(() => import('./sendChanges'));
    yield* call(sendChanges);
    return true;
  });
}

/** Tells the service what somebody has changed in their list, however long that takes. */
export function* shoppingSaga() {
  yield* takeLatest([actions.tick, actions.removeRecipe, actions.sendChanges], sendUntilHeard);
}
