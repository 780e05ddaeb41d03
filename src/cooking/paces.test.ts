import { describe, expect, test, vi } from 'vitest';
import { type Home, openHome } from '@/testing/soak/home';
import { inviteReader } from '@/testing/soak/reader';
import { keepReminders } from '@/testing/soak/reminders';
import type { Cooker } from '../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../simulator/appliances/hub/hub';
import type { Oven } from '../../simulator/appliances/oven/oven';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Machine = Cooker | Hub | Oven;

/** So many seconds people take between two acts, be it at the appliance or on the phone. */
const paces = [5, 10, 20, 30, 45, 60, 90, 120, 200, 300];

/** What a recipe of either kind shows to somebody who follows it. */
interface Page {
  open: () => Promise<void>;
  /** Presses the button that leads on. Gives whether there is one. */
  goOn: () => boolean;
  isOver: () => boolean;
}

function guided(home: Home, machine: Machine, recipeId: string): Page {
  const { open, goOn, progress } = inviteReader(home, recipeId, machine);
  // A finished recipe of the oven's has its own buttons.
  return { open, goOn, isOver: () => !progress()?.includes('.') };
}

/** How long each cook has had its food in the heat, in minutes: with a probe, until the hub has called it off that. */
function watchHeat(machine: Machine) {
  const cooks = new Map<unknown, number>();
  return {
    pass(seconds: number) {
      if (machine.kind === 'oven') {
        const { cook } = machine;
        if (cook && cook.run.spentSec > 0) cooks.set(cook, cook.run.spentSec);
      } else if (machine.kind === 'hub') {
        for (const { id, rules } of machine.sessions) {
          if (!rules.hasReachedRemoval) cooks.set(id, (cooks.get(id) ?? 0) + seconds);
        }
        // Food sears until it looks right.
      } else if (machine.state === 'cooking' && machine.cook.cooking_method !== 1) {
        cooks.set(machine.cook, (cooks.get(machine.cook) ?? 0) + seconds);
      }
    },
    list: () => [...cooks.values()].map((seconds) => Math.round(seconds / 60)),
  };
}

/** The food comes out of the fridge when its cook begins, however slowly people read before. */
function keepCold({ probes }: Hub) {
  for (const probe of probes.filter(({ food }) => food)) {
    probe.put({ food: '' });
    probe.put({ food: 'steak' });
  }
}

/** What an appliance waits for, and what people do about it. */
function findTask(machine: Machine): (() => void) | undefined {
  if (machine.kind === 'hub') return undefined;
  if (machine.kind !== 'oven') return machine.state === 'pending' ? () => machine.pressStart() : undefined;
  const { stage = '' } = machine.cook ?? {};
  if (stage === 'start') return () => machine.handle({ press: 'start' });
  if (!['insertion', 'alert'].includes(stage)) return undefined;
  return () => {
    machine.handle({ door: 'open' });
    machine.handle({ door: 'closed' });
  };
}

/** Whether people have nothing to do until they are called. */
function isAtWork(machine: Machine): boolean {
  if (machine.kind === 'hub') return machine.sessions.length > 0;
  if (machine.kind === 'oven') return ['preheat', 'cooking'].includes(machine.cook?.stage ?? '');
  return ['preheating', 'buildPressure', 'cooking', 'releasePressure'].includes(machine.state);
}

/** Who takes the phone up reads first. */
const READ_SEC = 10;
const LONGEST_SEC = 12 * 3600;
/** Every pace is a multiple of it. */
const STEP_SEC = 5;
const MOST_ACTS = 60;
/** A call that comes later is missing: the oven itself asks once more when it has waited in vain for minutes. */
const CALL_SEC = 15;

/**
 * Somebody cooks by a recipe, and puts the phone away after each press. When there is nothing to do they wait to be called. To the appliance
 * they come when it calls, or when they see on the page that it waits.
 */
async function cook(home: Home, machine: Machine, page: Page, paceSec: number) {
  const { pass, sleep, rings } = home;
  const reminders = keepReminders();
  const heat = watchHeat(machine);
  /** For how long the appliance has waited for somebody, and after how long they come who know of that. */
  let waitsSec = 0;
  let comesAtSec: number | undefined;
  let isMissed = false;
  let known = rings.length;
  /** Gives whether people have a reason to look at their phone. */
  function live(seconds: number, isLooking = false): boolean {
    heat.pass(seconds);
    if (machine.kind === 'hub' && machine.sessions.length === 0) keepCold(machine);
    const isCalled = reminders.ring().length > 0 || rings.length > known;
    known = rings.length;
    const task = findTask(machine);
    waitsSec = task ? waitsSec + seconds : 0;
    if (!task) comesAtSec = undefined;
    else if (isCalled || isLooking) comesAtSec ??= waitsSec + paceSec;
    else isMissed ||= comesAtSec === undefined && waitsSec > CALL_SEC;
    if (comesAtSec !== undefined && waitsSec >= comesAtSec) task?.();
    return isCalled || isMissed;
  }
  await page.open();
  for (let acts = 0; acts < MOST_ACTS && !page.isOver(); acts += 1) {
    const isPressed = page.goOn();
    await pass(2);
    live(2, true);
    if (isPressed || !isAtWork(machine)) await sleep(paceSec, STEP_SEC * 1000, () => void live(STEP_SEC));
    else {
      let isCalled = false;
      await sleep(LONGEST_SEC, STEP_SEC * 1000, () => {
        isCalled = live(STEP_SEC);
        return isCalled;
      });
      isMissed ||= !isCalled;
    }
    if (isMissed) return `Nobody was called by act ${acts}`;
    await pass(READ_SEC);
    live(READ_SEC, true);
  }
  return heat.list();
}

const pot = 'TP21-6-WIFI';
const oven = 'TV11';
const hub = 'TV12-4D-HUB';

const dishes: [recipeId: string, model: string, open: typeof guided, minutes: number[]][] = [
  ['beef-stew', pot, guided, [35, 5]],
  ['chicken-stock', pot, guided, [60]],
  ['mushroom-risotto', pot, guided, [6]],
  ['chickpea-curry', pot, guided, [40]],
  ['margherita-pizza', oven, guided, [11]],
  ['chocolate-chip-cookies', oven, guided, [11]],
  ['rosemary-potatoes', oven, guided, [22]],
  ['salmon-bagel', oven, guided, [4]],
  ['milk-rolls', oven, guided, [15, 12]],
  ['roast-chicken', hub, guided, [27]],
  ['ribeye-steak', hub, guided, [20]],
  ['dill-salmon', hub, guided, [17]],
  ['pulled-pork', hub, guided, [47]],
];

describe.each(dishes)('"%s"', (recipeId, model, open, minutes) => {
  test.each(paces)('is cooked once, for its whole time, with %i s between two acts', async (paceSec) => {
    const home = await openHome(() => 0.5, { only: model });
    const [machine] = [...home.cookers, ...home.ovens, ...home.hubs];
    if (!machine) throw new Error(`There is no ${model}`);
    await home.pass(5);
    const page = open(home, machine, recipeId);
    const heats = await cook(home, machine, page, paceSec);
    expect([page.isOver(), heats]).toEqual([true, minutes]);
  });
});
