import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { operatingStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { cooksForOthers, whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';

interface ForRecipe {
  recipeId: string;
}

const ask = (state: RootState, props: ForRecipe) => ({
  deviceId: currentDeviceIdSelector(state, props),
  guidedId: guidedIdSelector(state, props),
});

export const hasOwnCookSelector = (state: RootState, props: ForRecipe): boolean =>
  whoseCook(state, ask(state, props)) === 'recipe';

/** What the recipe's cooker does, as far as the recipe is concerned: one that cooks for somebody else stands by. */
export function recipeCookerSelector(state: RootState, props: ForRecipe): number | undefined {
  if (cooksForOthers(state, ask(state, props))) return OPERATING_STATE.STANDBY;
  return operatingStateSelector(state, { deviceId: currentDeviceIdSelector(state, props) });
}
