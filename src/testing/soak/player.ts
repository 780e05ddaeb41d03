import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { canSendStep } from '@/cooking/documents/appliances/deviceAdapters';
import { sampleRecipes } from '@/cooking/documents/samples/sampleRecipes';
import { selectButtonType, selectMustStop } from '@/cooking/documents/session/actionButton';
import { selectMissingEnd } from '@/cooking/documents/session/missingEnd';
import { isHeatAwaitedSelector, isRemovalStep } from '@/cooking/documents/status/recipeCook';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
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
import { listReported } from './fates';
import type { Home } from './home';
import { type Reminders, readLead } from './reminders';
import { isRaw } from './secondCalls';

/** In seconds. The slow cook takes four hours, and the kitchen is twenty times as quick then. */
const PATIENCE_SEC = 3600;
/** Between the end of a timer by the phone's clock and that of its reminder. */
const REMINDER_LEEWAY_MS = 2000;

/** An appliance shows for a while what it has cooked. */
const hasFinished = ({ appliance_session, state }: DeviceRecord) =>
  appliance_session?.state === ApplianceSessionState.DONE || state?.operating_state === OPERATING_STATE.DONE;

/** Somebody who cooks recipe documents, one after the other, by the one button of their page. */
export function invitePlayer(home: Home, dice: Dice, reminders: Reminders) {
  const { dispatch, getState, pass, hubs, ovens, cookers } = home;
  const hub = hubs[1];
  const probe = hub?.probes[0];
  const machines = [ovens.at(-1), cookers.at(-1), hub];
  const dishes = sampleRecipes.flatMap((recipe, index) => {
    const appliance = machines[index];
    return appliance ? { recipe, appliance } : [];
  });
  let dish = dice.pick(dishes);
  let isOpen = false;
  let finished = 0;
  const complaints: string[] = [];

  /** How often the appliance was told to cook the step, and has begun to. */
  const order = { stepNumber: 0, since: 0, told: 0, taken: 0, goesOnAt: 0 };
  const session = () => selectSession(getState());
  const stepNumber = () => session()?.currentStepNumber ?? 0;
  const recipeOf = () => `The recipe of ${dish.appliance.id} at step ${stepNumber()}`;

  for (const { appliance } of dishes) followStarts(appliance);

  function followStarts(appliance: Appliance) {
    const { take } = appliance;
    appliance.take = (name, data, answer) => {
      const before = findCook(session()?.id);
      take.call(appliance, name, data, answer);
      const after = findCook(session()?.id);
      if (after && after !== before) order.taken += 1;
    };
  }

  /** What the dish's appliance cooks under this id. */
  function findCook(id: string | undefined) {
    const { appliance } = dish;
    if (appliance.kind === 'hub') return appliance.sessions.find((running) => running.id === id);
    if (appliance.kind === 'oven') {
      const { cook } = appliance;
      // One that it has given up stays in its reports for a while.
      return cook?.stage !== 'terminated' && cook?.id === id ? cook : undefined;
    }
    const isOver = appliance.state === 'standby' || appliance.state === 'done';
    return appliance.cook.session_id === id && !isOver ? appliance.cook : undefined;
  }

  /** The phone went out before it had stored that these were left. They wait until somebody goes on with them. */
  const revived = new Set<string>();
  /** The last one. Its appliance may not have answered yet when the phone goes out. */
  let left: { id?: string; at: number } = { at: 0 };
  const reminderOf = (timerId: string) => `${session()?.id} ${timerId}`;
  const told = new Set<string>();
  /** Nobody waits for these any more, also when the phone goes out before it has stored that, and lets them count on. */
  const stopped = new Set<string>();
  function watchTimers() {
    for (const { id, status, startedAt = 0, durationSeconds } of Object.values(selectTimers(getState()))) {
      const reminder = reminderOf(id);
      // A person who leaves a recipe and cooks it again may go on with the same cook.
      if (status !== 'finished') told.delete(reminder);
      if (status !== 'finished' || told.has(reminder)) continue;
      told.add(reminder);
      if (stopped.has(reminder)) continue;
      const { time = 0, leadMs = readLead() } = reminders.find(reminder) ?? {};
      // The clock may have been put right since it rang.
      const late = time - leadMs - (startedAt - readLead()) - durationSeconds * 1000;
      if (Math.abs(late) > REMINDER_LEEWAY_MS) complaints.push(`${recipeOf()}: nobody was told of ${id}`);
    }
  }

  const findHubCook = () => hub?.sessions.find(({ id }) => id === session()?.id);

  /** The recipe may have moved on by itself, when its appliance has begun the step. */
  function watchSteps() {
    const now = stepNumber();
    if (now === order.stepNumber) return;
    const isNext = now === Math.max(order.stepNumber + 1, order.goesOnAt);
    const { goesOnAt } = selectConnectedDevice(getState()) ?? {};
    // The appliance has lost its power, and the step is offered once more.
    const isRepeated = goesOnAt !== undefined && goesOnAt >= order.stepNumber && now <= order.stepNumber;
    // Its food may have been called before anybody looked at the recipe again.
    const cook = findHubCook();
    const isCalled = cook?.rules.hasReachedRemoval && !isRaw(cook);
    const isWhereItComesOff = isCalled && isRemovalStep(selectCurrentStep(getState()));
    if (!isRepeated && !isWhereItComesOff && (!isNext || order.taken === 0)) {
      complaints.push(`${recipeOf()} has come from ${order.stepNumber} with ${order.taken} cooks`);
    }
    begin();
  }

  function begin() {
    if (order.taken > order.told) complaints.push(`${recipeOf()}: told ${order.told}, taken ${order.taken}`);
    const { goesOnAt = 0 } = selectConnectedDevice(getState()) ?? {};
    Object.assign(order, { stepNumber: stepNumber(), since: home.now(), told: 0, taken: 0, goesOnAt });
  }

  const show = () => dispatch(actions.startSession({ recipe: dish.recipe }));

  function open() {
    show();
    isOpen = true;
    begin();
    goOnCooking();
  }

  /** What appliances had by the last word that the phone has heard of them. */
  const reported = new Map<string, string[]>();
  home.onAction((action) => {
    if (!deviceActionCreators.updateDevice.match(action)) return;
    const { deviceId, device = {} } = action.payload;
    const cooks = listReported(device);
    if (cooks) reported.set(deviceId, hasFinished(device) ? [] : cooks);
  });

  /** A recipe that was left, but not its cook, moves on with that. */
  function goOnCooking() {
    const id = session()?.id ?? '';
    // Without the cloud a phone doesn't hear that its cook is over.
    const isThere = findCook(id) || reported.get(dish.appliance.id)?.includes(id);
    // One that was left as the phone went out is still there.
    if (revived.has(id) || isThere) Object.assign(order, { told: 1, taken: 1 });
  }

  // A person who finds the app closed opens the recipe again, at the step where it was.
  home.onStart(({ state, isSudden, storedUntil }) => {
    for (const id of Object.keys(getState().Process.uniqueProcesses)) {
      const wasLeft = id === left.id && left.at > storedUntil;
      if (isSudden && (wasLeft || !state.Process.uniqueProcesses[id])) revived.add(id);
    }
    if (!isOpen) return;
    show();
    // So is a recipe that was begun anew: the one before is still there, at its last step.
    const isForgotten = stepNumber() !== order.stepNumber && order.since > storedUntil;
    if (!isForgotten) return;
    // The step before may have been cooked already, and once more after a power cut.
    const { goesOnAt = 0 } = selectConnectedDevice(getState()) ?? {};
    Object.assign(order, { stepNumber: stepNumber(), told: 1, taken: 1, goesOnAt });
  });

  /** The page is left, and with it the recipe. */
  function leave() {
    left = { id: session()?.id, at: home.now() };
    for (const { id, status } of Object.values(selectTimers(getState()))) {
      if (status === 'running') stopped.add(reminderOf(id));
    }
    dispatch(actions.endSession());
    isOpen = false;
    dish = dice.pick(dishes);
  }

  function link() {
    const { id: deviceId, make } = dish.appliance;
    dispatch(actions.connectDevice({ deviceId, modelNumber: make.model_number }));
    if (dish.appliance === hub && probe) {
      dispatch(actions.setSelectedProbe({ address: probe.address, name: '' }));
    }
    goOnCooking();
  }

  /** What has to be confirmed when something still runs. */
  function goOn() {
    const timer = selectActiveTimer(getState());
    if (timer) {
      stopped.add(reminderOf(timer.id));
      dispatch(actions.stopTimer({ timerId: timer.id }));
    }
    if (selectMustStop(getState())) dispatch(actions.cancelCook());
    dispatch(actions.advanceToNextStep());
    begin();
  }

  /** A hub measures on until somebody says that this is enough. */
  const isOffTheHeat = () => !!findHubCook()?.rules.hasReachedRemoval;

  function press({ isHurried }: { isHurried: boolean }) {
    const state = getState();
    const type = selectButtonType(state);
    if (type === 'link_device') return link();
    if (type === 'waiting') return isHurried && dispatch(actions.cancelCook());
    if (selectIsLoading(state)) return;
    const step = selectCurrentStep(state);
    const timer = selectCurrentStepTimer(state);
    if (type === 'back_to_current') dispatch(actions.setViewIndex({ index: stepNumber() - 1 }));
    else if (type === 'start_cooking') {
      order.told += 1;
      // The page asks for a time where the recipe has none.
      dispatch(actions.sendCookCommand({ cookingTime: selectMissingEnd(state)?.time?.default }));
    } else if (type === 'start_timer' && timer) {
      stopped.delete(reminderOf(timer.id));
      dispatch(actions.startTimer({ timerId: timer.id }));
    } else if (type === 'insert_food' || type === 'off_heat') dispatch(actions.confirmFood());
    else if (type === 'done') {
      finished += 1;
      leave();
    } else {
      // The appliance moves on a step that it was told to cook, but none for which it only cooks on from the last time. A hub's step is
      // over with its start, also where the phone goes out before it has stored that.
      const cooksOn = (!selectHasSentCookCommand(state) || dish.appliance === hub) && findCook(session()?.id);
      const isCooked = step && canSendStep(step) && !cooksOn;
      const mustWait = selectActiveTimer(state) || (selectMustStop(state) && !isOffTheHeat());
      // Some people read on while the heat is still to come.
      const isReader = !selectMustStop(state) && dice.happens(0.05);
      const isAhead = isHeatAwaitedSelector(state) && (isHurried || isReader);
      if (isAhead || (!isCooked && (isHurried || !mustWait))) goOn();
    }
  }

  /** Does at the appliance what the recipe asks for. */
  function help() {
    const { appliance } = dish;
    if (appliance.kind === 'hub') {
      if (probe && !probe.food) probe.put({ food: 'chicken', place: 'grill' });
    } else if (appliance.kind === 'oven') {
      if (['start', 'insertion'].includes(appliance.cook?.stage ?? '')) appliance.handle({ press: 'start' });
    } else if (appliance.state === 'pending') appliance.pressStart();
  }

  /** Somebody else cooks there. */
  function makeRoom() {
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
    if (dice.happens(0.3)) help();
    if (dice.happens(0.02)) makeRoom();
  }

  return {
    act,
    count: () => finished,
    has: (deviceId: string, address?: string) =>
      machines.some((machine) => machine?.id === deviceId && (machine !== hub || probe?.address === address)),
    /** What is wrong at this moment. */
    judgeNow(): string[] {
      const linked = selectConnectedDevice(getState());
      const { Process } = getState();
      const id = session()?.id;
      const cook = findCook(id);
      const remaining = Object.entries(Process.uniqueProcesses).filter(
        ([key, process]) => isDocumentRecord(process) && process.guidedId && key !== id && !revived.has(key),
      );
      const waiting = [...revived].map((key) => Process.uniqueProcesses[key]).filter(isDocumentRecord);
      const isAwaited = (deviceId: string) =>
        waiting.some(({ linkedDevice }) => linkedDevice?.deviceId === deviceId);
      return [
        ...(linked && !cook !== (linked.cookingStatus === 'idle')
          ? [
              `${recipeOf()} counts as ${linked.cookingStatus}, and its appliance has ${cook ? 'a' : 'no'} cook`,
            ]
          : []),
        ...remaining.map(([key]) => `The recipe ${key} is over and still there`),
        ...reminders
          .listOpen()
          .filter((key) => told.has(key))
          .map((key) => `The timer ${key} is over and still comes`),
        ...cookers
          .filter((cooker) => machines.includes(cooker) && cooker.id !== linked?.deviceId)
          .filter((cooker) => !isAwaited(cooker.id))
          // What can't be stopped goes on, in sight.
          .filter(({ isLinked, state }) => isLinked && ['standby', 'done'].includes(state))
          .map(({ id: deviceId }) => `${deviceId} works for a recipe that is over`),
      ];
    },
    takeComplaints: () => complaints.splice(0),
    /** With nothing in the way the recipe comes to its end. Gives what keeps it from that. */
    async finish(): Promise<string[]> {
      if (!isOpen) open();
      const { recipe } = dish;
      const before = finished;
      const begin = Date.now();
      while (finished === before && Date.now() - begin < PATIENCE_SEC * 1000) {
        // The appliance may have lost its power since somebody last looked.
        watchSteps();
        makeRoom();
        press({ isHurried: false });
        await pass(2);
        help();
        await pass(5);
        if (finished > before) break;
        watchTimers();
        watchSteps();
      }
      if (finished > before) return complaints.splice(0);
      const { name } = recipe as { name?: string };
      return [`"${name}" stands still at step ${stepNumber()}: ${selectButtonType(getState())}`];
    },
  };
}
