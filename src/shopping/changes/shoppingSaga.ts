import { call, select, takeLatest } from 'typed-redux-saga';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { actions, hasChangesSelector } from '@/state/shopping/slice';

function* sendWithRetry() {
  if (!(yield* select(hasChangesSelector))) return;
  yield* retryUntilSuccess(function* () {
    const { sendChanges } = yield* call(() => import('./sendChanges'));
    yield* call(sendChanges);
    return true;
  });
}

/** Sends the user's changes to the basket, and retries until the service has them. */
export function* shoppingSaga() {
  yield* takeLatest([actions.tick, actions.removeRecipe, actions.sendChanges], sendWithRetry);
}
