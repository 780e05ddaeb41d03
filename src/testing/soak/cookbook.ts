import { globalErrorActionCreators } from '@/state/globalError/actions';
import { NO_END } from '@/state/globalTimer/types';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import * as guided from '@/state/guidedCooking/selectors';
import { processActionCreators } from '@/state/process/actions';
import { findRecipe } from './countdowns';
import type { Dice } from './dice';
import type { Home } from './home';
import { inviteReader } from './reader';

const recipes: Partial<Record<string, string[]>> = {
  cooker: ['mushroom-risotto', 'beef-stew', 'chickpea-curry', 'chicken-stock'],
  hub: ['ribeye-steak', 'dill-salmon', 'roast-chicken', 'pulled-pork'],
  oven: ['chocolate-chip-cookies', 'margherita-pizza', 'rosemary-potatoes', 'salmon-bagel', 'milk-rolls'],
};
/** In seconds. Somebody who reads also stirs. */
const PATIENCE_SEC = 2400;

/** Somebody who cooks several recipes at once, each on an appliance of its own, with one of their pages on the screen. */
export function inviteCook(home: Home, dice: Dice) {
  const { dispatch, getState, pass, hubs, ovens, cookers } = home;
  const appliances = [hubs[0], hubs[2], ovens[0], cookers[0]].flatMap((appliance) => appliance ?? []);
  const dishes = appliances.map((appliance, place) => {
    const others = recipes[appliance.kind] ?? [];
    // The two hubs never cook the same recipe: the app knows it by its id.
    const book = others.filter((_, index) => appliance.kind !== 'hub' || index % 2 === place % 2);
    const readers = book.map((recipeId) => ({ recipeId, ...inviteReader(home, recipeId, appliance) }));
    return { appliance, readers, reader: dice.pick(readers) };
  });
  let current = dice.pick(dishes);
  let isOpen = false;
  let finished = 0;
  /** The app says that it couldn't stop the appliance, and asks for that. */
  let isToldToStop = false;

  home.onStart(() => {
    isOpen = false;
  });

  function turnTo(dish: typeof current) {
    if (isOpen) dispatch(actions.setForegroundRecipeId(''));
    current = dish;
    isOpen = false;
  }

  /** Somebody else cooks with the recipe's appliance, or its probe, as the app shows. */
  function makeRoom({ appliance }: typeof current) {
    const other = Object.entries(getState().Process.uniqueProcesses).find(
      ([, { deviceId, guidedId, probe_address }]) =>
        deviceId === appliance.id &&
        !guidedId &&
        (appliance.kind !== 'hub' || probe_address === appliance.probes[0]?.address),
    );
    if (other) dispatch(processActionCreators.endCook({ deviceId: appliance.id, sessionId: other[0] }));
  }

  /** What the app asks about the recipe. */
  function answer(dish: typeof current) {
    const { recipeId } = dish.reader;
    const alert = Object.entries(getState().GlobalError.errors).find(
      ([, { params }]) => params?.recipeId === recipeId,
    );
    if (!alert) return;
    makeRoom(dish);
    const [id, { code, params, buttons }] = alert;
    dispatch(globalErrorActionCreators.deleteError(id));
    const index = dice.between(0, Math.max(0, buttons.length - 1));
    dispatch(globalErrorActionCreators.processButtonTap({ code, index, params }));
  }

  const isDone = (recipeId: string) => guided.isRecipeFinishedSelector(getState(), { recipeId });
  const isActive = (recipeId: string) => guided.isRecipeActiveSelector(getState(), { recipeId });
  const isEnding = (recipeId: string) => guided.deleteGuidedSessionLoadingSelector(getState(), { recipeId });

  /** Puts the recipe away. Then the appliance gets another one. */
  function end({ recipeId }: { recipeId: string }) {
    if (!isEnding(recipeId)) dispatch(actions.deleteGuidedSession({ recipeId }));
  }

  function stopByHand({ appliance }: typeof current) {
    if (isToldToStop && appliance.kind === 'cooker') appliance.cancel();
    isToldToStop = false;
  }

  /** Nearly everybody lets the beans steam until the phone rings. */
  function mustWait({ appliance }: typeof current): boolean {
    const { timer } = (appliance.kind === 'cooker' && findRecipe(getState(), appliance)) || {};
    const { duration = NO_END, timerFinished } = timer ?? {};
    return duration < NO_END && !timerFinished;
  }

  function act() {
    const { reader } = current;
    const { recipeId } = reader;
    if (isActive(recipeId)) isToldToStop = guided.failedDeleteAttemptsSelector(getState(), { recipeId }) > 0;
    if (isOpen && !isActive(recipeId)) {
      finished += 1;
      stopByHand(current);
      current.reader = dice.pick(current.readers);
      turnTo(dice.pick(dishes));
    } else if (!isOpen) isOpen = reader.show();
    // The page has one button left, which ends the recipe. Somebody may wait for a friend who thinks better of it.
    else if (guided.hasAccessEndedSelector(getState(), { recipeId })) {
      if (dice.happens(0.1)) end(reader);
    } else if (isDone(recipeId) || dice.happens(0.002)) end(reader);
    else {
      answer(current);
      if (dice.happens(mustWait(current) ? 0.002 : 0.5)) reader.goOn();
      else reader.look();
      if (dice.happens(0.3)) reader.start();
      if (dice.happens(0.02)) makeRoom(current);
      if (dice.happens(0.02)) turnTo(dice.pick(dishes));
    }
  }

  return {
    act,
    count: () => finished,
    /** The probe, oven or cooker is a recipe's. */
    has: (deviceId: string, probe?: string) =>
      appliances.some(
        (appliance) =>
          appliance.id === deviceId && (appliance.kind !== 'hub' || appliance.probes[0]?.address === probe),
      ),
    /** With nothing in the way each recipe comes to its end. Gives those that don't. */
    async finish(): Promise<string[]> {
      const stuck: string[] = [];
      for (const dish of dishes) {
        const { reader } = dish;
        const { recipeId } = reader;
        if (!isActive(recipeId)) continue;
        turnTo(dish);
        await reader.open();
        const begin = Date.now();
        while (!isDone(recipeId) && isActive(recipeId) && Date.now() - begin < PATIENCE_SEC * 1000) {
          answer(dish);
          // While something else cooks there the app asks for another one, again and again.
          makeRoom(dish);
          await reader.act();
        }
        if (isActive(recipeId) && !isDone(recipeId)) {
          stuck.push(`"${recipeId}" stands still at ${reader.progress()}: ${JSON.stringify(reader.look())}`);
          continue;
        }
        for (let turn = 0; isActive(recipeId) && turn < 10; turn += 1) {
          end(reader);
          await pass(10);
        }
        if (isActive(recipeId)) stuck.push(`"${recipeId}" can't be ended`);
      }
      return stuck;
    },
  };
}
