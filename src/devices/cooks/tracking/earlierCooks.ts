import { put, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APPLIANCE_COOKING_STATE } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import { recordedDataSelector } from '@/state/device/selectors';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { clientIdSelector } from '@/state/userClient/selectors';

/** A cooker's cook is followed only once it runs, an oven's also while it waits for somebody to press Start. */
const hasBegun = ({ applianceSession }: CookProcess) =>
  !applianceSession || APPLIANCE_COOKING_STATE.includes(applianceSession.state ?? '');

/**
 * Cookers and ovens begin when somebody presses Start on them, and the app may have been closed meanwhile. Such a cook
 * enters the history when the app sees it run. Those sent since the app was opened are followed by whoever sent them.
 */
export function* recordEarlierCooks() {
  const sentNow = new Set<string>();
  yield* takeEvery(deviceActionCreators.registerRecordedData, ({ payload: { id, data } }) => {
    if (data.historyData) sentNow.add(id);
  });
  yield* takeEvery([actions.startProcessSuccess, actions.updateUniqueProcess], function* ({ payload }) {
    const sessionId = String(payload.sessionId);
    if (sentNow.has(sessionId)) return;
    const recorded = yield* select(recordedDataSelector, { recordedDataId: sessionId });
    const { startedBy, historyData, isInHistory } = recorded ?? {};
    if (!historyData || isInHistory || startedBy !== (yield* select(clientIdSelector))) return;
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    const { model_number: modelNumber = '', type } = process ?? {};
    // Recipes write their own history, and a thermometer's cook begins at once.
    if (type === COOKING_CATEGORY.GUIDED_COOKING || thermometerTypes.includes(modelNumber)) return;
    if (!process || !hasBegun(process)) return;
    const data = historyData as Record<string, unknown>;
    yield* put(historyActionCreators.postHistory({ modelNumber, data }));
  });
}
