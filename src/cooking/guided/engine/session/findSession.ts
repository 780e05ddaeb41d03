import { delay, race, select, take } from 'typed-redux-saga';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { guidedSessionSelector } from '@/state/guidedCooking/selectors';

/** A recipe that has just begun gets its cook a second later. */
const BEGIN_MS = 2000;

/** The recipe's session. A quick person presses before it has its cook, and waits for that. */
export function* findSession(recipeId: string) {
  const session = yield* select(guidedSessionSelector, { recipeId });
  if (!session || session.sessionId) return session;
  const isNamed = (action: { type: string }) =>
    actions.updateGuidedSession.match(action) &&
    action.payload.guidedId === session.guidedId &&
    !!action.payload.data.sessionId;
  yield* race([take(isNamed), delay(BEGIN_MS)]);
  return yield* select(guidedSessionSelector, { recipeId });
}
