import { APP_ERROR } from '@/base/errors';
import { randomUuid } from '@/base/randomIds';
import { prepareCookingSessionPayload } from '@/devices/protocol/hubBodies';
import { deviceActionCreators } from '@/state/device/actions';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { processActionCreators } from '@/state/process/actions';
import type { Probe } from '../../../simulator/appliances/hub/probe';
import type { Dice } from './dice';
import type { Dish } from './dishes';
import type { Home } from './homeSimulation';
import { type Appliance, listCooks } from './places';
import { createRecipeFollower } from './recipeFollower';

export interface CookingPlace {
  appliance: Appliance;
  /** Used only for dishes that need a probe. */
  probe: Probe;
}

/** What users do once the food is done, in this order. One row is chosen at random. */
const endings = [
  ['serve'],
  ['serve', 'switchOff'],
  ['switchOff', 'serve'],
  ['endInApp', 'serve'],
  ['serve', 'unplug'],
  ['serve', 'endInApp', 'cookNext'],
  [],
] as const;
type Step = (typeof endings)[number][number];

/** Probability that a user starts the cook on another phone. */
const GUEST_PROBABILITY = 0.25;
/** Probability that a user takes the food out shortly before it is done. */
const HASTE_PROBABILITY = 0.1;
const HASTY_SEC = 30;
/** Number of presses after which a recipe must have started to cook. */
const MAX_PRESSES = 200;

const findSession = ({ appliance, probe }: CookingPlace) =>
  appliance.kind === 'hub' ? appliance.sessions.find((session) => session.probe === probe) : undefined;

/** Returns what an appliance is waiting for, and a function that does it. Undefined if it isn't waiting. */
function findTask(cookingPlace: CookingPlace): [what: string, act: () => void] | undefined {
  const { appliance, probe } = cookingPlace;
  const start = () => appliance.handle({ press: 'start' });
  if (appliance.kind === 'hub') {
    const isFoodDone = findSession(cookingPlace)?.rules.hasReachedRemoval && probe.place === 'grill';
    return isFoodDone ? ['take off', () => probe.move({ place: 'counter' })] : undefined;
  }
  if (appliance.kind !== 'oven') {
    return ['pending', 'stop', 'preheatDone'].includes(appliance.state) ? ['start', start] : undefined;
  }
  const stage = appliance.cook?.stage ?? '';
  if (appliance.isDoorOpen) return ['close', () => appliance.handle({ door: 'closed' })];
  if (['start', 'secondMethod'].includes(stage)) return ['start', start];
  return ['insertion', 'alert'].includes(stage)
    ? ['open', () => appliance.handle({ door: 'open' })]
    : undefined;
}

/** A user who cooks one dish at a human pace, and does what the appliance needs without using the phone. */
export function createScenarioUser(
  home: Home,
  dice: Dice,
  dish: Dish,
  cookingPlace: CookingPlace,
  complain: (complaint: string) => void,
) {
  const { dispatch, getState, now } = home;
  const { appliance, probe } = cookingPlace;
  const { id: deviceId } = appliance;
  const { recipeId } = dish;
  const reader = recipeId ? createRecipeFollower(home, recipeId, appliance, probe) : undefined;
  const isGuest = !reader && dice.happens(GUEST_PROBABILITY);
  const isHasty = appliance.kind !== 'hub' && dice.happens(HASTE_PROBABILITY);
  let todo: Step[] = [];
  let hasCooked = false;
  /** When the food was taken off the heat, by the id of its cook. */
  const takenOffAt = new Map<string, number>();
  /** The next task that the user has noticed, and when they will do it. */
  let nextTask: { taskName: string; at: number } | undefined;

  const findCook = () =>
    listCooks(appliance).find(({ place }) => appliance.kind !== 'hub' || place.endsWith(probe.address));

  /** Starts the cook from another phone, without the app. */
  function sendAsGuest(session_id: string, { command: _, ...data }: Record<string, unknown>) {
    const commands = {
      hub: ['start-session', { ...prepareCookingSessionPayload(data), auto_cancel: true, session_id }],
      oven: ['cooking-session/start', { session_id, settings: data }],
      cooker: ['cook', { ...data, session_id }],
    } as const;
    const [name, cook] = commands[dish.on];
    appliance.take(
      name,
      cook,
      ({ code, message }) => code && complain(`${dish.name} is refused: ${message}`),
    );
  }

  async function startCook() {
    todo = [...(isHasty ? ['switchOff' as const] : []), ...dice.pick(endings)];
    hasCooked = false;
    if (dish.food) {
      probe.move({ food: '' });
      probe.move({ food: dish.food, place: appliance.kind === 'oven' ? 'mini oven' : 'grill' });
    }
    if (reader) {
      await reader.open();
      for (let attempt = 0; attempt < MAX_PRESSES && findCook()?.stage !== 'cooking'; attempt += 1)
        await reader.act();
      return;
    }
    const data = dish.order(probe, notificationCategoriesSelector(getState()));
    const sessionId = String(data.session_id ?? randomUuid());
    if (isGuest) sendAsGuest(sessionId, data);
    else {
      const start = dispatch(deviceActionCreators.startCookPromise({ deviceId, sessionId, data }));
      // Don't complain if the phone was asleep when the response came, or if the appliance was out of range.
      start.catch(({ code, message }) => {
        const isUnreachable = code === APP_ERROR.REQUEST_TIMED_OUT || !appliance.connectivity.isInRange;
        if (!isUnreachable) complain(`${dish.name} can't be started: ${message}`);
      });
    }
  }

  function isDone(): boolean {
    const cook = findCook();
    if (!hasCooked || !cook || cook.stage === 'over') return hasCooked;
    if (appliance.kind === 'hub') return !!findSession(cookingPlace)?.rules.hasReachedRemoval;
    return isHasty && (cook.left ?? Infinity) < HASTY_SEC;
  }

  const steps: Record<Step, () => unknown> = {
    serve() {
      if (dish.food) probe.move({ food: '', place: 'dock' });
      if (appliance.kind === 'oven') appliance.handle({ door: 'open' });
    },
    switchOff: () => appliance.kind !== 'hub' && appliance.handle({ press: 'cancel' }),
    endInApp() {
      const sessionId = findCook()?.id ?? '';
      if (recipeId) dispatch(guidedCookingActions.deleteGuidedSession({ recipeId }));
      else if (getState().Process.uniqueProcesses[sessionId])
        dispatch(processActionCreators.endCook({ deviceId, sessionId }));
    },
    unplug: () => appliance.setConnectivity({ isPluggedIn: false }),
    cookNext: () => reader || startCook(),
  };
  const phoneSteps: readonly (Step | undefined)[] = ['endInApp', 'cookNext'];

  /** Returns the next task, if it can be done now. */
  function findNextTask() {
    const task = findTask(cookingPlace);
    if (task) return task;
    const [step] = todo;
    if (!isDone())
      return reader && !home.isAsleep() ? (['read', reader.pressPageButton] as const) : undefined;
    if (!step || (phoneSteps.includes(step) && home.isAsleep())) return undefined;
    const finish = () => {
      console.log(`${dish.name}:`, step);
      todo.shift();
      steps[step]();
    };
    return [step, finish] as const;
  }

  return {
    dish,
    appliance,
    isGuest,
    takenOffAt: takenOffAt as ReadonlyMap<string, number>,
    startCook,
    /** Checks the appliance and does what is due. */
    act() {
      hasCooked ||= findCook()?.stage === 'cooking';
      const [taskName, carryOut] = findNextTask() ?? [];
      if (!taskName || !carryOut) nextTask = undefined;
      else if (nextTask?.taskName !== taskName)
        nextTask = { taskName, at: now() + dice.between(5, 60) * 1000 };
      else if (now() >= nextTask.at) {
        nextTask = undefined;
        if (taskName === 'take off') takenOffAt.set(findSession(cookingPlace)?.id ?? '', now());
        carryOut();
      }
    },
    isFinished: () => isDone() && todo.length === 0 && !findTask(cookingPlace),
  };
}
export type ScenarioUser = ReturnType<typeof createScenarioUser>;
