import { smartCookerTypes, smartToafTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_ERROR, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { hasNoTimeLeft } from '@/devices/cooks/ovenEnd';
import type { SessionId } from '@/state/device/cookReports';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import { isFoodCalledSelector } from '@/state/guidedCooking/thermometerSelectors';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { isDone } from '@/state/process/cookEnd';
import { CookFate } from '@/state/process/fate';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { cooksForOthers } from '@/state/process/whose';
import type { RootState } from '@/state/slices';

/** How far it is with a cook that a recipe sends an appliance. */
export const CookStage = {
  NotSent: 'notSent',
  /** Its appliance has it, and somebody has to press the key there. */
  Waiting: 'waiting',
  Begun: 'begun',
  Over: 'over',
} as const;
export type CookStage = (typeof CookStage)[keyof typeof CookStage];

export interface StageOfCook {
  stage: CookStage;
  /** Of one that is over. */
  fate?: CookFate;
  /** Its appliance calls somebody to the food, until they come or it is told to end the cook. */
  isCalling?: boolean;
}

const waiting: StageOfCook = { stage: CookStage.Waiting };
const begun: StageOfCook = { stage: CookStage.Begun };
const done: StageOfCook = { stage: CookStage.Over, fate: CookFate.Done };

interface Cook {
  deviceId: string | undefined;
  /** By which the appliance names what it cooks for the recipe. */
  sessionId: SessionId | undefined;
}

/** Whether an appliance cooks for somebody else. */
function isTaken(state: RootState, { deviceId, sessionId }: Cook): boolean {
  const { guidedId = String(sessionId) } = uniqueProcessSelector(state, { processId: sessionId }) ?? {};
  return cooksForOthers(state, { deviceId, guidedId });
}

/** Whether an appliance has said nothing since it took a cook: what it said before was about another one, or none. */
export function isUnheard(state: RootState, cook: Cook): boolean {
  const { takenAt = 0 } = uniqueProcessSelector(state, { processId: cook.sessionId }) ?? {};
  return (deviceSelector(state, cook)?.state?.heardAt ?? 0) < takenAt;
}

/** Only one that was faster than its answer can have begun. */
const readUnheard = (stage: StageOfCook | undefined): StageOfCook => (stage === begun ? begun : waiting);

type Stages = Readonly<Record<string | number, StageOfCook | undefined>>;

const ovenStages: Stages = {
  [ApplianceSessionState.DELAY_START]: begun,
  [ApplianceSessionState.PREHEAT]: begun,
  [ApplianceSessionState.PREHEAT_DONE]: begun,
  [ApplianceSessionState.COOKING]: begun,
  [ApplianceSessionState.PAUSE]: begun,
  [ApplianceSessionState.KEEP_WARM]: done,
  [ApplianceSessionState.DONE]: done,
};

function hearOven(state: RootState, cook: Cook): StageOfCook | undefined {
  const { device_state, appliance_session } = deviceSelector(state, cook) ?? {};
  if (isUnheard(state, cook)) return readUnheard(ovenStages[appliance_session?.state ?? '']);
  const [session] = uniqueProcessSelector(state, { processId: cook.sessionId })?.cookingSessions ?? [];
  if (session?.state === SessionCookingState.COMPLETE) return done;
  // It says that the food is done, by a probe that lies beside it.
  if (session?.operating_error === OPERATING_ERROR.PROBE_OUTSIDE_FOOD) return undefined;
  const { COOKING, ERROR } = ApplianceSessionState;
  const isBusy = device_state === DeviceState.COOKING_SESSION_RUNNING && !isTaken(state, cook);
  // One that has broken off its cook shows that for minutes, and takes the next one.
  if (!isBusy || appliance_session?.state === ERROR) return undefined;
  if (appliance_session?.state === COOKING && hasNoTimeLeft(session)) return { ...done, isCalling: true };
  const stage = ovenStages[appliance_session?.state ?? ''] ?? waiting;
  // A phone that was away first asks how hot the food is.
  const isAsked = !!session?.settings?.probe?.probe_address && session.state === SessionCookingState.COOKING;
  return isAsked && stage === done ? begun : stage;
}

const cookerStages: Stages = {
  [OPERATING_STATE.PENDING_COOKING]: waiting,
  [OPERATING_STATE.DELAY_START]: begun,
  [OPERATING_STATE.PREHEATING]: begun,
  [OPERATING_STATE.PREHEAT_DONE]: begun,
  [OPERATING_STATE.BUILD_PRESSURE]: begun,
  [OPERATING_STATE.COOKING]: begun,
  [OPERATING_STATE.RELEASE_PRESSURE]: begun,
  // One whose lid isn't locked does so at once.
  [OPERATING_STATE.STOP]: begun,
  [OPERATING_STATE.KEEP_WARM]: done,
  [OPERATING_STATE.DONE]: done,
};

function hearCooker(state: RootState, cook: Cook): StageOfCook | undefined {
  const { state: report = {} } = deviceSelector(state, cook) ?? {};
  const { operating_state: operatingState, session_id: reported } = report;
  const stage = cookerStages[operatingState ?? ''];
  if (isUnheard(state, cook)) return readUnheard(stage);
  // Old cookers don't name theirs.
  const isOther = !!reported && String(reported) !== String(cook.sessionId);
  if (isOther || isTaken(state, cook)) return undefined;
  const isAllWanted = report.cooking_method === COOKING_METHOD.KEEP_WARM;
  return isAllWanted && operatingState === OPERATING_STATE.KEEP_WARM ? begun : stage;
}

function hearHub(state: RootState, { sessionId }: Cook): StageOfCook | undefined {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (!process) return undefined;
  const isOver = isDocumentRecord(process)
    ? isDone(process)
    : isFoodCalledSelector(state, { processId: String(sessionId) });
  if (isOver) return done;
  return process.inSession ? begun : undefined;
}

/** How it is with a recipe's cook by the word of its appliance; nothing when that has, and knows of, none. */
export function hearStage(state: RootState, cook: Cook): StageOfCook | undefined {
  const model = modelNumberSelector(state, { deviceId: cook.deviceId });
  if (smartToafTypes.includes(model)) return hearOven(state, cook);
  return smartCookerTypes.includes(model) ? hearCooker(state, cook) : hearHub(state, cook);
}

/** What a recipe has noted itself of the cook that one of its steps needs. */
interface Notes {
  /** The appliance was sent no other since. */
  isSent: boolean;
  /** What became of it. */
  fate?: CookFate;
}

/**
 * The one judge of whether a cook that a recipe sends has begun, and whether it is over. The appliance's own word wins over what the phone
 * has noted.
 */
export function judgeStage(state: RootState, { isSent, fate, ...cook }: Cook & Notes): StageOfCook {
  const heard = isSent ? hearStage(state, cook) : undefined;
  return heard ?? (isSent && fate ? { stage: CookStage.Over, fate } : { stage: CookStage.NotSent });
}
