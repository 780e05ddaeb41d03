import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { isCookerInUse } from '@/base/catalogue/cookerStatus';
import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { CookStage } from '@/devices/cooks/tracking/cookStage';
import {
  deviceApplianceStateSelector,
  deviceCategoryIdSelector,
  deviceDeviceStateSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { StepCookState, stepCookRules } from '@/state/guidedCooking/stepCookState';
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
import { findRunningCookStart, shouldEndCookingSession } from '@/state/guidedCookingV2/sessionEnd';
import { getCookOwner } from '@/state/process/cookOwner';
import { isProbeTaken } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { canSendStep } from '../appliances/deviceAdapters';
import { isOvenDoneSelector } from '../status/linkedAppliance';
import {
  currentCookStateSelector,
  isFoodAwaitedSelector,
  isHeatAwaitedSelector,
  isRemovalStep,
  isRestTimedByPhoneSelector,
  isStartPressAwaitedSelector,
  linkedCookStageSelector,
  restAlertRuleIdSelector,
  stepCookStateSelector,
} from '../status/recipeCook';
import { type ButtonConditions, type ButtonType, getButtonType } from './buttonType';
import { selectMissingEndCondition } from './missingEndCondition';

/** States in which an oven accepts the next cook. It still reports a finished or aborted cook for minutes. */
const freeOvenStates: readonly (string | undefined)[] = [
  ApplianceSessionState.DONE,
  ApplianceSessionState.ERROR,
];

/** Returns what cooks the current step. Undefined for manual steps, and for steps that no appliance can cook. */
function selectCook(state: RootState): ButtonConditions['cook'] {
  const step = selectCurrentStep(state);
  if (!step || !canSendStep(step)) return undefined;
  // Don't offer the last step's cook again: the step stays open after it.
  const isLast = step.step_number === selectTotalSteps(state);
  if (isLast && selectIsStepCompleted(step.step_number)(state)) return undefined;
  if (step.appliance_instruction) return 'appliance';
  return selectIsTV12OnlyRecipe(state) ? 'probe' : undefined;
}

function selectIsProbeInUse(state: RootState): boolean {
  const { [selectSession(state)?.id ?? '']: _own, ...others } = uniqueProcessesSelector(state);
  const { address } = selectSelectedProbe(state) ?? {};
  return selectIsTV12OnlyRecipe(state) && !!address && isProbeTaken(others, address);
}

/**
 * Whether the right appliance for the current step is linked. A recipe may use several appliances one after another.
 */
function selectIsLinked(state: RootState): boolean {
  const deviceId = selectConnectedDevice(state)?.deviceId;
  const requiredCategory = getDeviceCategory(selectCurrentApplianceInstruction(state)?.device_category);
  const isRightCategory =
    !requiredCategory || deviceCategoryIdSelector(state, { deviceId }) === requiredCategory;
  return isRightCategory && selectIsDeviceConnected(state) && !selectIsProbeInUse(state);
}

/** Returns whether the linked appliance is free, and whether it cooks for the recipe. */
function readAppliance(state: RootState) {
  const device = { deviceId: selectConnectedDevice(state)?.deviceId };
  const isOvenOn = deviceDeviceStateSelector(state, device) === DeviceState.COOKING_SESSION_RUNNING;
  const isOvenBusy = isOvenOn && !freeOvenStates.includes(deviceApplianceStateSelector(state, device));
  const cookerState = operatingStateSelector(state, device);
  const isCookerBusy = isCookerInUse(cookerState) || cookerState === OPERATING_STATE.PENDING_COOKING;
  const isFree = !isOvenBusy && !isCookerBusy;
  const isOwnCook = getCookOwner(state, { ...device, guidedId: selectSession(state)?.id }) === 'recipe';
  return {
    isFree,
    isCookingRecipe: !isFree && isOwnCook && linkedCookStageSelector(state) !== CookStage.Waiting,
    hasOvenCook: isOvenOn && isOwnCook,
  };
}

/**
 * Whether the appliance is still cooking for an earlier step that is over. It refused to stop, or didn't receive the
 * command to stop.
 */
export function selectIsEarlierCookRunning(state: RootState): boolean {
  const steps = selectFlattenedSteps(state);
  const stepNumber = selectCurrentStepNumber(state);
  const [before, step] = steps.slice(Math.max(0, stepNumber - 2), stepNumber);
  if (!before || !step || !readAppliance(state).isCookingRecipe) return false;
  return shouldEndCookingSession(before, step, steps);
}

export const selectHasOvenCook = (state: RootState): boolean => readAppliance(state).hasOvenCook;

export const selectMustStopAppliance = (state: RootState): boolean =>
  selectShouldEndCookingSessionOnAdvance(state) &&
  !isRestTimedByPhoneSelector(state) &&
  (readAppliance(state).isCookingRecipe || (selectIsProbeCooking(state) && !isOvenDoneSelector(state)));

/** Whether advancing the recipe would stop a cook before the food is done. The user has to confirm this. */
export const selectWouldEndCookEarly = (state: RootState): boolean =>
  selectMustStopAppliance(state) && currentCookStateSelector(state) !== StepCookState.Done;

/**
 * Whether the button offers to repeat a step whose cook ended early. The food may be done anyway, which only the user
 * can tell.
 */
export const selectMayFoodBeDone = (state: RootState): boolean =>
  selectButtonType(state) === 'start_cooking' && stepCookStateSelector(state) === StepCookState.EndedEarly;

/** Whether it is too early for the step's timer, because the appliance is still cooking the food. */
function selectIsTimerEarly(state: RootState): boolean {
  if (isRestTimedByPhoneSelector(state)) return false;
  const stepNumber = selectCurrentStepNumber(state);
  const running = findRunningCookStart(stepNumber, selectFlattenedSteps(state))?.parameters;
  // Whether the cook belongs to an earlier step. It may still be running because the user has added time.
  const isCookBefore = (running?.final_step ?? stepNumber) < stepNumber;
  // Whether the timer has to wait for another step's cook. This is also the case if the user has advanced before the
  // food was in the heat.
  const isOfOther = isCookBefore || isHeatAwaitedSelector(state) || isRemovalStep(selectCurrentStep(state));
  const cook = isOfOther ? currentCookStateSelector(state) : stepCookStateSelector(state);
  return cook === StepCookState.Waiting || cook === StepCookState.Cooking;
}

const selectIsRestDue = (state: RootState): boolean =>
  !!restAlertRuleIdSelector(state) &&
  (selectShouldEndCookingSessionOnAdvance(state) || isRemovalStep(selectCurrentStep(state)));

/** Returns what the recipe's main button does. */
export function selectButtonType(state: RootState): ButtonType {
  const stepNumber = selectCurrentStepNumber(state);
  return getButtonType({
    isOnScreen: selectCurrentViewIndex(state) === stepNumber - 1,
    isLastStep: stepNumber === selectTotalSteps(state),
    cook: selectCook(state),
    isLinked: selectIsLinked(state),
    isWaiting: isStartPressAwaitedSelector(state),
    isFoodAwaited: isFoodAwaitedSelector(state),
    canAcceptCook:
      (readAppliance(state).isFree || selectIsEarlierCookRunning(state)) &&
      stepCookRules[stepCookStateSelector(state)].buttonAction === 'start',
    hasProbe: !!selectSelectedProbe(state),
    isProbeCooking: selectIsProbeCooking(state),
    isRestDue: selectIsRestDue(state),
    hasIdleTimer: selectCurrentStepTimer(state)?.status === 'idle' && !selectIsTimerEarly(state),
  });
}

/** Button types without lasting effects: they navigate, ask a question, or start a timer that can be paused. */
const harmless: readonly ButtonType[] = ['back_to_current', 'link_device', 'start_timer', 'done'];

/**
 * Returns the main button's `actionKey`, which names what a press starts, ends or skips. While the key is new, the
 * button ignores presses, because they may be meant for the previous step. Undefined if the press only navigates, asks
 * a question or starts a timer.
 */
export function selectActionKey(state: RootState): string | undefined {
  const type = selectButtonType(state);
  const isCookMissed =
    !!selectCook(state) && stepCookRules[stepCookStateSelector(state)].buttonAction === 'start';
  const isHarmless =
    type === 'next' ? !selectMustStopAppliance(state) && !isCookMissed : harmless.includes(type);
  const needsEndCondition = type === 'start_cooking' && !!selectMissingEndCondition(state);
  return isHarmless || needsEndCondition ? undefined : `${selectCurrentStepNumber(state)} ${type}`;
}
