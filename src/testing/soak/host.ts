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
import type { Home } from './home';
import { listCooks, type Machine } from './places';
import { inviteReader } from './reader';

/** Where a dish cooks. */
export interface Stove {
  machine: Machine;
  /** For food that wants one. */
  probe: Probe;
}

/** What people do once the food is done, one after the other. */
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

/** Some cook with a phone of their own. */
const GUESTS = 0.25;
/** Some can't wait for the last moments. */
const HASTE = 0.1;
const HASTY_SEC = 30;
/** Nobody reads so long before the food is on. */
const MOST_TURNS = 200;

const findSession = ({ machine, probe }: Stove) =>
  machine.kind === 'hub' ? machine.sessions.find((session) => session.probe === probe) : undefined;

/** What an appliance waits for, and how it is done there. */
function findTask(stove: Stove): [what: string, act: () => void] | undefined {
  const { machine, probe } = stove;
  const start = () => machine.handle({ press: 'start' });
  if (machine.kind === 'hub') {
    const isCalled = findSession(stove)?.rules.hasReachedRemoval && probe.place === 'grill';
    return isCalled ? ['take off', () => probe.put({ place: 'counter' })] : undefined;
  }
  if (machine.kind !== 'oven') {
    return ['pending', 'stop', 'preheatDone'].includes(machine.state) ? ['start', start] : undefined;
  }
  const stage = machine.cook?.stage ?? '';
  if (machine.isDoorOpen) return ['close', () => machine.handle({ door: 'closed' })];
  if (['start', 'secondMethod'].includes(stage)) return ['start', start];
  return ['insertion', 'alert'].includes(stage)
    ? ['open', () => machine.handle({ door: 'open' })]
    : undefined;
}

/** Somebody who cooks one dish at people's pace, and needs no phone for what is to be done at the appliance. */
export function inviteHost(
  home: Home,
  dice: Dice,
  dish: Dish,
  stove: Stove,
  complain: (what: string) => void,
) {
  const { dispatch, getState, now } = home;
  const { machine, probe } = stove;
  const { id: deviceId } = machine;
  const { recipeId } = dish;
  const reader = recipeId ? inviteReader(home, recipeId, machine, probe) : undefined;
  const isGuest = !reader && dice.happens(GUESTS);
  const isHasty = machine.kind !== 'hub' && dice.happens(HASTE);
  let todo: Step[] = [];
  let hasCooked = false;
  /** When the food of each cook came off the heat. */
  const takenOffAt = new Map<string, number>();
  /** What the person has seen that is to be done, and when they come to it. */
  let next: { what: string; at: number } | undefined;

  const findCook = () =>
    listCooks(machine).find(({ place }) => machine.kind !== 'hub' || place.endsWith(probe.address));

  /** As another phone does. */
  function send(session_id: string, { command: _, ...data }: Record<string, unknown>) {
    const orders = {
      hub: ['start-session', { ...prepareCookingSessionPayload(data), auto_cancel: true, session_id }],
      oven: ['cooking-session/start', { session_id, settings: data }],
      cooker: ['cook', { ...data, session_id }],
    } as const;
    const [name, cook] = orders[dish.on];
    machine.take(name, cook, ({ code, message }) => code && complain(`${dish.name} is refused: ${message}`));
  }

  async function order() {
    todo = [...(isHasty ? ['switchOff' as const] : []), ...dice.pick(endings)];
    hasCooked = false;
    if (dish.food) {
      probe.put({ food: '' });
      probe.put({ food: dish.food, place: machine.kind === 'oven' ? 'mini oven' : 'grill' });
    }
    if (reader) {
      await reader.open();
      for (let turn = 0; turn < MOST_TURNS && findCook()?.stage !== 'cooking'; turn += 1) await reader.act();
      return;
    }
    const data = dish.order(probe, notificationCategoriesSelector(getState()));
    const sessionId = String(data.session_id ?? randomUuid());
    if (isGuest) send(sessionId, data);
    else {
      const start = dispatch(deviceActionCreators.startCookPromise({ deviceId, sessionId, data }));
      // Somebody may put the phone away before the answer comes, or take it along.
      start.catch(({ code, message }) => {
        const isAway = code === APP_ERROR.REQUEST_TIMED_OUT || !machine.situation.isInRange;
        if (!isAway) complain(`${dish.name} can't be started: ${message}`);
      });
    }
  }

  function isDone(): boolean {
    const cook = findCook();
    if (!hasCooked || !cook || cook.stage === 'over') return hasCooked;
    if (machine.kind === 'hub') return !!findSession(stove)?.rules.hasReachedRemoval;
    return isHasty && (cook.left ?? Infinity) < HASTY_SEC;
  }

  const steps: Record<Step, () => unknown> = {
    serve() {
      if (dish.food) probe.put({ food: '', place: 'dock' });
      if (machine.kind === 'oven') machine.handle({ door: 'open' });
    },
    switchOff: () => machine.kind !== 'hub' && machine.handle({ press: 'cancel' }),
    endInApp() {
      const sessionId = findCook()?.id ?? '';
      if (recipeId) dispatch(guidedCookingActions.deleteGuidedSession({ recipeId }));
      else if (getState().Process.uniqueProcesses[sessionId])
        dispatch(processActionCreators.endCook({ deviceId, sessionId }));
    },
    unplug: () => machine.place({ isPluggedIn: false }),
    cookNext: () => reader || order(),
  };
  const byPhone: readonly (Step | undefined)[] = ['endInApp', 'cookNext'];

  /** The next thing to do, as far as it can be done now. */
  function findNext() {
    const task = findTask(stove);
    if (task) return task;
    const [step] = todo;
    if (!isDone()) return reader && !home.isAsleep() ? (['read', reader.goOn] as const) : undefined;
    if (!step || (byPhone.includes(step) && home.isAsleep())) return undefined;
    const finish = () => {
      console.log(`${dish.name}:`, step);
      todo.shift();
      steps[step]();
    };
    return [step, finish] as const;
  }

  return {
    dish,
    machine,
    isGuest,
    takenOffAt: takenOffAt as ReadonlyMap<string, number>,
    order,
    /** Looks at the appliance, and does what is due. */
    act() {
      hasCooked ||= findCook()?.stage === 'cooking';
      const [what, carryOut] = findNext() ?? [];
      if (!what || !carryOut) next = undefined;
      else if (next?.what !== what) next = { what, at: now() + dice.between(5, 60) * 1000 };
      else if (now() >= next.at) {
        next = undefined;
        if (what === 'take off') takenOffAt.set(findSession(stove)?.id ?? '', now());
        carryOut();
      }
    },
    isThrough: () => isDone() && todo.length === 0 && !findTask(stove),
  };
}
export type Host = ReturnType<typeof inviteHost>;
