import { isAnyOf } from '@reduxjs/toolkit';
import { put, select, takeEvery } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportedSessionId } from '@/base/catalogue/cookerStatus';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { matchReports } from '@/state/access/matchReports';
import { deviceActionCreators } from '@/state/device/actions';
import { modelNumberSelector, recordedDataSelector } from '@/state/device/selectors';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators as actions } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { smartDeviceActionCreators } from '@/state/smartDevice/actions';
import { clientIdSelector } from '@/state/userClient/selectors';
import { wasStartPressed } from './resolveCookOutcome';

/**
 * Whether a cook with a record has begun. An oven's cook already has a record while the oven waits for its Start
 * button. A cooker's cook gets its record only when it begins.
 */
const hasBegun = ({ applianceSession }: CookProcess) =>
  !applianceSession || APPLIANCE_COOKING_STATE.includes(applianceSession.state ?? '');

/**
 * Whether an oven waits for its Start button. The user may press it long after leaving the screen that sent the cook.
 */
const isWaitingOven = (process: CookProcess | undefined) =>
  process?.applianceSession?.state === ApplianceSessionState.ATTENDED_BLOCK;

/** Whether a cook has data for the history that weren't added to it yet. */
function isUnrecorded(state: RootState, { sessionId }: { sessionId: unknown }): boolean {
  const recorded = recordedDataSelector(state, { recordedDataId: String(sessionId) });
  return !!recorded?.historyData && !recorded.isInHistory;
}

type Report = ReturnType<typeof smartDeviceActionCreators.handleNewDevicesData>['payload'];

/**
 * Returns cooks that no report has shown running: the cooker waited for its Start button, and the cook was over at the
 * next report.
 */
const findUnseen = (state: RootState, { devices, prevDevices }: Report) =>
  devices.flatMap(({ device_id: deviceId = '', state: report }) => {
    const previous = prevDevices.find(({ device_id }) => device_id === deviceId);
    const { operating_state, session_id: sessionId } = previous?.state ?? {};
    const wasWaiting = operating_state === OPERATING_STATE.PENDING_COOKING && !!sessionId;
    const isOver = wasWaiting && getReportedSessionId(report) === '';
    return isOver && wasStartPressed(state, { sessionId, process: { deviceId } })
      ? [{ sessionId: String(sessionId), deviceId }]
      : [];
  });

/**
 * Adds cooks to the history that began while the app was closed: cookers and ovens begin a cook only when Start is
 * pressed on them. If a cook was sent since the app was opened, the worker that sent it also adds it to the history,
 * unless an oven still waits for its Start button.
 */
export function* addMissedCooksToHistory() {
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
    // Set `isRepeated`, because the history may already have this entry: the app may have been closed before it
    // recorded that.
    yield* put(historyActionCreators.postHistory({ modelNumber, data, isRepeated: true }));
  }
  const isReport = isAnyOf(actions.startProcessSuccess, actions.updateUniqueProcess);
  yield* takeEvery(matchReports(isReport, isUnrecorded), function* ({ payload }) {
    const sessionId = String(payload.sessionId);
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (isWaitingOven(process)) sentNow.delete(sessionId);
    const { model_number: modelNumber = '', type } = process ?? {};
    // Skip recipes, which write their own history entries, and thermometers, whose cooks begin at once and are added
    // then.
    if (type === COOKING_CATEGORY.GUIDED_COOKING || thermometerTypes.includes(modelNumber)) return;
    if (process && hasBegun(process)) yield* record(sessionId, modelNumber);
  });
  const isUnseen = (state: RootState, report: Report) => findUnseen(state, report).length > 0;
  const { match } = smartDeviceActionCreators.handleNewDevicesData;
  yield* takeEvery(matchReports(match, isUnseen), function* ({ payload }) {
    for (const { sessionId, deviceId } of yield* select(findUnseen, payload)) {
      yield* record(sessionId, yield* select(modelNumberSelector, { deviceId }));
    }
  });
}
