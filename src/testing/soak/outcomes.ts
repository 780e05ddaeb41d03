import { isAnyOf } from '@reduxjs/toolkit';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { selectSession } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import { CookOutcome } from '@/state/process/cookOutcome';
import { getCookOwner } from '@/state/process/cookOwner';
import type { RootState } from '@/state/slices';
import type { Fields } from '../../../simulator/appliances/appliance';
import type { Home } from './homeSimulation';
import { type Appliance, listCooks, type RealCook } from './places';

/** How the phone's owner cooks: manually, with a recipe in the format `RecipeDocument`, or with another recipe. */
type CookMode = 'manual' | 'document' | 'recipe';

/** For one outcome of a cook: who must get an alert, and which alerts are true. */
interface ExpectedAlerts {
  /** Ways to cook that need an alert, because the user may not notice the outcome otherwise. */
  requiredFor: readonly CookMode[];
  codes: readonly string[];
}

const recipes: readonly CookMode[] = ['document', 'recipe'];
const noAlerts: ExpectedAlerts = { requiredFor: [], codes: [] };
/** Codes of the alerts that are true for every outcome, because they only say that it is unclear. */
const unclearCodes = ['cook_unclear', 'step_unclear'];
const stoppedCodes = ['cook_stopped', 'step_stopped', 'gc_unlink_error', 'th_gc_terminated_no_session'];
const powerCutCodes = ['cook_interrupted', 'power_lost'];

const alertsByOutcome: Readonly<Record<CookOutcome, ExpectedAlerts>> = {
  [CookOutcome.NotBegun]: noAlerts,
  // No alert is needed. The app may say that the outcome is unclear if it was offline until the oven had removed the
  // cook.
  [CookOutcome.Done]: { requiredFor: [], codes: unclearCodes },
  // No alert is needed, because the oven shows the reason.
  [CookOutcome.StoppedByAppliance]: { requiredFor: [], codes: unclearCodes },
  [CookOutcome.EndedHere]: noAlerts,
  // Only recipes need an alert. Whoever ends a manual cook is standing at the appliance.
  [CookOutcome.Ended]: { requiredFor: recipes, codes: [...stoppedCodes, ...unclearCodes] },
  [CookOutcome.Replaced]: {
    requiredFor: recipes,
    codes: ['cook_replaced', 'step_replaced', ...stoppedCodes, ...unclearCodes],
  },
  // A cook with the mode "recipe" needs no alert, because the recipe's page shows that the access has ended.
  [CookOutcome.AccessOver]: { requiredFor: ['manual', 'document'], codes: ['access_ended'] },
  [CookOutcome.Lost]: { requiredFor: ['manual', ...recipes], codes: [...powerCutCodes, ...unclearCodes] },
  // The phone was offline when the cook ended, so it may report any of these, whatever the outcome was.
  [CookOutcome.Unknown]: { requiredFor: [], codes: [...powerCutCodes, ...unclearCodes, 'access_ended'] },
};

const allAlertCodes = new Set(Object.values(alertsByOutcome).flatMap(({ codes }) => codes));

/** Outcome of a cook that somebody ends, by its stage. Undefined if the outcome depends on who ended it. */
const outcomeByStage: Readonly<Record<RealCook['stage'], CookOutcome | undefined>> = {
  waiting: CookOutcome.NotBegun,
  cooking: undefined,
  failed: CookOutcome.StoppedByAppliance,
  over: CookOutcome.Done,
};

/**
 * Outcomes after which the food wasn't done. If the phone then finds another cook on the appliance, it may report that
 * the other cook has replaced this one.
 */
const replaceable: readonly CookOutcome[] = [
  CookOutcome.Ended,
  CookOutcome.Lost,
  CookOutcome.StoppedByAppliance,
];

/**
 * Remaining time of a cook in seconds. If less is left, the cook may seem to have ended normally when its appliance is
 * back online, so no alert is needed.
 */
const NEARLY_DONE_SEC = 300;

/** Whether one of this phone's guided recipes uses the appliance's cook. */
const isOfRecipe = ({ GuidedCooking }: RootState, deviceId: string, cookId: string): boolean =>
  Object.entries(GuidedCooking.guidedSessions).some(([guidedId, { connectedDevices }]) => {
    const linked = connectedDevices?.[deviceId];
    return !!linked && [guidedId, String(linked.sessionId)].includes(cookId);
  });

/**
 * Returns how the phone's owner cooks this. Undefined if nobody follows the cook on this phone, or the phone doesn't
 * know it yet.
 */
function getCookMode(
  state: RootState,
  { id: deviceId, kind }: Appliance,
  cookId: string,
): CookMode | undefined {
  const { Device, Process } = state;
  const process = Process.uniqueProcesses[cookId];
  const { state: ovenState } = process?.applianceSession ?? {};
  const { session_id, operating_state } = Device.uniqueDevices[deviceId]?.state ?? {};
  // Whether the phone has received that somebody has started the cook.
  const isStartKnown = {
    cooker: () => String(session_id) === cookId && operating_state !== OPERATING_STATE.PENDING_COOKING,
    oven: () => ovenState !== undefined && ovenState !== ApplianceSessionState.ATTENDED_BLOCK,
    hub: () => process?.deviceId === deviceId,
  };
  if (kind === 'dehydrator' || !isStartKnown[kind]()) return undefined;
  if (isDocumentCook(process)) return process.guidedId ? 'document' : undefined;
  if (isOfRecipe(state, deviceId, cookId)) return 'recipe';
  return process && getCookOwner(state, { deviceId, sessionId: cookId }) === 'phone' ? 'manual' : undefined;
}

const idleCookerStates: readonly number[] = [
  OPERATING_STATE.STANDBY,
  OPERATING_STATE.SLEEP,
  OPERATING_STATE.ERROR,
];

/** Returns the ids of an oven's or cooker's cooks from its report. Undefined if the report is about something else. */
export function listReportedCooks({
  device_state,
  cooking_sessions = [],
  state,
}: DeviceRecord): string[] | undefined {
  if (device_state !== undefined) return cooking_sessions.map(({ session_id }) => String(session_id));
  if (state?.operating_state === undefined) return undefined;
  // Ignore the id that an idle cooker reports, which is that of its last cook.
  return idleCookerStates.includes(state.operating_state) ? [] : [String(state.session_id)];
}

interface FollowedCook extends RealCook {
  /** When the phone could first know of the cook, in ms. */
  since: number;
  /**
   * Error that the cooker already had before this cook. If the cook ends with the same error, the phone sees no change.
   */
  oldError: number;
  /** When the food should be done, according to the latest report on the phone. */
  plannedAt?: number;
  mode?: CookMode;
  /**
   * Whether the food was already done when the cook started. The phone may take it for the previous food, and wait for
   * the next.
   */
  wasDoneAtStart: boolean;
}

interface EndedCook extends FollowedCook {
  appliance: Appliance;
  outcome: CookOutcome;
  at: number;
  /** Whether another user has ended the cook or taken over its appliance. */
  isByOthers: boolean;
  /** When the phone first received the appliance's state after the end of the cook. */
  endReportedAt?: number;
  /** Whether the phone has alerted the user to the end of the cook. */
  isAlerted?: boolean;
  isChecked?: boolean;
}

/** Returns the error of a cooker, which stays until somebody has fixed it. */
const readError = (appliance: Appliance) => (appliance.kind === 'cooker' ? appliance.error : 0);

/**
 * If a cook ends within this time after its appliance has connected or disconnected, the phone can't know whether the
 * appliance itself has lost the cook.
 */
const RETURN_MS = 30_000;

/** A connected phone receives the end of a cook within this time. */
const REPORT_MS = 10_000;

/** The phone may need this long to find out how a cook ended before it alerts the user. */
const OUTCOME_QUERY_MS = 15_000;

/** No alert is needed if the user ended the recipe this shortly before or after its appliance lost the cook. */
const USER_END_WINDOW_MS = 15_000;

const timeOf = (at: number) => new Date(at).toISOString().slice(11, 19);

/** No alert is needed this long after the food should have been done. */
const ALERT_RELEVANCE_MS = 6 * 3600_000;

/** An alert comes at most this long after the end of its cook. */
const MAX_ALERT_DELAY_MS = 24 * 3600_000;

/** Records how each cook really ends, and compares that with the app's alerts. */
export function createOutcomeCheck(home: Home) {
  const { getState, onAction, onStart, onUserAction, hubs, ovens, cookers, now, sleeps } = home;
  const appliances: Appliance[] = [...hubs, ...ovens, ...cookers];
  const followedCooks = new Map<Appliance, FollowedCook[]>();
  let endedCooks: EndedCook[] = [];
  const falseAlerts: string[] = [];
  /** When this phone's users asked the app to end a cook, by the cook's id. */
  const cookEndRequestedAt = new Map<string, number>();
  /** When this phone's users asked the app to end a recipe, by its appliance's id. */
  const recipeEndRequestedAt = new Map<string, number>();
  /** When an appliance last connected or disconnected, by its id. */
  const connectionChangedAt = new Map<string, number>();
  /** Appliances that the phone has access to. A friend's appliance keeps cooking after it is no longer shared. */
  const accessible = new Set<Appliance>();
  let areOthersActing = false;
  let isChanging = false;

  const hasAccess = ({ id }: Appliance) => id in getState().Device.uniqueDevices;

  function updateCooks(appliance: Appliance) {
    const before = followedCooks.get(appliance) ?? [];
    const cooks = listCooks(appliance).map((cook) => {
      // Treat a cook that waits for its Start button as new, even if its id is known: a recipe sends a repeated step
      // with the same id.
      const last = cook.stage === 'waiting' ? undefined : before.find(({ id }) => id === cook.id);
      const { mode, since = now(), oldError = readError(appliance), plannedAt } = last ?? {};
      const wasDoneAtStart = last?.wasDoneAtStart ?? (appliance.kind === 'hub' && cook.left === 0);
      if (!hasAccess(appliance)) return { ...cook, since: now(), oldError, wasDoneAtStart };
      const currentMode = last && (getCookMode(getState(), appliance, cook.id) ?? mode);
      return { ...cook, mode: currentMode, since, oldError, plannedAt, wasDoneAtStart };
    });
    followedCooks.set(appliance, cooks);
    return { before, cooks };
  }

  /** Records which cooks have ended, and which ones have replaced them. */
  function recordEndedCooks(appliance: Appliance, getOutcome: (cook: RealCook) => CookOutcome) {
    const { before, cooks } = updateCooks(appliance);
    const isNoLongerLent = !hasAccess(appliance) && accessible.delete(appliance);
    if (hasAccess(appliance)) accessible.add(appliance);
    for (const cook of before) {
      const isRunning = cooks.some(({ id }) => id === cook.id);
      if (isRunning && !isNoLongerLent) continue;
      const stage = cook.wasDoneAtStart ? 'cooking' : cook.stage;
      const outcome = outcomeByStage[stage] ?? (isRunning ? CookOutcome.AccessOver : getOutcome(cook));
      console.log('A cook is over:', { deviceId: appliance.id, outcome, ...cook });
      // Expect no alert for earlier cooks at this place whose end the phone hasn't received. The phone only learns of
      // the latest failure.
      if (outcome === CookOutcome.StoppedByAppliance) {
        for (const end of endedCooks) end.isAlerted ||= end.place === cook.place && !end.endReportedAt;
      }
      const endReportedAt = isRunning ? now() : undefined;
      endedCooks.push({ ...cook, appliance, outcome, at: now(), isByOthers: areOthersActing, endReportedAt });
    }
    // Continue only if another user has acted. Users who start the next cook on this phone have seen how the last one
    // ended.
    if (!areOthersActing) return;
    for (const { id, place } of cooks.filter((cook) => !before.some((other) => other.id === cook.id))) {
      const last = endedCooks.findLast((end) => end.place === place);
      // If the phone hasn't received how the last cook ended, it only learns of the new one. The last cook then seems
      // to have been replaced.
      if (last && replaceable.includes(last.outcome) && last.id !== id && !last.endReportedAt) {
        last.outcome = CookOutcome.Replaced;
      }
    }
  }

  const endedByItself = () => CookOutcome.Done;
  const endedByUsers = () => (areOthersActing ? CookOutcome.Ended : CookOutcome.EndedHere);
  const endedByPowerCut = () => CookOutcome.Lost;

  /** Records which users or failures end the appliance's cooks. */
  function recordCauses(appliance: Appliance) {
    // Treat the cook as stopped by the appliance only if this change sets an error. An error from before the cook
    // started doesn't end it.
    const endedAtAppliance = ({ error }: Fields) => (error ? CookOutcome.StoppedByAppliance : endedByUsers());
    const watchMethod = <Values extends unknown[]>(
      method: (...values: Values) => void,
      getOutcome: (...values: Values) => CookOutcome,
    ) =>
      function change(...values: Values) {
        if (isChanging) return method.apply(appliance, values);
        recordEndedCooks(appliance, endedByItself);
        isChanging = true;
        try {
          method.apply(appliance, values);
        } finally {
          isChanging = false;
        }
        recordEndedCooks(appliance, () => getOutcome(...values));
      };
    appliance.take = watchMethod(appliance.take, endedByUsers);
    appliance.handle = watchMethod(appliance.handle, endedAtAppliance);
    appliance.cutPower = watchMethod(appliance.cutPower, endedByPowerCut);
  }
  for (const appliance of appliances) recordCauses(appliance);

  function watch() {
    for (const appliance of appliances) recordEndedCooks(appliance, endedByItself);
  }

  onUserAction((action) => {
    if (processActionCreators.endCook.match(action))
      cookEndRequestedAt.set(String(action.payload.sessionId), now());
    else if (isAnyOf(guidedCookingV2Actions.cancelCook, guidedCookingV2Actions.endSession)(action)) {
      cookEndRequestedAt.set(selectSession(getState())?.id ?? '', now());
    } else if (guidedCookingActions.deleteGuidedSession.match(action)) {
      recipeEndRequestedAt.set(currentDeviceIdSelector(getState(), action.payload), now());
    }
  });
  /** Whether the user wanted the cook to end. If the command was lost, somebody else may have ended it. */
  const wasEndedByUser = ({ id, since, appliance, at }: EndedCook) =>
    (cookEndRequestedAt.get(id) ?? 0) >= since ||
    Math.abs(at - (recipeEndRequestedAt.get(appliance.id) ?? 0)) < USER_END_WINDOW_MS;

  onStart(({ isSudden, storedUntil }) => {
    // Whether the phone switched off suddenly before it had stored whose cook this is.
    const isOwnerUnknown = ({ since }: FollowedCook) => isSudden && since > storedUntil;
    for (const cook of [...endedCooks, ...[...followedCooks.values()].flat()])
      if (isOwnerUnknown(cook)) cook.mode = undefined;
    // Expect no alert for steps that the recipe's page offers again. The user sees that when the app opens.
    for (const { connectedDevices = {}, lostStep } of Object.values(
      getState().GuidedCooking.guidedSessions,
    )) {
      if (lostStep === undefined) continue;
      for (const end of endedCooks) end.isAlerted ||= end.appliance.id in connectedDevices;
    }
  });

  const checkedAlerts = new Set<string>();

  /** Records when the food should be done, as the phone knows it from a report. */
  function recordPlannedEnds(deviceId: string, cooks: readonly string[]) {
    const applianceCooks = [...followedCooks].flatMap(([{ id }, itsCooks]) =>
      id === deviceId ? itsCooks : [],
    );
    for (const cook of applianceCooks.filter(({ id }) => cooks.includes(id))) {
      const remainingSec = cook.estimateRemainingSec ? cook.estimateRemainingSec() : cook.left;
      cook.plannedAt = remainingSec === undefined ? undefined : now() + remainingSec * 1000;
    }
  }

  /** Records when the phone received that cooks have ended. A report sent before the end still contains the cook. */
  function recordReportedEnds(deviceId: string, cooks: readonly string[]) {
    const reportedEnds = endedCooks.filter(
      ({ appliance, id }) => appliance.id === deviceId && !cooks.includes(id),
    );
    for (const end of reportedEnds) end.endReportedAt ??= now();
  }

  function checkAlert(code: string, deviceId: string) {
    // Record the latest ends of cooks first, because the alert may be about something that happened a moment ago.
    watch();
    // If the alert names no appliance, it may be about any. A recipe has no appliance id if the phone switched off
    // before storing it.
    const candidates = endedCooks.filter(({ appliance }) => !deviceId || appliance.id === deviceId);
    for (const end of candidates) end.isAlerted = true;
    const isReportedLate = ({ at, endReportedAt }: EndedCook) =>
      !endReportedAt ||
      endReportedAt - at > REPORT_MS ||
      at - (connectionChangedAt.get(deviceId) ?? 0) < RETURN_MS;
    // Whether a cooker's error was fixed before the phone reconnected. The user then finds an ended cook without a
    // reason.
    const isErrorFixed = ({ outcome, appliance, oldError }: EndedCook) =>
      outcome === CookOutcome.StoppedByAppliance &&
      appliance.kind === 'cooker' &&
      [0, oldError].includes(appliance.error);
    // Whether somebody else has taken over a cooker that was still venting or keeping a recipe's food warm. The recipe
    // can't continue then.
    const isTakenOver = ({ outcome, appliance, isByOthers }: EndedCook) =>
      outcome === CookOutcome.Done && appliance.kind === 'cooker' && isByOthers;
    // Whether the appliance was faster than the phone expected. The phone then finds another cook before the food
    // should have been done.
    const isEarly = ({ outcome, appliance, id, place, plannedAt = 0 }: EndedCook) =>
      outcome === CookOutcome.Done &&
      now() < plannedAt &&
      listCooks(appliance).some((cook) => cook.place === place && cook.id !== id);
    const isTrue = (end: EndedCook) =>
      [
        end.outcome,
        ...(isEarly(end) ? [CookOutcome.Replaced] : []),
        ...(isReportedLate(end) ? [CookOutcome.Unknown] : []),
        ...(isErrorFixed(end) || isTakenOver(end) ? [CookOutcome.Ended] : []),
      ].some((outcome) => alertsByOutcome[outcome].codes.includes(code));
    if (candidates.some(isTrue)) return;
    const realOutcomes =
      candidates
        .slice(-5)
        .map(({ id, outcome }) => `${id} was ${outcome}`)
        .join(', ') || 'nothing has ended';
    falseAlerts.push(`The phone tells "${code}" of ${deviceId} at ${timeOf(now())}, where ${realOutcomes}`);
  }

  onAction((action) => {
    if (deviceActionCreators.updateDevice.match(action)) {
      const { deviceId, device } = action.payload;
      const known = getState().Device.uniqueDevices[deviceId];
      const hasMoved = (['is_wifi_connected', 'is_bt_connected'] as const).some(
        (link) => device?.[link] !== undefined && !device[link] !== !known?.[link],
      );
      if (hasMoved) connectionChangedAt.set(deviceId, now());
      const cooks = device && listReportedCooks(device);
      if (!cooks) return;
      recordPlannedEnds(deviceId, cooks);
      recordReportedEnds(deviceId, cooks);
    } else if (processActionCreators.notify.match(action)) {
      const { deviceId, session, sessions } = action.payload;
      const ids = sessions?.map(({ session_id }) => String(session_id));
      // If the report contains only one cook, it is from a hub over Bluetooth, which reports its cooks one by one.
      recordPlannedEnds(deviceId, ids ?? [String(session?.session_id)]);
      if (ids) recordReportedEnds(deviceId, ids);
    } else if (globalErrorActionCreators.processErrorMessage.match(action)) {
      const { code, deviceId = '', removeFlag, newsUntil } = action.payload;
      // Ignore alerts that were checked before. After a start the app repeats those that weren't read.
      const alertKey = `${code} ${deviceId} ${newsUntil}`;
      if (removeFlag || !allAlertCodes.has(code) || checkedAlerts.has(alertKey)) return;
      checkedAlerts.add(alertKey);
      checkAlert(code, deviceId);
    }
  });

  /** Whether the user still follows the cook. Users who have ended its recipe need no alert. */
  const isFollowed = ({ id, mode, appliance }: EndedCook): boolean => {
    if (mode === 'manual') return true;
    if (mode === 'document') return !!getState().Process.uniqueProcesses[id]?.guidedId;
    return isOfRecipe(getState(), appliance.id, id);
  };

  /**
   * Returns when the phone has found out how a cook ended. To do so, it queries the appliance and the cloud, and it may
   * fall asleep before they respond.
   */
  const getOutcomeKnownAt = (reportedAt: number) =>
    sleeps.find(({ from }) => from >= reportedAt && from < reportedAt + OUTCOME_QUERY_MS)?.until ??
    reportedAt;

  /** Whether the phone must have alerted its owner to the end of this cook. */
  function isAlertRequired(end: EndedCook): boolean {
    const {
      appliance,
      outcome,
      mode,
      at,
      endReportedAt,
      left = Infinity,
      plannedAt = at + left * 1000,
      place,
    } = end;
    if (!mode || !alertsByOutcome[outcome].requiredFor.includes(mode) || !endReportedAt) return false;
    if (wasEndedByUser(end) || !isFollowed(end)) return false;
    // Expect no alert if the food should already have been done when the phone found out, because the phone can't know
    // that it wasn't. Manual cooks in ovens count as done a little earlier, because users take out food that looks
    // done.
    const knownAt = getOutcomeKnownAt(endReportedAt);
    const earlySec = appliance.kind === 'oven' && mode === 'manual' ? NEARLY_DONE_SEC : 0;
    if (left <= NEARLY_DONE_SEC || knownAt >= at + (left - earlySec) * 1000) return false;
    if (knownAt >= plannedAt + ALERT_RELEVANCE_MS) return false;
    return outcome === CookOutcome.AccessOver || !listCooks(appliance).some((cook) => cook.place === place);
  }

  return {
    runAsOthers(action: () => void) {
      areOthersActing = true;
      action();
      areOthersActing = false;
    },
    watch,
    /** Returns the false alerts and the missing ones. */
    listWrongAlerts(): string[] {
      watch();
      const uncheckedCooks = endedCooks.filter(({ isChecked }) => !isChecked);
      for (const end of uncheckedCooks) end.isChecked = true;
      endedCooks = endedCooks.filter(({ at }) => now() - at < MAX_ALERT_DELAY_MS);
      const missingAlerts = uncheckedCooks
        .filter((end) => !end.isAlerted && isAlertRequired(end))
        .map(
          ({ id, appliance, outcome, mode, at }) =>
            `The cook ${id} (${mode}) of ${appliance.id} was ${outcome} at ${timeOf(at)}, but the user wasn’t informed`,
        );
      return [...falseAlerts.splice(0), ...missingAlerts];
    },
  };
}
