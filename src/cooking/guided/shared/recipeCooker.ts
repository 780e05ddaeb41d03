import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import {
  cookingMethodSelector,
  isDeviceRunningSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { getCookOwner, isCookingSomethingElse } from '@/state/process/cookOwner';
import type { RootState } from '@/state/slices';

interface ForRecipe {
  recipeId: string;
}

const getCookQuery = (state: RootState, props: ForRecipe) => ({
  deviceId: currentDeviceIdSelector(state, props),
  guidedId: guidedIdSelector(state, props),
});

export const hasRecipeCookSelector = (state: RootState, props: ForRecipe): boolean =>
  getCookOwner(state, getCookQuery(state, props)) === 'recipe';

/** Returns the state of the recipe's cooker. STANDBY also means that the cooker is cooking something else. */
export function recipeCookerStateSelector(state: RootState, props: ForRecipe): number | undefined {
  if (isCookingSomethingElse(state, getCookQuery(state, props))) return OPERATING_STATE.STANDBY;
  return operatingStateSelector(state, { deviceId: currentDeviceIdSelector(state, props) });
}

/**
 * Whether the cooker has the recipe's food under pressure, and will advance the recipe itself. False once it only keeps
 * the food warm.
 */
export function isUnderPressureSelector(state: RootState, props: ForRecipe): boolean {
  const device = { deviceId: currentDeviceIdSelector(state, props) };
  return (
    cookingMethodSelector(state, device) === COOKING_METHOD.PRESSURE &&
    operatingStateSelector(state, device) !== OPERATING_STATE.KEEP_WARM &&
    isDeviceRunningSelector(state, device) &&
    hasRecipeCookSelector(state, props)
  );
}
