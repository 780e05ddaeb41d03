import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import type { RootState } from '@/state/slices';
import { getMessageId } from './alertMessage';

const { processErrorMessage, deleteError } = globalErrorActionCreators;
const { keepNews, resumeOwedEnds } = processActionCreators;

function* keep({ payload: request }: ReturnType<typeof processErrorMessage>): SagaGenerator<void> {
  if (!request.newsUntil || request.removeFlag) return;
  yield* put(keepNews({ id: getMessageId(request), request }));
  storeAtOnce();
}

function* tellAgain(): SagaGenerator<void> {
  const { unreadNews } = yield* select(({ Process }: RootState) => Process);
  for (const [id, request] of Object.entries(unreadNews)) {
    const isNews = Date.now() < (request.newsUntil ?? 0);
    yield* put(isNews ? processErrorMessage(request) : deleteError(id));
  }
}

/**
 * Alerts live as long as the app does, and phones close apps that nobody sees. What became of somebody's food is told at each start
 * until they have read it.
 */
export function* keepUnreadNews(): SagaGenerator<void> {
  yield* takeEvery(processErrorMessage, keep);
  yield* takeEvery(resumeOwedEnds, tellAgain);
}
