/*
 * Keeps requests with a `newsUntil` that arrive while the app isn't active in
 * `Process.unseenNews`, takes them out once the app comes to the front, and sends those that are
 * left again after `resumeOwedEnds`.
 */
import { call, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { getAppState } from '@/platform/appState';
import { waitForFront } from '@/platform/appState/waitForFront';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import type { RootState } from '@/state/slices';
import { getMessageId } from './alertMessage';

const unseenNewsSelector = ({ Process }: RootState) => Process.unseenNews;
const { processErrorMessage } = globalErrorActionCreators;
const { keepNews, resumeOwedEnds } = processActionCreators;

function* keep({ payload: request }: ReturnType<typeof processErrorMessage>): SagaGenerator<void> {
  const id = getMessageId(request);
  const isSeen = !request.newsUntil || getAppState() === 'active';
  if (!request.removeFlag) {
    if (isSeen) return;
    yield* put(keepNews({ id, request }));
    yield* call(waitForFront);
  }
  // A request with `removeFlag` gets here without waiting. After a wait, the entry may already be
  // gone because such a request came meanwhile.
  if (id in (yield* select(unseenNewsSelector))) yield* put(keepNews({ id }));
}

function* tellAgain(): SagaGenerator<void> {
  const news = yield* select(unseenNewsSelector);
  for (const [id, request] of Object.entries(news)) {
    // This has to come before the request is repeated, because `keep` may then store it again
    // under the same id.
    yield* put(keepNews({ id }));
    if (Date.now() < (request.newsUntil ?? 0)) yield* put(processErrorMessage(request));
  }
}

/**
 * Alerts live as long as the app does, and phones close apps that nobody sees. What became of somebody's food is then told again at
 * the next start.
 */
export function* keepUnseenNews(): SagaGenerator<void> {
  yield* takeEvery(processErrorMessage, keep);
  yield* takeEvery(resumeOwedEnds, tellAgain);
}
