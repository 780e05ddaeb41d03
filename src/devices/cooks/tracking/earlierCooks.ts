import { isAnyOf } from '@reduxjs/toolkit';
import { put, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportedCook } from '@/base/catalogue/cookerStatus';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { concerning } from '@/state/access/concerning';
import { deviceActionCreators } from '@/state/device/actions';
import { modelNumberSelector, recordedDataSelector } from '@/state/device/selectors';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { clientIdSelector } from '@/state/userClient/selectors';
import { wasPressedSince } from './judgeEnd';

/** A cooker's cook is followed only once it runs, an oven's also while it waits for somebody to press Start. */
const hasBegun = ({ applianceSession }: CookProcess) =>
  !applianceSession || APPLIANCE_COOKING_STATE.includes(applianceSession.state ?? '');

/** Somebody may press Start long after the screen that sent the cook has gone. */
const isWaitingOven = (process: CookProcess | undefined) =>
  process?.applianceSession?.state === ApplianceSessionState.ATTENDED_BLOCK;

/** Whether this cook has something for the history that isn't there yet. */
function isUnrecorded(state: RootState, { sessionId }: { sessionId: unknown }): boolean {
  const recorded = recordedDataSelector(state, { recordedDataId: String(sessionId) });
  return !!recorded?.historyData && !recorded.isInHistory;
}

type Report = ReturnType<typeof smartDeviceActionCreators.handleNewDevicesData>['payload'];

/** The cooks that waited for the keys of their cookers, and were over when the app heard of these again. */
const findUnseen = (state: RootState, { devices, prevDevices }: Report) =>
  devices.flatMap(({ device_id: deviceId = '', state: report }) => {
    const previous = prevDevices.find(({ device_id }) => device_id === deviceId);
    const { operating_state, session_id: sessionId } = previous?.state ?? {};
    const wasWaiting = operating_state === OPERATING_STATE.PENDING_COOKING && !!sessionId;
    const isOver = wasWaiting && getReportedCook(report) === '';
    return isOver && wasPressedSince(state, { sessionId, process: { deviceId } })
      ? [{ sessionId: String(sessionId), deviceId }]
      : [];
  });

/**
 * Cookers and ovens begin when somebody presses Start on them, and the app may have been closed meanwhile. Such a cook enters
 * the history when the app sees it run. Those sent since the app was opened are followed by the worker that sent them, unless
 * an oven waits for that press.
 */
export function* recordEarlierCooks() {
  const sentNow = new Set<string>();
  yield* takeEvery(deviceActionCreators.registerRecordedData, function* ({ payload: { id, data } }) {
    const process = yield* select(uniqueProcessSelector, { processId: id });
    if (data.historyData && !isWaitingOven(process)) sentNow.add(id);
  });
  function* record(sessionId: string, modelNumber: string) {
    if (sentNow.has(sessionId) || !(yield* select(isUnrecorded, { sessionId }))) return;
    const recorded = yield* select(recordedDataSelector, { recordedDataId: sessionId });
    if (recorded?.startedBy !== (yield* select(clientIdSelector))) return;
    const data = recorded?.historyData as Record<string, unknown>;
    // The phone may have gone out before it had stored that this was done.
    yield* put(historyActionCreators.postHistory({ modelNumber, data, isRepeated: true }));
  }
  const isReport = isAnyOf(actions.startProcessSuccess, actions.updateUniqueProcess);
  yield* takeEvery(concerning(isReport, isUnrecorded), function* ({ payload }) {
    const sessionId = String(payload.sessionId);
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (isWaitingOven(process)) sentNow.delete(sessionId);
    const { model_number: modelNumber = '', type } = process ?? {};
    // Recipes write their own history, and a thermometer's cook begins at once.
    if (type === COOKING_CATEGORY.GUIDED_COOKING || thermometerTypes.includes(modelNumber)) return;
    if (process && hasBegun(process)) yield* record(sessionId, modelNumber);
  });
  const isUnseen = (state: RootState, report: Report) => findUnseen(state, report).length > 0;
  const { match } = smartDeviceActionCreators.handleNewDevicesData;
  yield* takeEvery(concerning(match, isUnseen), function* ({ payload }) {
    for (const { sessionId, deviceId } of yield* select(findUnseen, payload)) {
      yield* record(sessionId, yield* select(modelNumberSelector, { deviceId }));
    }
  });
}
