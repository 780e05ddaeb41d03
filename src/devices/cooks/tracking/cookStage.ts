import { smartCookerTypes, smartToafTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_ERROR, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { hasNoTimeLeft } from '@/devices/cooks/ovenEnd';
import type { SessionId } from '@/state/device/cookReports';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { hasLastFoodAlertFiredSelector } from '@/state/guidedCooking/thermometerSelectors';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { isDone } from '@/state/process/cookEnd';
import { CookOutcome } from '@/state/process/cookOutcome';
import { isCookingSomethingElse } from '@/state/process/cookOwner';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

/** Stage of a cook that a recipe sends to an appliance. */
export const CookStage = {
  NotSent: 'notSent',
  /** The appliance has the cook and waits for its Start button. */
  Waiting: 'waiting',
  Begun: 'begun',
  Over: 'over',
} as const;
export type CookStage = (typeof CookStage)[keyof typeof CookStage];

export interface CookStageDetails {
  stage: CookStage;
  /** Outcome of a cook that is over. */
  outcome?: CookOutcome;
  /** Whether the appliance is alerting the user. The alert stops when the user responds, or when the cook is ended. */
  isAlerting?: boolean;
}

const waiting: CookStageDetails = { stage: CookStage.Waiting };
const begun: CookStageDetails = { stage: CookStage.Begun };
const done: CookStageDetails = { stage: CookStage.Over, outcome: CookOutcome.Done };

interface Cook {
  deviceId: string | undefined;
  /** Id under which the appliance cooks for the recipe. */
  sessionId: SessionId | undefined;
}

function isCookingForOthers(state: RootState, { deviceId, sessionId }: Cook): boolean {
  const { guidedId = String(sessionId) } = uniqueProcessSelector(state, { processId: sessionId }) ?? {};
  return isCookingSomethingElse(state, { deviceId, guidedId });
}

/**
 * Whether an appliance hasn't reported anything since it accepted a cook. Its last report is then about another cook.
 */
export function isAwaitingFirstReport(state: RootState, cook: Cook): boolean {
  const { takenAt = 0 } = uniqueProcessSelector(state, { processId: cook.sessionId }) ?? {};
  return (deviceSelector(state, cook)?.state?.heardAt ?? 0) < takenAt;
}

/**
 * Returns the stage of a cook that the appliance has accepted, but not reported yet. `stage` comes from the appliance's
 * last report, which is usually about an earlier cook, so the new cook counts as waiting. Only "begun" may be about the
 * new cook, as its first report may come before the response to the command.
 */
const getStageBeforeReport = (stage: CookStageDetails | undefined): CookStageDetails =>
  stage === begun ? begun : waiting;

type Stages = Readonly<Record<string | number, CookStageDetails | undefined>>;

const ovenStages: Stages = {
  [ApplianceSessionState.DELAY_START]: begun,
  [ApplianceSessionState.PREHEAT]: begun,
  [ApplianceSessionState.PREHEAT_DONE]: begun,
  [ApplianceSessionState.COOKING]: begun,
  [ApplianceSessionState.PAUSE]: begun,
  [ApplianceSessionState.KEEP_WARM]: done,
  [ApplianceSessionState.DONE]: done,
};

function getOvenStage(state: RootState, cook: Cook): CookStageDetails | undefined {
  const { device_state, appliance_session } = deviceSelector(state, cook) ?? {};
  if (isAwaitingFirstReport(state, cook))
    return getStageBeforeReport(ovenStages[appliance_session?.state ?? '']);
  const [session] = uniqueProcessSelector(state, { processId: cook.sessionId })?.cookingSessions ?? [];
  if (session?.state === SessionCookingState.COMPLETE) return done;
  // If the probe was beside the food, the food isn't done, whatever the oven reports.
  if (session?.operating_error === OPERATING_ERROR.PROBE_OUTSIDE_FOOD) return undefined;
  const { COOKING, ERROR } = ApplianceSessionState;
  const isBusy = device_state === DeviceState.COOKING_SESSION_RUNNING && !isCookingForOthers(state, cook);
  // Return undefined if the oven isn't busy with this cook. An oven that has failed during its cook shows the error for
  // minutes, but accepts the next cook.
  if (!isBusy || appliance_session?.state === ERROR) return undefined;
  if (appliance_session?.state === COOKING && hasNoTimeLeft(session)) return { ...done, isAlerting: true };
  const stage = ovenStages[appliance_session?.state ?? ''] ?? waiting;
  // If the phone was away when the oven ended the cook, the app first asks the cloud how hot the food got. The cook
  // counts as running until the app has the answer.
  const isOutcomePending =
    !!session?.settings?.probe?.probe_address && session.state === SessionCookingState.COOKING;
  return isOutcomePending && stage === done ? begun : stage;
}

const cookerStages: Stages = {
  [OPERATING_STATE.PENDING_COOKING]: waiting,
  [OPERATING_STATE.DELAY_START]: begun,
  [OPERATING_STATE.PREHEATING]: begun,
  [OPERATING_STATE.PREHEAT_DONE]: begun,
  [OPERATING_STATE.BUILD_PRESSURE]: begun,
  [OPERATING_STATE.COOKING]: begun,
  [OPERATING_STATE.RELEASE_PRESSURE]: begun,
  // The cook has begun, even if the cooker stops at once because its lid isn't locked.
  [OPERATING_STATE.STOP]: begun,
  [OPERATING_STATE.KEEP_WARM]: done,
  [OPERATING_STATE.DONE]: done,
};

function getCookerStage(state: RootState, cook: Cook): CookStageDetails | undefined {
  const { state: report = {} } = deviceSelector(state, cook) ?? {};
  const { operating_state: operatingState, session_id: reported } = report;
  const stage = cookerStages[operatingState ?? ''];
  if (isAwaitingFirstReport(state, cook)) return getStageBeforeReport(stage);
  // Whether the cooker reports another cook. Old cookers don't report an id, so a missing one doesn't count.
  const isOther = !!reported && String(reported) !== String(cook.sessionId);
  if (isOther || isCookingForOthers(state, cook)) return undefined;
  const isKeepWarmCook = report.cooking_method === COOKING_METHOD.KEEP_WARM;
  return isKeepWarmCook && operatingState === OPERATING_STATE.KEEP_WARM ? begun : stage;
}

function getHubStage(state: RootState, { sessionId }: Cook): CookStageDetails | undefined {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (!process) return undefined;
  const isOver = isDocumentCook(process)
    ? isDone(process)
    : hasLastFoodAlertFiredSelector(state, { processId: String(sessionId) });
  if (isOver) return done;
  return process.inSession ? begun : undefined;
}

/**
 * Returns the stage of a recipe's cook according to its appliance. Undefined if the appliance doesn't have the cook.
 */
export function getReportedStage(state: RootState, cook: Cook): CookStageDetails | undefined {
  const model = modelNumberSelector(state, { deviceId: cook.deviceId });
  if (smartToafTypes.includes(model)) return getOvenStage(state, cook);
  return smartCookerTypes.includes(model) ? getCookerStage(state, cook) : getHubStage(state, cook);
}

/** What a recipe has recorded about the cook of one of its steps. */
interface Notes {
  /** Whether this is the last cook that was sent to the appliance. */
  isSent: boolean;
  outcome?: CookOutcome;
}

/**
 * Decides whether a recipe's cook has begun, and whether it is over. Use only this function for that, as it combines
 * the appliance's reports with what the phone has recorded. The reports take precedence.
 */
export function resolveStage(state: RootState, { isSent, outcome, ...cook }: Cook & Notes): CookStageDetails {
  const reportedStage = isSent ? getReportedStage(state, cook) : undefined;
  return (
    reportedStage ?? (isSent && outcome ? { stage: CookStage.Over, outcome } : { stage: CookStage.NotSent })
  );
}
