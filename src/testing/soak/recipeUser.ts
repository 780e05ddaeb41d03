import { globalErrorActionCreators } from '@/state/globalError/actions';
import { NO_END } from '@/state/globalTimer/types';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import * as guided from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import { findRecipe } from './countdowns';
import type { Dice } from './dice';
import type { Home } from './homeSimulation';
import { createRecipeFollower } from './recipeFollower';

const recipes: Partial<Record<string, string[]>> = {
  cooker: ['mushroom-risotto', 'beef-stew', 'chickpea-curry', 'chicken-stock'],
  hub: ['ribeye-steak', 'dill-salmon', 'roast-chicken', 'pulled-pork'],
  oven: ['chocolate-chip-cookies', 'margherita-pizza', 'rosemary-potatoes', 'salmon-bagel', 'milk-rolls'],
};
/** Longest time that a recipe may need to reach its end, in seconds. The user does all its steps without delay. */
const PATIENCE_SEC = 2400;

/** A user who cooks several recipes at the same time, each on its own appliance. One of their pages is open. */
export function createRecipeUser(home: Home, dice: Dice) {
  const { dispatch, getState, pass, hubs, ovens, cookers } = home;
  const appliances = [hubs[0], hubs[2], ovens[0], cookers[0]].flatMap((appliance) => appliance ?? []);
  const dishes = appliances.map((appliance, place) => {
    const others = recipes[appliance.kind] ?? [];
    // Give the two hubs different recipes, because the app identifies a recipe by its id.
    const recipeIds = others.filter((_, index) => appliance.kind !== 'hub' || index % 2 === place % 2);
    const readers = recipeIds.map((recipeId) => ({
      recipeId,
      ...createRecipeFollower(home, recipeId, appliance),
    }));
    return { appliance, readers, reader: dice.pick(readers) };
  });
  let current = dice.pick(dishes);
  let isOpen = false;
  let finished = 0;
  /** Whether the app has reported that it couldn't stop the appliance, and has asked the user to do it. */
  let isManualStopNeeded = false;

  home.onStart(() => {
    isOpen = false;
  });

  function switchTo(dish: typeof current) {
    if (isOpen) dispatch(actions.setForegroundRecipeId(''));
    current = dish;
    isOpen = false;
  }

  /** Ends another cook that uses the recipe's appliance or probe, if the app shows one. */
  function endOtherCook({ appliance }: typeof current) {
    const other = Object.entries(getState().Process.uniqueProcesses).find(
      ([, { deviceId, guidedId, probe_address }]) =>
        deviceId === appliance.id &&
        !guidedId &&
        (appliance.kind !== 'hub' || probe_address === appliance.probes[0]?.address),
    );
    if (other) dispatch(processActionCreators.endCook({ deviceId: appliance.id, sessionId: other[0] }));
  }

  /** Presses a random button of the recipe's alert, if there is one. */
  function answer(dish: typeof current) {
    const { recipeId } = dish.reader;
    const alert = Object.entries(getState().GlobalError.errors).find(
      ([, { params }]) => params?.recipeId === recipeId,
    );
    if (!alert) return;
    endOtherCook(dish);
    const [id, { code, params, buttons }] = alert;
    dispatch(globalErrorActionCreators.deleteError(id));
    const index = dice.between(0, Math.max(0, buttons.length - 1));
    dispatch(globalErrorActionCreators.processButtonTap({ code, index, params }));
  }

  const isDone = (recipeId: string) => guided.isRecipeFinishedSelector(getState(), { recipeId });
  const isActive = (recipeId: string) => guided.isRecipeActiveSelector(getState(), { recipeId });
  const isEnding = (recipeId: string) => guided.deleteGuidedSessionLoadingSelector(getState(), { recipeId });

  /** Ends the recipe. After that another one is cooked on the appliance. */
  function end({ recipeId }: { recipeId: string }) {
    if (!isEnding(recipeId)) dispatch(actions.deleteGuidedSession({ recipeId }));
  }

  function stopManually({ appliance }: typeof current) {
    if (isManualStopNeeded && appliance.kind === 'cooker') appliance.cancel();
    isManualStopNeeded = false;
  }

  /** Whether a cooker's timer is running for the recipe. Users nearly always wait for it. */
  function mustWait({ appliance }: typeof current): boolean {
    const { timer } = (appliance.kind === 'cooker' && findRecipe(getState(), appliance)) || {};
    const { duration = NO_END, timerFinished } = timer ?? {};
    return duration < NO_END && !timerFinished;
  }

  function act() {
    const { reader } = current;
    const { recipeId } = reader;
    if (isActive(recipeId))
      isManualStopNeeded = guided.failedDeleteAttemptsSelector(getState(), { recipeId }) > 0;
    if (isOpen && !isActive(recipeId)) {
      finished += 1;
      stopManually(current);
      current.reader = dice.pick(current.readers);
      switchTo(dice.pick(dishes));
    } else if (!isOpen) isOpen = reader.show();
    // If the appliance isn't shared any more, the page's only button ends the recipe. The user may wait in case the
    // friend shares it again.
    else if (guided.hasAccessEndedSelector(getState(), { recipeId })) {
      if (dice.happens(0.1)) end(reader);
    } else if (isDone(recipeId) || dice.happens(0.002)) end(reader);
    else {
      answer(current);
      if (dice.happens(mustWait(current) ? 0.002 : 0.5)) reader.pressPageButton();
      else reader.refreshPage();
      if (dice.happens(0.3)) reader.pressStart();
      if (dice.happens(0.02)) endOtherCook(current);
      if (dice.happens(0.02)) switchTo(dice.pick(dishes));
    }
  }

  return {
    act,
    count: () => finished,
    /** Whether a recipe uses this probe, oven or cooker. */
    has: (deviceId: string, probe?: string) =>
      appliances.some(
        (appliance) =>
          appliance.id === deviceId && (appliance.kind !== 'hub' || appliance.probes[0]?.address === probe),
      ),
    /** Follows all recipes to their end, without faults. Returns those that don't reach it. */
    async finish(): Promise<string[]> {
      const stuck: string[] = [];
      for (const dish of dishes) {
        const { reader } = dish;
        const { recipeId } = reader;
        if (!isActive(recipeId)) continue;
        switchTo(dish);
        await reader.open();
        const begin = Date.now();
        while (!isDone(recipeId) && isActive(recipeId) && Date.now() - begin < PATIENCE_SEC * 1000) {
          answer(dish);
          // End any other cook at this place. Otherwise the app would keep asking for another appliance.
          endOtherCook(dish);
          await reader.act();
        }
        if (isActive(recipeId) && !isDone(recipeId)) {
          stuck.push(
            `"${recipeId}" is stuck at ${reader.progress()}: ${JSON.stringify(reader.refreshPage())}`,
          );
          continue;
        }
        for (let attempt = 0; isActive(recipeId) && attempt < 10; attempt += 1) {
          end(reader);
          await pass(10);
        }
        if (isActive(recipeId)) stuck.push(`"${recipeId}" can't be ended`);
      }
      return stuck;
    },
  };
}
