import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { isCookerAtWork } from '@/base/catalogue/cookerStatus';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { CookStage } from '@/devices/cooks/tracking/cookStage';
import {
  deviceApplianceStateSelector,
  deviceCategoryIdSelector,
  deviceDeviceStateSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { StepCook, stepUses } from '@/state/guidedCooking/stepCook';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import {
  selectConnectedDevice,
  selectCurrentApplianceInstruction,
  selectCurrentStep,
  selectCurrentStepNumber,
  selectCurrentStepTimer,
  selectCurrentViewIndex,
  selectFlattenedSteps,
  selectIsDeviceConnected,
  selectIsProbeCooking,
  selectIsStepCompleted,
  selectIsTV12OnlyRecipe,
  selectSelectedProbe,
  selectSession,
  selectShouldEndCookingSessionOnAdvance,
  selectTotalSteps,
} from '@/state/guidedCookingV2/selectors';
import { findRunningCook, shouldEndCookingSession } from '@/state/guidedCookingV2/sessionEnd';
import { isProbeTaken } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';
import { canSendStep } from '../appliances/deviceAdapters';
import { isOvenDoneSelector } from '../status/linkedAppliance';
import {
  currentCookSelector,
  isFoodAwaitedSelector,
  isHeatAwaitedSelector,
  isKeyAwaitedSelector,
  isRemovalStep,
  isRestUnwatchedSelector,
  linkedStageSelector,
  restRuleSelector,
  stepCookSelector,
} from '../status/recipeCook';
import { type ButtonFacts, type ButtonType, getButtonType } from './buttonType';
import { selectMissingEnd } from './missingEnd';

/** An oven that is done, or has broken off its cook, shows that for minutes and takes the next one meanwhile. */
const freeOvenStates: readonly (string | undefined)[] = [
  ApplianceSessionState.DONE,
  ApplianceSessionState.ERROR,
];

/** The appliance that cooks the step. A step that no appliance can be told is done by hand. */
function selectCook(state: RootState): ButtonFacts['cook'] {
  const step = selectCurrentStep(state);
  if (!step || !canSendStep(step)) return undefined;
  // The last step stays when its cook has begun, and isn't cooked again.
  const isLast = step.step_number === selectTotalSteps(state);
  if (isLast && selectIsStepCompleted(step.step_number)(state)) return undefined;
  if (step.appliance_instruction) return 'appliance';
  return selectIsTV12OnlyRecipe(state) ? 'probe' : undefined;
}

/** Somebody cooks something else with the recipe's probe by now. */
function selectIsProbeTaken(state: RootState): boolean {
  const { [selectSession(state)?.id ?? '']: _own, ...others } = uniqueProcessesSelector(state);
  const { address } = selectSelectedProbe(state) ?? {};
  return selectIsTV12OnlyRecipe(state) && !!address && isProbeTaken(others, address);
}

/** A recipe may go from one appliance to another, which then has to be linked. */
function selectIsLinked(state: RootState): boolean {
  const deviceId = selectConnectedDevice(state)?.deviceId;
  const wanted = getDeviceCategory(selectCurrentApplianceInstruction(state)?.device_category);
  const isRight = !wanted || deviceCategoryIdSelector(state, { deviceId }) === wanted;
  return isRight && selectIsDeviceConnected(state) && !selectIsProbeTaken(state);
}

/** What the linked appliance does, for the recipe or for somebody else. */
function readAppliance(state: RootState) {
  const device = { deviceId: selectConnectedDevice(state)?.deviceId };
  const isOvenOn = deviceDeviceStateSelector(state, device) === DeviceState.COOKING_SESSION_RUNNING;
  const isOvenBusy = isOvenOn && !freeOvenStates.includes(deviceApplianceStateSelector(state, device));
  const cookerState = operatingStateSelector(state, device);
  const isCookerBusy = isCookerAtWork(cookerState) || cookerState === OPERATING_STATE.PENDING_COOKING;
  const isFree = !isOvenBusy && !isCookerBusy;
  const isOwnCook = whoseCook(state, { ...device, guidedId: selectSession(state)?.id }) === 'recipe';
  return {
    isFree,
    isCookingRecipe: !isFree && isOwnCook && linkedStageSelector(state) !== CookStage.Waiting,
    hasOvenCook: isOvenOn && isOwnCook,
  };
}

/** The recipe's last cook was to end before the step, and its appliance refused that or didn't hear it. */
export function selectIsLeftOver(state: RootState): boolean {
  const steps = selectFlattenedSteps(state);
  const stepNumber = selectCurrentStepNumber(state);
  const [before, step] = steps.slice(Math.max(0, stepNumber - 2), stepNumber);
  if (!before || !step || !readAppliance(state).isCookingRecipe) return false;
  return shouldEndCookingSession(before, step, steps);
}

/** The linked oven has a cook of the recipe's. */
export const selectHasOvenCook = (state: RootState): boolean => readAppliance(state).hasOvenCook;

/** A person who goes on ends what the appliance cooks. */
export const selectMustStop = (state: RootState): boolean =>
  selectShouldEndCookingSessionOnAdvance(state) &&
  !isRestUnwatchedSelector(state) &&
  (readAppliance(state).isCookingRecipe || (selectIsProbeCooking(state) && !isOvenDoneSelector(state)));

/** A person who goes on is asked before: the food isn't done, or not even in the heat. */
export const selectEndsTooSoon = (state: RootState): boolean =>
  selectMustStop(state) && currentCookSelector(state) !== StepCook.Done;

/** The step is offered again, and somebody who stands there knows whether its food is done all the same. */
export const selectMayBeDone = (state: RootState): boolean =>
  selectButtonType(state) === 'start_cooking' && stepCookSelector(state) === StepCook.EndedEarly;

/** Whether the step's timer is for food that its appliance still cooks: it says itself when that is done. */
function selectIsTimerEarly(state: RootState): boolean {
  if (isRestUnwatchedSelector(state)) return false;
  const stepNumber = selectCurrentStepNumber(state);
  const running = findRunningCook(stepNumber, selectFlattenedSteps(state))?.parameters;
  // Somebody may have given the food some more minutes.
  const isCookBefore = (running?.final_step ?? stepNumber) < stepNumber;
  // Nor is it in the heat yet where somebody has gone on meanwhile.
  const isOfOther = isCookBefore || isHeatAwaitedSelector(state) || isRemovalStep(selectCurrentStep(state));
  const cook = isOfOther ? currentCookSelector(state) : stepCookSelector(state);
  return cook === StepCook.Waiting || cook === StepCook.Cooking;
}

const selectIsRestDue = (state: RootState): boolean =>
  !!restRuleSelector(state) &&
  (selectShouldEndCookingSessionOnAdvance(state) || isRemovalStep(selectCurrentStep(state)));

/** What the player's one button is for. */
export function selectButtonType(state: RootState): ButtonType {
  const stepNumber = selectCurrentStepNumber(state);
  return getButtonType({
    isOnScreen: selectCurrentViewIndex(state) === stepNumber - 1,
    isLastStep: stepNumber === selectTotalSteps(state),
    cook: selectCook(state),
    isLinked: selectIsLinked(state),
    isWaiting: isKeyAwaitedSelector(state),
    isFoodAwaited: isFoodAwaitedSelector(state),
    isFree:
      (readAppliance(state).isFree || selectIsLeftOver(state)) &&
      stepUses[stepCookSelector(state)].offers === 'start',
    hasProbe: !!selectSelectedProbe(state),
    isProbeCooking: selectIsProbeCooking(state),
    isRestDue: selectIsRestDue(state),
    hasIdleTimer: selectCurrentStepTimer(state)?.status === 'idle' && !selectIsTimerEarly(state),
  });
}

/** Whoever reads a recipe ahead isn't held up, nor is a press that only asks, or starts a timer, which can be paused. */
const harmless: readonly ButtonType[] = ['back_to_current', 'link_device', 'start_timer', 'done'];

/** What a press begins or ends for the step, or leaves out of it; nothing where it only leads on. */
export function selectDeed(state: RootState): string | undefined {
  const type = selectButtonType(state);
  const isCookMissed = !!selectCook(state) && stepUses[stepCookSelector(state)].offers === 'start';
  const isHarmless = type === 'next' ? !selectMustStop(state) && !isCookMissed : harmless.includes(type);
  const asksFirst = type === 'start_cooking' && !!selectMissingEnd(state);
  return isHarmless || asksFirst ? undefined : `${selectCurrentStepNumber(state)} ${type}`;
}
