import type { Dice } from './dice';
import { dishes } from './dishes';
import { startHomeSimulation } from './homeSimulation';
import type { Logbook } from './logbook';
import { recordMessages } from './messages';
import { onUserNeeded } from './onUserNeeded';
import { checkScenarios, type NeedForUser } from './scenarioCheck';
import { type CookingPlace, createScenarioUser, type ScenarioUser } from './scenarioUser';

const USER_COUNT = 5;
/** Delay of the cloud's responses on a slow connection. */
const SLOW = { fromMs: 2000, toMs: 8000 };
/** Probability that one of the users follows a recipe. */
const RECIPE_PROBABILITY = 0.4;
const PACE_SEC = 5;
const HOUR_SEC = 3600;
/** A run ends after this time at the latest. */
const LATEST_SEC = 8 * HOUR_SEC;
const NIGHT_SEC = 7 * HOUR_SEC;

/**
 * Runs several scenarios at the same time, without faults. The phone is sometimes used and sometimes away, asleep or
 * closed.
 */
export async function runScenarios(dice: Dice, logbook: Logbook, { isSlow = false } = {}) {
  const home = await startHomeSimulation(dice.random, { pace: isSlow ? SLOW : undefined });
  home.onAction(logbook.recordAction);
  const { pass, hubs, ovens, cookers, now } = home;
  await pass(5);
  const startedAt = now();
  const { messages, ...phone } = recordMessages(home);
  const users: ScenarioUser[] = [];
  const needs: NeedForUser[] = [];
  const complaints: string[] = [];

  function watch() {
    for (const user of users) user.act();
    phone.watch();
  }
  const watching = setInterval(watch, PACE_SEC * 1000);

  let seenAlertCount = 0;
  /** Probability that an alert makes the user open the app. In some runs nobody uses the phone. */
  const attention = dice.pick([0, 0.7]);
  function shouldOpenApp(): boolean {
    const hasNewAlert = home.phoneAlerts.length > seenAlertCount;
    seenAlertCount = home.phoneAlerts.length;
    return hasNewAlert && dice.happens(attention);
  }

  async function startCooks() {
    const [borrowed] = hubs.at(-1)?.probes ?? [];
    const cookingPlaces = [...hubs.slice(0, -1), ...ovens, ...cookers].flatMap(
      (appliance): CookingPlace[] => {
        const probe = appliance.kind === 'hub' ? appliance.probes[0] : borrowed;
        return probe ? [{ appliance, probe }] : [];
      },
    );
    const recipes = dishes.filter(({ recipeId }) => recipeId);
    const menu = new Set(dishes.filter(({ recipeId }) => !recipeId));
    const hasRecipe = dice.happens(RECIPE_PROBABILITY);
    while (users.length < USER_COUNT) {
      const dish = dice.pick(hasRecipe && users.length === 0 ? recipes : [...menu]);
      menu.delete(dish);
      const index = cookingPlaces.findIndex(({ appliance }) => appliance.kind === dish.on);
      const [cookingPlace] = index < 0 ? [] : cookingPlaces.splice(index, 1);
      if (!cookingPlace) continue;
      const { appliance } = cookingPlace;
      const user = createScenarioUser(home, dice, dish, cookingPlace, (complaint) =>
        complaints.push(complaint),
      );
      onUserNeeded(appliance, (sessionId) => {
        needs.push({ at: now(), sessionId, host: user });
      });
      users.push(user);
      await user.startCook();
      await pass(dice.between(5, 60), 1000);
    }
  }

  async function keepLocked(seconds: number) {
    const unlock = home.lock();
    await pass(Math.min(seconds, 1200), 2000);
    unlock();
  }
  /** Places and states of the phone. Each function keeps it there for some seconds. */
  const places: Record<string, (seconds: number) => Promise<void>> = {
    'in a hand': (seconds) => pass(Math.min(seconds, 300), 1000),
    'on the table': keepLocked,
    'in a pocket': (seconds) =>
      home.sleep(seconds, PACE_SEC * 1000, () => {
        watch();
        return shouldOpenApp();
      }),
    'in a drawer, with the app closed': (seconds) => home.restart(seconds, { isWanted: shouldOpenApp }),
    async 'at the neighbours’'(seconds) {
      for (const hub of hubs) hub.setConnectivity({ isInRange: false });
      await keepLocked(seconds);
      for (const hub of hubs) hub.setConnectivity({ isInRange: true });
    },
  };

  // Connect the hubs by Bluetooth in half of the runs. In the others they are connected only by Wi-Fi.
  if (dice.happens(0.5)) {
    await home.connectHubs();
    // Wait until the phone has reconnected to the cloud, which it does for each new hub. Real users connect their hubs
    // long before they cook.
    await pass(60);
  }
  await startCooks();
  while (users.some((user) => !user.isFinished()) && now() - startedAt < LATEST_SEC * 1000) {
    const place = dice.pick(Object.keys(places));
    logbook.note(`The phone is ${place}`);
    await places[place]?.(dice.pick([180, 900, HOUR_SEC, 2 * HOUR_SEC]));
    await pass(dice.between(20, 90), 1000);
  }
  // Plug in the appliances that users have unplugged.
  for (const { appliance } of users) appliance.setConnectivity({ isPluggedIn: true });
  await home.restart(NIGHT_SEC);
  await pass(60, 1000);
  clearInterval(watching);

  const found = checkScenarios({ users, needs, phoneAlerts: home.phoneAlerts, messages, startedAt });
  complaints.push(...found.complaints, ...logbook.failures);
  return { dinners: users.length, needless: found.needless, complaints };
}
export type ScenarioResult = Awaited<ReturnType<typeof runScenarios>>;
