import { smartCookerTypes, smartToafTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState, DeviceState, SessionCookingState } from '@/base/catalogue/ovenStates';
import { hasNoTimeLeft } from '@/devices/cooks/ovenEnd';
import { cookingMethodSelector, modelNumberSelector } from '@/state/device/selectors';
import { timerFromGuidedSessionSelector } from '@/state/globalTimer/selectors';
import {
  currentDeviceIdSelector,
  endedCookSelector,
  guidedIdSelector,
  lostStepSelector,
  ovenFunctionIdSelector,
} from '@/state/guidedCooking/selectors';
import { StepCook, stepFates, stepUses } from '@/state/guidedCooking/stepCook';
import { isProbeStartMissedSelector } from '@/state/guidedCooking/thermometerSelectors';
import { cookingSessionsSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { recipeCookerSelector } from '../../shared/recipeCooker';
import { endsOvenCookSelector, stepFunctionSelector } from '../oven/ovenFunction';
import { recipeOvenCookSelector, recipeOvenSelector } from '../oven/recipeOven';

interface Step {
  recipeId: string;
  index: number;
}

type Stages = Readonly<Record<string | number, StepCook | undefined>>;

const ovenStages: Stages = {
  [ApplianceSessionState.ATTENDED_BLOCK]: StepCook.Waiting,
  [ApplianceSessionState.DELAY_START]: StepCook.Waiting,
  [ApplianceSessionState.PREHEAT]: StepCook.Waiting,
  [ApplianceSessionState.PREHEAT_DONE]: StepCook.Waiting,
  [ApplianceSessionState.COOKING]: StepCook.Cooking,
  [ApplianceSessionState.PAUSE]: StepCook.Cooking,
  [ApplianceSessionState.KEEP_WARM]: StepCook.Done,
  [ApplianceSessionState.DONE]: StepCook.Done,
};

function readOven(state: RootState, recipe: Omit<Step, 'index'>): StepCook | undefined {
  const [cook] = cookingSessionsSelector(state, { processId: guidedIdSelector(state, recipe) }) ?? [];
  if (cook?.state === SessionCookingState.COMPLETE) return StepCook.Done;
  if (recipeOvenSelector(state, recipe) !== DeviceState.COOKING_SESSION_RUNNING) return undefined;
  const stage = ovenStages[recipeOvenCookSelector(state, recipe) ?? ''] ?? StepCook.Waiting;
  return stage === StepCook.Cooking && hasNoTimeLeft(cook) ? StepCook.Done : stage;
}

const cookerStages: Stages = {
  [OPERATING_STATE.PENDING_COOKING]: StepCook.Waiting,
  [OPERATING_STATE.DELAY_START]: StepCook.Waiting,
  [OPERATING_STATE.PREHEATING]: StepCook.Cooking,
  [OPERATING_STATE.PREHEAT_DONE]: StepCook.Cooking,
  [OPERATING_STATE.BUILD_PRESSURE]: StepCook.Cooking,
  [OPERATING_STATE.COOKING]: StepCook.Cooking,
  [OPERATING_STATE.RELEASE_PRESSURE]: StepCook.Cooking,
  [OPERATING_STATE.STOP]: StepCook.Cooking,
  [OPERATING_STATE.KEEP_WARM]: StepCook.Done,
  [OPERATING_STATE.DONE]: StepCook.Done,
};

function readCooker(state: RootState, recipe: Omit<Step, 'index'>): StepCook | undefined {
  const deviceId = currentDeviceIdSelector(state, recipe);
  const stage = cookerStages[recipeCookerSelector(state, recipe) ?? ''];
  const isSearing = Number(cookingMethodSelector(state, { deviceId })) === COOKING_METHOD.SEAR_SAUTE;
  return stage === StepCook.Cooking && isSearing ? StepCook.Done : stage;
}

function readHub(state: RootState, recipe: Omit<Step, 'index'>): StepCook | undefined {
  const process = uniqueProcessSelector(state, { processId: guidedIdSelector(state, recipe) });
  if (process?.finishedSuccessfully) return StepCook.Done;
  return process?.inSession ? StepCook.Cooking : undefined;
}

/** How it is with what the recipe's appliance cooks for the recipe now; nothing when it has nothing of the recipe's. */
export function currentCookSelector(state: RootState, recipe: Omit<Step, 'index'>): StepCook | undefined {
  const model = modelNumberSelector(state, { deviceId: currentDeviceIdSelector(state, recipe) });
  if (smartToafTypes.includes(model)) return readOven(state, recipe);
  return smartCookerTypes.includes(model) ? readCooker(state, recipe) : readHub(state, recipe);
}

/** The time in the oven was over by the phone's own count, which follows the oven's. */
function hasTimeRunOut(state: RootState, step: Step): boolean {
  const { smart, timerFinished } = timerFromGuidedSessionSelector(state, step) ?? {};
  return !!smart && !!timerFinished && endsOvenCookSelector(state, step);
}

/** What has become of the cook that a step needs, also when its appliance has forgotten it. */
export function stepCookSelector(state: RootState, step: Step): StepCook {
  const { cooking_func_id: needed } = stepFunctionSelector(state, step) ?? {};
  // A recipe may use its oven several times. What was stored before the app told these cooks apart counts for any step.
  const isForStep = (functionId: string | undefined) => !functionId || !needed || functionId === needed;
  const current = currentCookSelector(state, step);
  if (current) return isForStep(ovenFunctionIdSelector(state, step)) ? current : StepCook.None;
  if (hasTimeRunOut(state, step)) return StepCook.Done;
  if (lostStepSelector(state, step) !== undefined) return StepCook.EndedEarly;
  const ended = endedCookSelector(state, step);
  return ended && isForStep(ended.functionId) ? stepFates[ended.fate] : StepCook.None;
}

/** Whether a probe should watch the food by now and doesn't, as after a jump. */
export const isProbeDueSelector = (state: RootState, step: Step): boolean =>
  stepUses[stepCookSelector(state, step)].offers === 'start' && isProbeStartMissedSelector(state, step);

/** The same for an oven's step; nothing where the oven has no part in it. */
export const ovenStepCookSelector = (state: RootState, step: Step): StepCook | undefined =>
  stepFunctionSelector(state, step) && stepCookSelector(state, step);
