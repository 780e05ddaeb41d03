import { type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APPLIANCE_COOKING_STATE } from '@/base/catalogue/ovenStates';
import { concerning } from '@/state/access/concerning';
import type { SessionId } from '@/state/device/cookReports';
import { modelNumberSelector, recordedDataSelector } from '@/state/device/selectors';
import { recipeSelector } from '@/state/guidedCooking/selectors';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { postHistory } from '../session/postHistory';

/** A recipe of this phone's whose oven cooks, unless it is in the history. */
function findUnrecorded(state: RootState, sessionId: SessionId) {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  const { type, guidedId, recipeId, deviceId = '', applianceSession } = process ?? {};
  if (type !== COOKING_CATEGORY.GUIDED_COOKING || !guidedId || !recipeId || isDocumentRecord(process)) return;
  if (!APPLIANCE_COOKING_STATE.includes(applianceSession?.state ?? '')) return;
  const recorded = recordedDataSelector(state, { recordedDataId: guidedId });
  if (recorded?.startedBy === undefined || recorded.isInHistory) return;
  if (!smartToafTypes.includes(modelNumberSelector(state, { deviceId }))) return;
  const recipe = recipeSelector(state, { recipeId });
  return recipe && { recipe, deviceId, sessionId: guidedId };
}

/** An oven begins when somebody presses Start on it, perhaps with the app closed. */
export function* recordBaking(): SagaGenerator<void> {
  const isBaking = concerning(
    processActionCreators.updateUniqueProcess.match,
    (state, { sessionId }) => !!findUnrecorded(state, sessionId),
  );
  yield* takeEvery(isBaking, function* ({ payload: { sessionId } }) {
    const cook = yield* select(findUnrecorded, sessionId);
    // The phone may have gone out before it had stored that this was done.
    if (cook) yield* postHistory({ ...cook, isRepeated: true });
  });
}
