import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { saveStateNow } from '@/state/access/saveStateNow';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import type { RootState } from '@/state/slices';
import { getMessageId } from './alertMessage';

const { processErrorMessage, deleteError } = globalErrorActionCreators;
const { storeUnreadAlert, restorePendingEnds } = processActionCreators;

function* storeRequest({ payload: request }: ReturnType<typeof processErrorMessage>): SagaGenerator<void> {
  if (!request.newsUntil || request.removeFlag) return;
  yield* put(storeUnreadAlert({ id: getMessageId(request), request }));
  saveStateNow();
}

function* showUnreadAlerts(): SagaGenerator<void> {
  const { unreadNews } = yield* select(({ Process }: RootState) => Process);
  for (const [id, request] of Object.entries(unreadNews)) {
    const isStillRelevant = Date.now() < (request.newsUntil ?? 0);
    yield* put(isStillRelevant ? processErrorMessage(request) : deleteError(id));
  }
}

/**
 * Shows alerts about the outcome of cooks again at each start, until the user has read them. The alert queue itself is
 * lost when the phone closes the app.
 */
export function* repeatUnreadAlerts(): SagaGenerator<void> {
  yield* takeEvery(processErrorMessage, storeRequest);
  yield* takeEvery(restorePendingEnds, showUnreadAlerts);
}
