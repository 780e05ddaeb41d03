import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import {
  cookingMethodSelector,
  isDeviceRunningSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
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

/** Whether the cooker has the recipe's food under pressure, and moves the recipe on itself. What it keeps warm is done. */
export function isUnderPressureSelector(state: RootState, props: ForRecipe): boolean {
  const device = { deviceId: currentDeviceIdSelector(state, props) };
  return (
    cookingMethodSelector(state, device) === COOKING_METHOD.PRESSURE &&
    operatingStateSelector(state, device) !== OPERATING_STATE.KEEP_WARM &&
    isDeviceRunningSelector(state, device) &&
    hasOwnCookSelector(state, props)
  );
}
