import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { getTotalCookingSec, hasNoTimeLeft } from '@/devices/cooks/ovenEnd';
import { findReportGap, type ReportGap } from '@/devices/reconnections';
import type { SessionId } from '@/state/device/cookReports';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { type ExpectedEnd, hasRemovalAlertFired, wasDoneWhenDeleted } from '@/state/process/cookEnd';
import { CookOutcome } from '@/state/process/cookOutcome';
import { getCookOwner, getCurrentCookIds } from '@/state/process/cookOwner';
import { findFalseAlert } from '@/state/process/hubAlerts';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookerProcess, CookProcess, HubProcess, OvenProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { getExpectedCookEnd } from './expectedEnd';
import { isRecipeCookOnThisPhone, wasClosedByHub } from './lifecycle';

export interface GoneCook {
  sessionId: SessionId;
  /** Record of the cook as of the appliance's last report about it. */
  process: CookProcess;
  /** Whether the food got hot enough, according to the cloud's measurements. Set after the cloud has answered. */
  wasHot?: boolean;
  /**
   * Id of the cook that had replaced this one when the phone noticed its end. Undefined if there was none. Cooks that
   * began later are not the reason for the end.
   */
  successor?: string | undefined;
  /** Outcome that was decided when the phone noticed the end. */
  outcome?: CookOutcome;
}

const { ATTENDED_BLOCK, KEEP_WARM, DONE, ERROR } = ApplianceSessionState;

const ovenEnds: Readonly<Record<string, CookOutcome | undefined>> = {
  [ATTENDED_BLOCK]: CookOutcome.NotBegun,
  [KEEP_WARM]: CookOutcome.Done,
  [DONE]: CookOutcome.Done,
  [ERROR]: CookOutcome.StoppedByAppliance,
};

function readOven({ applianceSession, cookingSessions = [] }: OvenProcess): CookOutcome | undefined {
  const { state = ATTENDED_BLOCK } = applianceSession ?? {};
  const [cook] = cookingSessions;
  const isDone = cook?.state === SessionCookingState.COMPLETE || hasNoTimeLeft(cook);
  return ovenEnds[state] ?? (isDone ? CookOutcome.Done : undefined);
}

const cookerEnds: Readonly<Record<number, CookOutcome | undefined>> = {
  [OPERATING_STATE.PENDING_COOKING]: CookOutcome.NotBegun,
  [OPERATING_STATE.RELEASE_PRESSURE]: CookOutcome.Done,
  [OPERATING_STATE.KEEP_WARM]: CookOutcome.Done,
  [OPERATING_STATE.DONE]: CookOutcome.Done,
};

function readCooker({ lastWord, data }: CookerProcess): CookOutcome | undefined {
  const { operatingState = -1 } = lastWord ?? {};
  // Whether the user only wanted to keep food warm. In all other cases, a cooker that keeps the food warm has finished
  // the cook.
  const isKeepWarmCook = data?.state.cooking_method === COOKING_METHOD.KEEP_WARM;
  return isKeepWarmCook && operatingState === OPERATING_STATE.KEEP_WARM
    ? undefined
    : cookerEnds[operatingState];
}

/** Returns the outcome according to the appliance's last report. Undefined if the cook wasn't over by then. */
function getReportedOutcome(model: string, process: CookProcess): CookOutcome | undefined {
  if (smartToafTypes.includes(model)) return readOven(process);
  if (thermometerTypes.includes(model)) return wasDoneWhenDeleted(process) ? CookOutcome.Done : undefined;
  return readCooker(process);
}

/** How long food can safely stand in a cooker without heat, in ms. */
const SAFE_MS = 2 * 3600_000;

/**
 * Returns how long before its planned end an oven's cook may count as done, in ms. Users take food out as soon as it
 * looks done.
 */
const getEarlyMs = ({ cookingSessions }: OvenProcess): number =>
  Math.min(getTotalCookingSec(cookingSessions?.[0]) / 10, 300) * 1000;

interface Absence {
  gap: ReportGap;
  end: ExpectedEnd | undefined;
  /** Time in ms before its planned end from which a cook counts as done, if the phone was away. */
  earlyMs?: number;
  /**
   * Whether a recipe waits for the food, so that the food must really be done. For other cooks it is enough that their
   * time is over.
   */
  isAwaited: boolean;
}

/** Returns the outcome of a cook that ended during a gap in the appliance's reports, and wasn't done before. */
function resolveEndDuringGap({ gap, end, earlyMs = 0, isAwaited }: Absence, now: number): CookOutcome {
  if (gap.by === 'appliance' && (!end || end.at > now)) return CookOutcome.Lost;
  if (!end || end.at - earlyMs > now) return CookOutcome.Unknown;
  // Whether the appliance was online at the expected end. Then the cloud has notified the user.
  const wasNotifiedOfEnd = gap.by === 'phone' || end.at <= gap.lostAt;
  return wasNotifiedOfEnd && !end.isEstimate && !isAwaited ? CookOutcome.Done : CookOutcome.Unknown;
}

/**
 * Returns the outcome according to a cooker's current state. Undefined after a power failure, because the cooker has
 * lost its state then.
 */
function getOutcomeFromCookerState(
  { state = {}, status }: DeviceRecord,
  { lastWord }: CookerProcess,
): CookOutcome | undefined {
  const { operating_state, state_progress_percent: percent, gc_link } = state;
  if (operating_state === OPERATING_STATE.DONE || percent === 100) return CookOutcome.Done;
  // If the cooker reports an error that it didn't have before, it has stopped by itself.
  if (status?.operating_error && status.operating_error !== lastWord?.oldError)
    return CookOutcome.StoppedByAppliance;
  // If the cooker knows neither its progress nor its recipe, it had no power. A cooker that someone has stopped still
  // knows them.
  if (!percent && !gc_link) return undefined;
  return lastWord?.isEndless ? CookOutcome.Done : CookOutcome.Ended;
}

/** Returns the id of the cook that has replaced this one. On a hub, that is the cook with the same probe. */
export function findReplacingCookId(state: RootState, cook: GoneCook): string | undefined {
  if ('successor' in cook) return cook.successor;
  const { sessionId, process } = cook;
  const { deviceId, probe_address: probeAddress } = process;
  const others = getCurrentCookIds(state, { deviceId }).filter((id) => id && id !== String(sessionId));
  if (!thermometerTypes.includes(modelNumberSelector(state, { deviceId }))) return others[0];
  const processes = uniqueProcessesSelector(state);
  return others.find((id) => !!probeAddress && processes[id]?.probe_address === probeAddress);
}

/** Whether someone has pressed Start on a cooker that was still waiting for this when it last reported the cook. */
export function wasStartPressed(state: RootState, cook: GoneCook): boolean {
  const { operating_state, session_id, state_progress_percent } =
    deviceSelector(state, { deviceId: cook.process.deviceId })?.state ?? {};
  if (findReplacingCookId(state, cook) || (session_id && String(session_id) !== String(cook.sessionId)))
    return false;
  return operating_state === OPERATING_STATE.DONE || !!state_progress_percent;
}

/**
 * When a bake is done, an oven may report only that it is on standby. The last report about the bake is at most this
 * old then, in ms.
 */
const LAST_REPORT_MS = 5000;

const isClosedAfterFalseAlert = (process: HubProcess, now: number): boolean =>
  !!findFalseAlert(process) && !!process.state_notification?.remaining_time && wasClosedByHub(process, now);

/**
 * Decides what happened to a cook that its appliance no longer has. Use only this function for that. For a hub's cook
 * the outcome may be `Unknown` at first. Call the function again when the cloud has answered how hot the food got.
 */
export function resolveCookOutcome(state: RootState, cook: GoneCook, now: number): CookOutcome {
  const { process } = cook;
  const { deviceId = '', timestamp: lastReportAt, cancelledAt } = process;
  const device = deviceSelector(state, { deviceId });
  if (!device) return CookOutcome.AccessOver;
  if (cook.wasHot) return CookOutcome.Done;
  const model = modelNumberSelector(state, { deviceId });
  const isOfCooker = smartCookerTypes.includes(model);
  const reportedOutcome = getReportedOutcome(model, process);
  const isOld = isOfCooker && reportedOutcome === CookOutcome.NotBegun && wasStartPressed(state, cook);
  if (reportedOutcome && !isOld) return reportedOutcome;
  if (cancelledAt) return CookOutcome.EndedHere;
  const gap = findReportGap(deviceId, now, lastReportAt);
  const end = getExpectedCookEnd(state, process);
  const isOver = !!end && end.at <= now;
  const successor = findReplacingCookId(state, cook);
  // Done if the hub had alerted the user to take the food off the heat. They have done so, and didn't wait until it had
  // rested.
  if ((successor || !gap) && hasRemovalAlertFired(process)) return CookOutcome.Done;
  if (successor) {
    // If this cook's time was over, the other one only began after it, and hasn't replaced it.
    return gap && isOver ? resolveEndDuringGap({ gap, end, isAwaited: false }, now) : CookOutcome.Replaced;
  }
  const cookerOutcome = isOfCooker ? getOutcomeFromCookerState(device, process) : undefined;
  // Whether the food may have been done before someone stopped the cooker, which only kept it warm by then. For a
  // recipe, "ended" isn't certain enough in that case.
  const mayHaveBeenDone =
    cookerOutcome === CookOutcome.Ended && gap && isOver && isRecipeCookOnThisPhone(process);
  if (cookerOutcome && !mayHaveBeenDone) return cookerOutcome;
  const isOnTime = !!end && !end.isEstimate && end.at <= now + LAST_REPORT_MS;
  if (!gap && isOnTime && smartToafTypes.includes(model)) return CookOutcome.Done;
  if (!gap) return isClosedAfterFalseAlert(process, now) ? CookOutcome.Unknown : CookOutcome.Ended;
  // If the cooker has forgotten its cook before the expected end, it had no power, whether or not the phone was
  // offline, too.
  if (isOfCooker && !isOver) return CookOutcome.Lost;
  // If the cook was long, its outcome is unclear. The food may have stood without heat for hours, or someone may have
  // stopped the cooker just after it began to keep the food warm. The cooker's reports are the same in both cases.
  if (isOfCooker && end && end.at - (process.createdAt ?? end.at) > SAFE_MS) return CookOutcome.Unknown;
  return resolveEndDuringGap(
    { gap, end, earlyMs: getEarlyMs(process), isAwaited: isRecipeCookOnThisPhone(process) },
    now,
  );
}

/**
 * Adds what the phone knows when it notices the end of a cook: the outcome, and the cook that has replaced it. Both
 * could change until the appliance and the cloud have answered.
 */
export function captureCookOutcome<Cook extends GoneCook>(state: RootState, cook: Cook, now: number) {
  const successor = findReplacingCookId(state, cook);
  return { ...cook, successor, outcome: resolveCookOutcome(state, { ...cook, successor }, now) };
}

/**
 * Whether an appliance is still cooking something that was started on this phone. Guided recipes don't count, because
 * their own page informs the user.
 */
export function isCookingForThisPhone(state: RootState, deviceId: string): boolean {
  const model = modelNumberSelector(state, { deviceId });
  return getCurrentCookIds(state, { deviceId }).some((sessionId) => {
    const process = uniqueProcessSelector(state, { processId: sessionId }) ?? {};
    const hasPage = !!process.guidedId && !isDocumentCook(process);
    const isOurs = getCookOwner(state, { deviceId, sessionId }) === 'phone';
    return isOurs && !hasPage && !getReportedOutcome(model, process);
  });
}
