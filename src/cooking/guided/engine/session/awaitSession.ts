import { delay, race, select, take } from 'typed-redux-saga';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { guidedSessionSelector } from '@/state/guidedCooking/selectors';

/**
 * Longest time in ms to wait for the cook of a new recipe. The cook appears about a second after the recipe's start.
 */
const BEGIN_MS = 2000;

/** Returns the recipe's session. If the user was so quick that it has no cook yet, waits for the cook. */
export function* awaitSession(recipeId: string) {
  const session = yield* select(guidedSessionSelector, { recipeId });
  if (!session || session.sessionId) return session;
  const isNamed = (action: { type: string }) =>
    actions.updateGuidedSession.match(action) &&
    action.payload.guidedId === session.guidedId &&
    !!action.payload.data.sessionId;
  yield* race([take(isNamed), delay(BEGIN_MS)]);
  return yield* select(guidedSessionSelector, { recipeId });
}
