import { call, select, takeLatest } from 'typed-redux-saga';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { actions, hasBasketChangesSelector } from '@/state/shopping/slice';

function* sendWithRetry() {
  if (!(yield* select(hasBasketChangesSelector))) return;
  yield* retryUntilSuccess(function* () {
    const { sendBasketChanges } = yield* call(() => import('./sendBasketChanges'));
    yield* call(sendBasketChanges);
    return true;
  });
}

/** Sends the user's changes to the basket, and retries until the service has them. */
export function* shoppingSaga() {
  yield* takeLatest([actions.tick, actions.removeRecipe, actions.sendChanges], sendWithRetry);
}
