import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { operatingStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { whoseCook } from '@/state/process/whose';
import type { RootState } from '@/state/slices';

interface ForRecipe {
  recipeId: string;
}

const findOwner = (state: RootState, props: ForRecipe) =>
  whoseCook(state, {
    deviceId: currentDeviceIdSelector(state, props),
    guidedId: guidedIdSelector(state, props),
  });

export const hasOwnCookSelector = (state: RootState, props: ForRecipe): boolean =>
  findOwner(state, props) === 'recipe';

/** What the recipe's cooker does, as far as the recipe is concerned: one that cooks for somebody else stands by. */
export function recipeCookerSelector(state: RootState, props: ForRecipe): number | undefined {
  const owner = findOwner(state, props);
  if (owner && owner !== 'recipe') return OPERATING_STATE.STANDBY;
  return operatingStateSelector(state, { deviceId: currentDeviceIdSelector(state, props) });
}
