import { describe, expect, test, vi } from 'vitest';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { createRecipeFollower } from '@/testing/soak/recipeFollower';
import { recordReminders } from '@/testing/soak/reminders';
import type { Cooker } from '../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../simulator/appliances/hub/hub';
import type { Oven } from '../../simulator/appliances/oven/oven';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Appliance = Cooker | Hub | Oven;

/** Seconds between two actions of the user, on the appliance or on the phone. */
const paces = [5, 10, 20, 30, 45, 60, 90, 120, 200, 300];

/** A recipe's page, as the user sees and operates it. */
interface Page {
  open: () => Promise<void>;
  /** Presses the button that continues the recipe. Returns whether it was pressed. */
  continueRecipe: () => boolean;
  isOver: () => boolean;
}

function guided(home: Home, appliance: Appliance, recipeId: string): Page {
  const { open, pressPageButton, progress } = createRecipeFollower(home, recipeId, appliance);
  // Detect the end by the recipe's progress, because the page of a finished oven recipe still has buttons.
  return { open, continueRecipe: pressPageButton, isOver: () => !progress()?.includes('.') };
}

/**
 * Measures for how many minutes each cook heats its food. A hub's cook counts until the food reaches its removal
 * temperature.
 */
function watchHeat(appliance: Appliance) {
  const cooks = new Map<unknown, number>();
  return {
    pass(seconds: number) {
      if (appliance.kind === 'oven') {
        const { cook } = appliance;
        if (cook && cook.run.spentSec > 0) cooks.set(cook, cook.run.spentSec);
      } else if (appliance.kind === 'hub') {
        for (const { id, rules } of appliance.sessions) {
          if (!rules.hasReachedRemoval) cooks.set(id, (cooks.get(id) ?? 0) + seconds);
        }
        // Ignore searing: it has no set time, because the user decides when the food is done.
      } else if (appliance.state === 'cooking' && appliance.cook.cooking_method !== 1) {
        cooks.set(appliance.cook, (cooks.get(appliance.cook) ?? 0) + seconds);
      }
    },
    list: () => [...cooks.values()].map((seconds) => Math.round(seconds / 60)),
  };
}

/** Puts cold food on the probes, as if the user took it out of the fridge only when the cook begins. */
function replaceFood({ probes }: Hub) {
  for (const probe of probes.filter(({ food }) => food)) {
    probe.move({ food: '' });
    probe.move({ food: 'steak' });
  }
}

/** Returns what the user must do at the appliance. Undefined if it isn't waiting for the user. */
function findTask(appliance: Appliance): (() => void) | undefined {
  if (appliance.kind === 'hub') return undefined;
  if (appliance.kind !== 'oven')
    return appliance.state === 'pending' ? () => appliance.pressStart() : undefined;
  const { stage = '' } = appliance.cook ?? {};
  if (stage === 'start') return () => appliance.handle({ press: 'start' });
  if (!['insertion', 'alert'].includes(stage)) return undefined;
  return () => {
    appliance.handle({ door: 'open' });
    appliance.handle({ door: 'closed' });
  };
}

/** Whether the appliance is cooking and will alert the user. */
function isCooking(appliance: Appliance): boolean {
  if (appliance.kind === 'hub') return appliance.sessions.length > 0;
  if (appliance.kind === 'oven') return ['preheat', 'cooking'].includes(appliance.cook?.stage ?? '');
  return ['preheating', 'buildPressure', 'cooking', 'releasePressure'].includes(appliance.state);
}

/** Time for which the user reads the page after opening the app. */
const READ_SEC = 10;
const LONGEST_SEC = 12 * 3600;
/** Length of a simulated time step. Every pace is a multiple of it. */
const STEP_SEC = 5;
const MAX_ACTIONS = 60;
/**
 * Time after which an alert counts as missing. The limit is short, because an oven that has waited for minutes alerts
 * again.
 */
const ALERT_LIMIT_SEC = 15;

/**
 * Follows a recipe like a user whose phone sleeps after each press, and who waits for an alert while the appliance
 * works. The user goes to the appliance if it alerts them, or if the page shows that it is waiting. Returns how many
 * minutes each cook has heated its food, or a text if an alert was missing.
 */
async function cook(home: Home, appliance: Appliance, page: Page, paceSec: number) {
  const { pass, sleep, phoneAlerts } = home;
  const reminders = recordReminders();
  const heat = watchHeat(appliance);
  /**
   * How long the appliance has been waiting for the user, and at which waiting time the user arrives. `arrivalSec` is
   * undefined until the user knows that the appliance is waiting.
   */
  let waitingSec = 0;
  let arrivalSec: number | undefined;
  let isMissed = false;
  let knownAlerts = phoneAlerts.length;
  /**
   * Lets the user react to what has happened in the last `seconds`. Returns whether they have a reason to look at the
   * phone.
   */
  function letUserReact(seconds: number, isLooking = false): boolean {
    heat.pass(seconds);
    if (appliance.kind === 'hub' && appliance.sessions.length === 0) replaceFood(appliance);
    const isAlerted = reminders.takeFired().length > 0 || phoneAlerts.length > knownAlerts;
    knownAlerts = phoneAlerts.length;
    const task = findTask(appliance);
    waitingSec = task ? waitingSec + seconds : 0;
    if (!task) arrivalSec = undefined;
    else if (isAlerted || isLooking) arrivalSec ??= waitingSec + paceSec;
    else isMissed ||= arrivalSec === undefined && waitingSec > ALERT_LIMIT_SEC;
    if (arrivalSec !== undefined && waitingSec >= arrivalSec) task?.();
    return isAlerted || isMissed;
  }
  await page.open();
  for (let actionCount = 0; actionCount < MAX_ACTIONS && !page.isOver(); actionCount += 1) {
    const isPressed = page.continueRecipe();
    await pass(2);
    letUserReact(2, true);
    if (isPressed || !isCooking(appliance))
      await sleep(paceSec, STEP_SEC * 1000, () => void letUserReact(STEP_SEC));
    else {
      let isAlerted = false;
      await sleep(LONGEST_SEC, STEP_SEC * 1000, () => {
        isAlerted = letUserReact(STEP_SEC);
        return isAlerted;
      });
      isMissed ||= !isAlerted;
    }
    if (isMissed) return `Nobody was called by act ${actionCount}`;
    await pass(READ_SEC);
    letUserReact(READ_SEC, true);
  }
  return heat.list();
}

const cooker = 'TP21-6-WIFI';
const oven = 'TV11';
const hub = 'TV12-4D-HUB';

const dishes: [recipeId: string, model: string, open: typeof guided, minutes: number[]][] = [
  ['beef-stew', cooker, guided, [35, 5]],
  ['chicken-stock', cooker, guided, [60]],
  ['mushroom-risotto', cooker, guided, [6]],
  ['chickpea-curry', cooker, guided, [40]],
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
  test.each(paces)('is cooked once, for its full time, with %i s between two actions', async (paceSec) => {
    const home = await startHomeSimulation(() => 0.5, { only: model });
    const [appliance] = [...home.cookers, ...home.ovens, ...home.hubs];
    if (!appliance) throw new Error(`There is no ${model}`);
    await home.pass(5);
    const page = open(home, appliance, recipeId);
    const heats = await cook(home, appliance, page, paceSec);
    expect([page.isOver(), heats]).toEqual([true, minutes]);
  });
});
