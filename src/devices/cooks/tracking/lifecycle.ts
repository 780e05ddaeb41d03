import { call, delay, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { HUB_REPORT_INTERVAL_MS } from '@/base/catalogue/reportIntervals';
import { DAY_MS } from '@/base/time/days';
import { cancelTriggerNotification } from '@/devices/alerts/notices/cookNotices';
import { getLiveActivityId } from '@/devices/cooks/liveActivity/getLiveActivityId';
import { COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { findReportGap } from '@/devices/reconnections';
import { waitForForeground } from '@/platform/appState/waitForForeground';
import { liveActivities } from '@/platform/liveActivities';
import { notifications } from '@/platform/notifications';
import { takePayload } from '@/state/access/outcome';
import { pendingAlertsSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { SessionId } from '@/state/device/cookReports';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import {
  allRecordedDataSelector,
  deviceSelector,
  recordedDataSelector,
  recordedInternalTempSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { guidedSessionsSelector } from '@/state/guidedCooking/selectors';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators as actions } from '@/state/process/actions';
import { getCookSummary, hasAllRules, hasRested, isDone, wasDoneWhenDeleted } from '@/state/process/cookEnd';
import { getCurrentCookIds } from '@/state/process/cookOwner';
import { listReportedCookIds } from '@/state/process/listReportedCookIds';
import {
  getAlertTemperature,
  getCookingNotification,
  getRecordedDataParams,
  hasPassedAlert,
} from '@/state/process/readAlertRules';
import {
  sessionDetailBySessionIdSelector,
  sessionDetailsSelector,
  uniqueProcessesInstructionsSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
import type { CookProcess, DecodedApplianceReport, HubProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { isLeftOnHeat } from './foodOnHeat';

/**
 * Whether a cook belongs to a recipe that this phone follows. Such a recipe continues after the cook. If another phone
 * follows the recipe, or it was ended without its appliance, the cook counts as a manual one.
 */
export const isRecipeCookOnThisPhone = (process: CookProcess): boolean =>
  process.type === COOKING_CATEGORY.GUIDED_COOKING &&
  !!(isDocumentCook(process) ? process.guidedId : process.recipeId);

const record = (sessionId: SessionId, data: RecordedDataEntry) =>
  put(deviceActionCreators.registerRecordedData({ id: String(sessionId), data }));

/**
 * Returns how hot the food was when the cook was first reported. For a cook that reappears, that is the stored value.
 */
function* readFirstTemp(sessionId: SessionId, { internal_temp, probe_address: probeAddress }: CookProcess) {
  const stored = yield* select(recordedInternalTempSelector, { recordedDataId: String(sessionId) });
  return stored || internal_temp || (yield* select(probeInternalTempSelector, { probeAddress }));
}

/** Removes the summaries of a probe's earlier cooks. The user doesn't need them once the probe is used again. */
export function* removeSummaries(sessionId: SessionId, probeAddress: string) {
  for (const [id, detail] of Object.entries(yield* select(sessionDetailsSelector))) {
    if (detail.subDeviceId === probeAddress && id !== String(sessionId)) {
      yield* put(actions.removeSessionDetail(id));
    }
  }
}

/**
 * Whether a hub still waits for the food to reach an alert's temperature. This also happens after the target was
 * raised, and the food goes back to the heat.
 */
function isAwaitingAlert(process: HubProcess): boolean {
  const { cooking_state_notifications: cookingStateNotifications, state_notification } = process;
  const notificationId = state_notification?.notification_id;
  const current = getCookingNotification({ notificationId, cookingStateNotifications });
  return !!current && getAlertTemperature(current) !== undefined && !hasPassedAlert(process, current);
}

/**
 * Whether a hub has closed a cook by itself after its removal alert, because its timer ran out or it lost power. If
 * not, someone has ended the cook, and knows where the food is.
 */
export function wasClosedByHub(
  { deviceId = '', timestamp = 0, state_notification }: HubProcess,
  now: number,
): boolean {
  const closesAt = timestamp + (state_notification?.remaining_time ?? 0) * 1000;
  return closesAt < now + HUB_REPORT_INTERVAL_MS || !!findReportGap(deviceId, now, timestamp);
}

/**
 * Keeps a summary of food that is done, so that the user still finds it when the hub no longer has the cook
 * (`isForgotten`). As long as the hub has the cook, food counts as done only if it is off the heat.
 */
export function* keepSummaryAtEnd(sessionId: SessionId, isForgotten = false) {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process?.probe_address) return;
  // No summary while a recipe cooks, because its own page shows the progress.
  if (process.type === COOKING_CATEGORY.GUIDED_COOKING && !isForgotten) return;
  const hasSummary = !!(yield* select(sessionDetailBySessionIdSelector, { sessionId }))?.showCookSummary;
  if (hasSummary && isAwaitingAlert(process)) {
    const session = { showCookSummary: false, internalTemp: undefined };
    yield* put(actions.updateSessionDetail({ sessionId, session }));
  }
  if (hasSummary) return;
  const now = Date.now();
  const hasEnded = isForgotten ? hasAllRules(process) && wasDoneWhenDeleted(process) : isDone(process);
  if (!hasEnded && !hasRested(process, now)) return;
  const { remove_temp: removeTemp, resting_time: restingMinutes } =
    (yield* select(recordedDataSelector, { recordedDataId: String(sessionId) })) ?? {};
  const summaryData = { process, probeAddress: process.probe_address, removeTemp, restingMinutes, now };
  const isOnHeat = isForgotten && wasClosedByHub(process, now) && (yield* select(isLeftOnHeat, process));
  yield* put(
    actions.updateSessionDetail({
      sessionId,
      session: { ...getCookSummary(summaryData), ...(isOnHeat && { isOnHeat }) },
    }),
  );
}

function* recordHubCook(sessionId: SessionId, process: HubProcess) {
  const { deviceId, probe_address, createdAt } = process;
  const data = { ...getRecordedDataParams(process), internal_temp: yield* readFirstTemp(sessionId, process) };
  // Prefer the type of connection that was stored at the start of the cook. The phone may have been in the background
  // since, and be connected differently now.
  const known = yield* select(recordedDataSelector, { recordedDataId: String(sessionId) });
  const connectivityType =
    known?.connectivityType ?? (deviceId ? yield* checkConnectivity({ deviceId }) : undefined);
  yield* record(sessionId, connectivityType ? { ...data, connectivityType } : data);
  if (probe_address) yield* removeSummaries(sessionId, probe_address);
  // A cook that reappears keeps the time when it was first reported.
  const detail = yield* select(sessionDetailBySessionIdSelector, { sessionId });
  if (detail?.createdAt) return;
  const session = { ...detail, createdAt: new Date(createdAt ?? Date.now()).toISOString() };
  yield* put(actions.addSessionDetail({ sessionId, session }));
}

export function* startProcess({ payload }: ReturnType<typeof actions.startProcess>) {
  const sessionId = payload.sessionId ?? payload.data?.state.session_id;
  if (!sessionId) return;
  const process = { ...payload, createdAt: payload.createdAt ?? Date.now() };
  yield* put(actions.startProcessSuccess({ sessionId, processObj: process }));

  const { model_number: model = '', cookingSessions } = process;
  const ovenProbe = cookingSessions?.[0]?.settings?.probe?.probe_address;
  if (smartToafTypes.includes(model) && ovenProbe) {
    yield* record(sessionId, {
      internal_temp: yield* readFirstTemp(sessionId, { probe_address: ovenProbe }),
    });
  }
  if (thermometerTypes.includes(model)) yield* recordHubCook(sessionId, process);
}

async function clearNotificationsOf(sessionId: string) {
  const displayed = await notifications.getDisplayed();
  const ids = displayed.filter(({ data }) => data?.groupId === sessionId).map(({ id }) => id);
  if (ids.length > 0) {
    await notifications.cancelDisplayed(ids);
    await notifications.setBadgeCount((await notifications.getDisplayed()).length);
  }
  await cancelTriggerNotification(sessionId);
}

export function* deleteCookData(sessionId: SessionId) {
  yield* put(actions.deleteProcessInstructions(sessionId));
  yield* put(deviceActionCreators.deregisterAllRecordedDataById({ id: String(sessionId) }));
}

/**
 * Removes the notifications of a lost cook when the user opens the app. Until then, they remind the user of the food.
 */
function* clearOnceSeen(sessionId: SessionId, clear: typeof clearNotificationsOf) {
  yield* call(waitForForeground);
  const hasReturned = !!(yield* select(uniqueProcessSelector, { processId: sessionId }));
  if (!hasReturned) yield* call(clear, String(sessionId));
}

/** Deletes the record of a cook, and removes the cook's notifications and live activity. */
export function* deleteRecord(
  removal: ReturnType<typeof actions.removeProcess>['payload'],
  process: CookProcess | undefined,
) {
  const { sessionId, userIntended = false, isAwaited, isAlarming, isDone } = removal;
  const hasSummary = !!(yield* select(sessionDetailBySessionIdSelector, { sessionId }))?.showCookSummary;
  yield* put(actions.removeProcessSuccess({ sessionId, userIntended }));
  if (userIntended && !isAwaited) yield* deleteCookData(sessionId);
  // Keep the notification that the food is done. A few minutes later, the hub closes the cook, and the user may not
  // have seen the notification by then.
  const isUnread = !userIntended && (hasSummary || isDone);
  const clear = isUnread ? cancelTriggerNotification : clearNotificationsOf;
  if (isAlarming) yield* spawn(clearOnceSeen, sessionId, clear);
  else yield* call(clear, String(sessionId));
  const activityId = getLiveActivityId(sessionId, process);
  if (activityId) yield* call(liveActivities.end, activityId);
}

/**
 * How long an appliance may still report a cook that was ended, in ms. Such a report was sent before the appliance
 * received the command, or comes over its other connection.
 */
const ECHO_MS = 10_000;

/**
 * Removes the mark that this phone has ended a cook, if the appliance still reports the cook when the command has
 * failed. If the cook ends later, that has another reason.
 */
export function* clearCancellation({
  device,
  session,
  // Over Bluetooth, most reports of a hub are about a single cook.
  sessions = session && [session],
}: DecodedApplianceReport): SagaGenerator<void> {
  for (const sessionId of listReportedCookIds({ device, sessions }) ?? []) {
    const { cancelledAt } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
    if (!cancelledAt || Date.now() - cancelledAt < COMMAND_LIMIT_MS) continue;
    yield* put(actions.updateUniqueProcess({ sessionId, process: { cancelledAt: undefined } }));
  }
}

/**
 * Allows a recipe's next cook to appear after the user has ended one. All cooks of a recipe share one id, and another
 * phone may send the next: the oven then heats again.
 */
export function* allowNextCook({ deviceId, sessionId }: { deviceId: string; sessionId: string }) {
  const device = yield* select(deviceSelector, { deviceId });
  const hasEnded = (report: Parameters<typeof listReportedCookIds>[0]) =>
    listReportedCookIds(report)?.includes(sessionId) === false;
  const { isOver } = yield* race({
    isOver: call(function* () {
      if (!hasEnded({ device }))
        yield* takePayload(actions.notify, (report) => report.deviceId === deviceId && hasEnded(report));
      yield* delay(ECHO_MS);
      return true;
    }),
    // The other removal then has its own worker. Removals after a report of the appliance have none.
    isEndedAgain: takePayload(
      actions.removeProcess,
      (again) => !!again.userIntended && String(again.sessionId) === sessionId,
    ),
  });
  if (isOver) yield* put(actions.undoProcessDeletion(sessionId));
}

/**
 * Removes the cooks of an appliance that leaves the account, and the summaries of its probes. Cooks that continue
 * reappear if the appliance comes back. The record of a recipe stays until the recipe is ended.
 */
export function* clearAllProcessesByDeviceId(deviceId: string, probeAddresses: readonly string[]) {
  for (const address of probeAddresses) yield* removeSummaries('', address);
  const processes = yield* select(uniqueProcessesSelector);
  for (const [sessionId, process] of Object.entries(processes)) {
    if (process.deviceId !== deviceId) continue;
    const ended = { inSession: false, applianceSession: undefined, cookingSessions: undefined };
    yield* put(
      process.guidedId
        ? actions.updateUniqueProcess({ sessionId, process: ended })
        : actions.removeProcess({ sessionId }),
    );
  }
}

export function* clearFinishedProcessesInstructions() {
  const processes = yield* select(uniqueProcessesSelector);
  for (const sessionId of Object.keys(yield* select(uniqueProcessesInstructionsSelector))) {
    if (!processes[sessionId]) yield* put(actions.deleteProcessInstructions(sessionId));
  }
}

/**
 * Returns the ids of cooks whose data are still needed:
 * - They run, or wait for the Start button.
 * - They belong to a recipe.
 * - Their card says that the food is done.
 * - They have an alert that wasn't shown yet.
 */
function listPresentCooks(state: RootState): Set<string> {
  const processes = Object.entries(uniqueProcessesSelector(state));
  const summaries = Object.entries(sessionDetailsSelector(state)).filter(
    ([, detail]) => detail.showCookSummary,
  );
  return new Set([
    ...processes.flatMap(([id, { sessionId, guidedId }]) => [id, String(sessionId), String(guidedId)]),
    ...summaries.map(([id]) => id),
    ...pendingAlertsSelector(state).map(({ sessionId }) => sessionId),
    ...Object.keys(guidedSessionsSelector(state)),
    ...Object.keys(uniqueDevicesSelector(state)).flatMap((deviceId) =>
      getCurrentCookIds(state, { deviceId }),
    ),
  ]);
}

/**
 * Deletes the stored data of past cooks. This runs when the app starts, because open pages may show these data until
 * then.
 */
export function* deletePastCookData() {
  const present = yield* select(listPresentCooks);
  const details = yield* select(sessionDetailsSelector);
  const now = Date.now();
  // Keep the data of recent cooks. Some were sent just before the app was closed and may run without a report. Others
  // reappear because their appliance has refused to end them.
  const isYoung = (id: string, sentAt: number | undefined) =>
    now - (sentAt ?? Date.parse(details[id]?.createdAt ?? '')) <= DAY_MS;
  const ids = Object.entries(yield* select(allRecordedDataSelector))
    .filter(([id, { sentAt }]) => !present.has(id) && !isYoung(id, sentAt))
    .map(([id]) => id);
  if (ids.length > 0) yield* put(deviceActionCreators.deregisterRecordedDataOfCooks({ ids }));
}
