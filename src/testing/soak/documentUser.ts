import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { canSendStep } from '@/cooking/documents/appliances/deviceAdapters';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { selectButtonType, selectMustStopAppliance } from '@/cooking/documents/session/actionButton';
import { selectMissingEndCondition } from '@/cooking/documents/session/missingEndCondition';
import { isHeatAwaitedSelector, isRemovalStep } from '@/cooking/documents/status/recipeCook';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import {
  selectActiveTimer,
  selectConnectedDevice,
  selectCurrentStep,
  selectCurrentStepTimer,
  selectHasSentCookCommand,
  selectIsLoading,
  selectSession,
  selectTimers,
  selectTotalSteps,
} from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { processActionCreators } from '@/state/process/actions';
import type { Appliance } from '../../../simulator/appliances/appliance';
import type { Dice } from './dice';
import type { Home } from './homeSimulation';
import { listReportedCooks } from './outcomes';
import { getClockLeadMs, type Reminders } from './reminders';
import { isUndercooked } from './repeatAlerts';

/**
 * Longest time that a recipe may need to reach its end, in seconds. The longest cook takes four hours, but appliances
 * run 20 times as fast then.
 */
const PATIENCE_SEC = 3600;
/** Allowed time between the end of a timer and its reminder. */
const REMINDER_LEEWAY_MS = 2000;

/** Whether the appliance has finished its cook, which it reports for a while. */
const hasFinished = ({ appliance_session, state }: DeviceRecord) =>
  appliance_session?.state === ApplianceSessionState.DONE || state?.operating_state === OPERATING_STATE.DONE;

/**
 * Simulates a user who follows recipes in the format `RecipeDocument`, one after the other, by pressing the button on
 * their page.
 */
export function createDocumentUser(home: Home, dice: Dice, reminders: Reminders) {
  const { dispatch, getState, pass, hubs, ovens, cookers } = home;
  const hub = hubs[1];
  const probe = hub?.probes[0];
  const appliances = [ovens.at(-1), cookers.at(-1), hub];
  const dishes = sampleRecipes.flatMap((recipe, index) => {
    const appliance = appliances[index];
    return appliance ? { recipe, appliance } : [];
  });
  let dish = dice.pick(dishes);
  let isOpen = false;
  let finished = 0;
  const complaints: string[] = [];

  /**
   * The current step. `sentCount` is how often the app has sent the step to the appliance, `acceptedCount` how often
   * the appliance has accepted it.
   */
  const currentStep = { stepNumber: 0, since: 0, sentCount: 0, acceptedCount: 0, goesOnAt: 0 };
  const session = () => selectSession(getState());
  const stepNumber = () => session()?.currentStepNumber ?? 0;
  const describeRecipe = () => `The recipe of ${dish.appliance.id} at step ${stepNumber()}`;

  for (const { appliance } of dishes) followStarts(appliance);

  function followStarts(appliance: Appliance) {
    const { take } = appliance;
    appliance.take = (name, data, answer) => {
      const before = findCook(session()?.id);
      take.call(appliance, name, data, answer);
      const after = findCook(session()?.id);
      if (after && after !== before) currentStep.acceptedCount += 1;
    };
  }

  function findCook(id: string | undefined) {
    const { appliance } = dish;
    if (appliance.kind === 'hub') return appliance.sessions.find((running) => running.id === id);
    if (appliance.kind === 'oven') {
      const { cook } = appliance;
      // Ignore a failed cook, which an oven keeps reporting for a while.
      return cook?.stage !== 'terminated' && cook?.id === id ? cook : undefined;
    }
    const isOver = appliance.state === 'standby' || appliance.state === 'done';
    return appliance.cook.session_id === id && !isOver ? appliance.cook : undefined;
  }

  /**
   * Ids of recipes that the user has left, but that the phone still has, because it switched off before it stored that
   * the user had left. They stay until the user continues them.
   */
  const restoredIds = new Set<string>();
  /** The recipe that was left last. Its appliance may not have responded yet when the phone switches off. */
  let lastLeftRecipe: { id?: string; at: number } = { at: 0 };
  const getReminderId = (timerId: string) => `${session()?.id} ${timerId}`;
  const finishedTimers = new Set<string>();
  /**
   * Timers that the user has stopped, also by leaving their recipe. They need no reminder, but may still run if the
   * phone switched off before it stored the stop.
   */
  const stoppedTimers = new Set<string>();
  function watchTimers() {
    for (const { id, status, startedAt = 0, durationSeconds } of Object.values(selectTimers(getState()))) {
      const reminder = getReminderId(id);
      // A timer that runs again needs another reminder. The same cook may continue if the user leaves a recipe and
      // starts it again.
      if (status !== 'finished') finishedTimers.delete(reminder);
      if (status !== 'finished' || finishedTimers.has(reminder)) continue;
      finishedTimers.add(reminder);
      if (stoppedTimers.has(reminder)) continue;
      const { time = 0, leadMs = getClockLeadMs() } = reminders.find(reminder) ?? {};
      // Correct the times, because the phone's clock may have changed since the reminder.
      const lateMs = time - leadMs - (startedAt - getClockLeadMs()) - durationSeconds * 1000;
      if (Math.abs(lateMs) > REMINDER_LEEWAY_MS) complaints.push(`${describeRecipe()}: no reminder of ${id}`);
    }
  }

  const findHubCook = () => hub?.sessions.find(({ id }) => id === session()?.id);

  /** Checks that the recipe only advances by itself if its appliance has started the step. */
  function watchSteps() {
    const now = stepNumber();
    if (now === currentStep.stepNumber) return;
    const isNext = now === Math.max(currentStep.stepNumber + 1, currentStep.goesOnAt);
    const { goesOnAt } = selectConnectedDevice(getState()) ?? {};
    // Whether the app offers the step again, as after a power cut.
    const isRepeated =
      goesOnAt !== undefined && goesOnAt >= currentStep.stepNumber && now <= currentStep.stepNumber;
    // Whether the recipe is at the step in which the food comes off the heat, and the food is done. The alert may have
    // come before the user returned to the recipe.
    const cook = findHubCook();
    const isFoodDone = cook?.rules.hasReachedRemoval && !isUndercooked(cook);
    const isAtRemovalStep = isFoodDone && isRemovalStep(selectCurrentStep(getState()));
    // Whether the recipe has advanced twice since the last check: when the cook started, and at the hub's first alert.
    // If the food is already hot, the hub sends this alert at once.
    const isFoodHot = !!cook?.probe.food && cook.rules.current !== cook.rules.rules[0];
    const isAtFirstAlert = isFoodHot && now === currentStep.stepNumber + 2 && currentStep.acceptedCount > 0;
    if (!isRepeated && !isAtRemovalStep && !isAtFirstAlert && (!isNext || currentStep.acceptedCount === 0)) {
      complaints.push(
        `${describeRecipe()} has come from ${currentStep.stepNumber} with ${currentStep.acceptedCount} cooks`,
      );
    }
    beginStep();
  }

  function beginStep() {
    if (currentStep.acceptedCount > currentStep.sentCount)
      complaints.push(
        `${describeRecipe()}: ${currentStep.sentCount} cooks sent, ${currentStep.acceptedCount} accepted`,
      );
    const { goesOnAt = 0 } = selectConnectedDevice(getState()) ?? {};
    Object.assign(currentStep, {
      stepNumber: stepNumber(),
      since: home.now(),
      sentCount: 0,
      acceptedCount: 0,
      goesOnAt,
    });
  }

  const show = () => dispatch(actions.startSession({ recipe: dish.recipe }));

  function open() {
    show();
    isOpen = true;
    beginStep();
    countRunningCook();
  }

  /** Ids of each appliance's cooks, from the latest report that the phone has received. */
  const reported = new Map<string, string[]>();
  home.onAction((action) => {
    if (!deviceActionCreators.updateDevice.match(action)) return;
    const { deviceId, device = {} } = action.payload;
    const cooks = listReportedCooks(device);
    if (cooks) reported.set(deviceId, hasFinished(device) ? [] : cooks);
  });

  /** Counts the current step as sent if its cook is still running, because the recipe then continues with that cook. */
  function countRunningCook() {
    const id = session()?.id ?? '';
    // Whether the cook is running, or still is in the latest report that the phone has received.
    const isRunning = findCook(id) || reported.get(dish.appliance.id)?.includes(id);
    // Count the step as sent and accepted if its cook still exists. Also do so if the user left the recipe just before
    // the phone switched off, because the phone still has the recipe.
    if (restoredIds.has(id) || isRunning) Object.assign(currentStep, { sentCount: 1, acceptedCount: 1 });
  }

  // After a restart the user opens the recipe again, at the step that was stored.
  home.onStart(({ state, isSudden, storedUntil }) => {
    for (const id of Object.keys(getState().Process.uniqueProcesses)) {
      const wasLeft = id === lastLeftRecipe.id && lastLeftRecipe.at > storedUntil;
      if (isSudden && (wasLeft || !state.Process.uniqueProcesses[id])) restoredIds.add(id);
    }
    if (!isOpen) return;
    show();
    // Whether the phone has lost the latest step. A recipe that was started again may then be back at the last step of
    // its previous run.
    const isStepLost = stepNumber() !== currentStep.stepNumber && currentStep.since > storedUntil;
    if (!isStepLost) return;
    // Count the stored step as sent and accepted. It may have been cooked already, and again after a power cut.
    const { goesOnAt = 0 } = selectConnectedDevice(getState()) ?? {};
    Object.assign(currentStep, { stepNumber: stepNumber(), sentCount: 1, acceptedCount: 1, goesOnAt });
  });

  /** Closes the page, which ends the recipe. */
  function leave() {
    lastLeftRecipe = { id: session()?.id, at: home.now() };
    for (const { id, status } of Object.values(selectTimers(getState()))) {
      if (status === 'running') stoppedTimers.add(getReminderId(id));
    }
    dispatch(actions.endSession());
    isOpen = false;
    dish = dice.pick(dishes);
  }

  function linkAppliance() {
    const { id: deviceId, hardware } = dish.appliance;
    dispatch(actions.connectDevice({ deviceId, modelNumber: hardware.model_number }));
    if (dish.appliance === hub && probe) {
      dispatch(actions.setSelectedProbe({ address: probe.address, name: '' }));
    }
    countRunningCook();
  }

  /**
   * Stops what is still running and goes to the next step, as the app does once the user has confirmed its question.
   */
  function continueToNextStep() {
    const timer = selectActiveTimer(getState());
    if (timer) {
      stoppedTimers.add(getReminderId(timer.id));
      dispatch(actions.stopTimer({ timerId: timer.id }));
    }
    if (selectMustStopAppliance(getState())) dispatch(actions.cancelCook());
    dispatch(actions.advanceToNextStep());
    beginStep();
  }

  /** Whether the food can come off the heat. The hub keeps measuring until somebody ends the cook. */
  const isOffTheHeat = () => !!findHubCook()?.rules.hasReachedRemoval;

  function press({ isHurried }: { isHurried: boolean }) {
    const state = getState();
    const type = selectButtonType(state);
    if (type === 'link_device') return linkAppliance();
    if (type === 'waiting') return isHurried && dispatch(actions.cancelCook());
    if (selectIsLoading(state)) return;
    const step = selectCurrentStep(state);
    const timer = selectCurrentStepTimer(state);
    if (type === 'back_to_current') dispatch(actions.setViewIndex({ index: stepNumber() - 1 }));
    else if (type === 'start_cooking') {
      currentStep.sentCount += 1;
      // Choose the suggested time if the recipe has none. The page asks for one then.
      dispatch(actions.sendCookCommand({ cookingTime: selectMissingEndCondition(state)?.time?.default }));
    } else if (type === 'start_timer' && timer) {
      stoppedTimers.delete(getReminderId(timer.id));
      dispatch(actions.startTimer({ timerId: timer.id }));
    } else if (type === 'insert_food' || type === 'off_heat') dispatch(actions.confirmFood());
    else if (type === 'done') {
      finished += 1;
      leave();
    } else {
      // Whether the appliance runs the cook of an earlier step. The recipe doesn't advance by itself then, so the user
      // has to press the button. A hub's step ends as soon as its cook has started. If such a step is still shown, the
      // phone switched off before it stored that the step had ended.
      const continuesEarlierCook =
        (!selectHasSentCookCommand(state) || dish.appliance === hub) && findCook(session()?.id);
      const isCooked = step && canSendStep(step) && !continuesEarlierCook;
      const mustWait = selectActiveTimer(state) || (selectMustStopAppliance(state) && !isOffTheHeat());
      // Some users continue before the appliance is hot.
      const isImpatient = !selectMustStopAppliance(state) && dice.happens(0.05);
      const canContinueEarly = isHeatAwaitedSelector(state) && (isHurried || isImpatient);
      if (canContinueEarly || (!isCooked && (isHurried || !mustWait))) continueToNextStep();
    }
  }

  /** Does at the appliance what the recipe asks for. */
  function operateAppliance() {
    const { appliance } = dish;
    if (appliance.kind === 'hub') {
      if (probe && !probe.food) probe.move({ food: 'chicken', place: 'grill' });
    } else if (appliance.kind === 'oven') {
      if (['start', 'insertion'].includes(appliance.cook?.stage ?? '')) appliance.handle({ press: 'start' });
    } else if (appliance.state === 'pending') appliance.pressStart();
  }

  /** Ends another cook that uses the recipe's appliance or probe. */
  function endOtherCook() {
    const other = Object.entries(getState().Process.uniqueProcesses).find(
      ([id, { deviceId, probe_address }]) =>
        deviceId === dish.appliance.id &&
        id !== session()?.id &&
        (dish.appliance !== hub || probe_address === probe?.address),
    );
    if (other) {
      dispatch(processActionCreators.endCook({ deviceId: dish.appliance.id, sessionId: other[0] }));
    }
  }

  function act() {
    if (!isOpen) return open();
    watchTimers();
    watchSteps();
    if (dice.happens(0.002)) return leave();
    if (dice.happens(0.02)) {
      dispatch(actions.setViewIndex({ index: dice.between(0, selectTotalSteps(getState()) - 1) }));
    }
    if (dice.happens(0.5)) press({ isHurried: dice.happens(0.03) });
    if (dice.happens(0.3)) operateAppliance();
    if (dice.happens(0.02)) endOtherCook();
  }

  return {
    act,
    count: () => finished,
    has: (deviceId: string, address?: string) =>
      appliances.some(
        (appliance) => appliance?.id === deviceId && (appliance !== hub || probe?.address === address),
      ),
    checkNow(): string[] {
      const linked = selectConnectedDevice(getState());
      const { Process } = getState();
      const id = session()?.id;
      const cook = findCook(id);
      const remaining = Object.entries(Process.uniqueProcesses).filter(
        ([key, process]) =>
          isDocumentCook(process) && process.guidedId && key !== id && !restoredIds.has(key),
      );
      const waiting = [...restoredIds].map((key) => Process.uniqueProcesses[key]).filter(isDocumentCook);
      const isAwaited = (deviceId: string) =>
        waiting.some(({ linkedDevice }) => linkedDevice?.deviceId === deviceId);
      return [
        ...(linked && !cook !== (linked.cookingStatus === 'idle')
          ? [
              `${describeRecipe()} counts as ${linked.cookingStatus}, and its appliance has ${cook ? 'a' : 'no'} cook`,
            ]
          : []),
        ...remaining.map(([key]) => `The recipe ${key} is over and still there`),
        ...reminders
          .listPending()
          .filter((key) => finishedTimers.has(key))
          .map((key) => `The timer ${key} is over, but its reminder is still scheduled`),
        ...cookers
          .filter((cooker) => appliances.includes(cooker) && cooker.id !== linked?.deviceId)
          .filter((cooker) => !isAwaited(cooker.id))
          // Complain only about cookers that have finished. One that couldn't be stopped may continue, because the app
          // shows that.
          .filter(({ isLinked, state }) => isLinked && ['standby', 'done'].includes(state))
          .map(({ id: deviceId }) => `${deviceId} works for a recipe that is over`),
      ];
    },
    takeComplaints: () => complaints.splice(0),
    /** Follows the recipe to its end, without faults. Returns what has prevented that. */
    async finish(): Promise<string[]> {
      if (!isOpen) open();
      const { recipe } = dish;
      const before = finished;
      const begin = Date.now();
      while (finished === before && Date.now() - begin < PATIENCE_SEC * 1000) {
        // Check the steps again here, because the appliance may have lost power meanwhile.
        watchSteps();
        endOtherCook();
        press({ isHurried: false });
        await pass(2);
        operateAppliance();
        await pass(5);
        if (finished > before) break;
        watchTimers();
        watchSteps();
      }
      if (finished > before) return complaints.splice(0);
      const { name } = recipe as { name?: string };
      return [`"${name}" is stuck at step ${stepNumber()}: ${selectButtonType(getState())}`];
    },
  };
}
