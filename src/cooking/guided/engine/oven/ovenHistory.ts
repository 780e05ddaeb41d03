import { type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APPLIANCE_COOKING_STATE } from '@/base/catalogue/ovenStates';
import { matchReports } from '@/state/access/matchReports';
import type { SessionId } from '@/state/device/cookReports';
import { modelNumberSelector, recordedDataSelector } from '@/state/device/selectors';
import { recipeSelector } from '@/state/guidedCooking/selectors';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { postHistory } from '../session/postHistory';

/** Returns the recipe that the oven cooks for this phone and that the history doesn't have yet. */
function findUnrecordedCook(state: RootState, sessionId: SessionId) {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  const { type, guidedId, recipeId, deviceId = '', applianceSession } = process ?? {};
  if (type !== COOKING_CATEGORY.GUIDED_COOKING || !guidedId || !recipeId || isDocumentCook(process)) return;
  if (!APPLIANCE_COOKING_STATE.includes(applianceSession?.state ?? '')) return;
  const recorded = recordedDataSelector(state, { recordedDataId: guidedId });
  if (recorded?.startedBy === undefined || recorded.isInHistory) return;
  if (!smartToafTypes.includes(modelNumberSelector(state, { deviceId }))) return;
  const recipe = recipeSelector(state, { recipeId });
  return recipe && { recipe, deviceId, sessionId: guidedId };
}

/**
 * Adds guided cooks of ovens to the history. They begin when the user presses Start at the oven, perhaps with the app
 * closed.
 */
export function* recordOvenCooks(): SagaGenerator<void> {
  const isBaking = matchReports(
    processActionCreators.updateUniqueProcess.match,
    (state, { sessionId }) => !!findUnrecordedCook(state, sessionId),
  );
  yield* takeEvery(isBaking, function* ({ payload: { sessionId } }) {
    const cook = yield* select(findUnrecordedCook, sessionId);
    // Set `isRepeated`, because the history may already have the entry: the app may have been closed after it added the
    // entry, but before it stored `isInHistory`.
    if (cook) yield* postHistory({ ...cook, isRepeated: true });
  });
}
