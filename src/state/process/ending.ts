import type { UnknownAction } from '@reduxjs/toolkit';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { deviceRecipeIdSelector, gcLinkSelector } from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { getReservedCookerId, getReservingSessionId } from '@/state/guidedCookingV2/reservedCooker';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import type { RootState } from '@/state/slices';
import { processActionCreators } from './actions';
import { getCurrentCookIds } from './cookOwner';
import { getProbeSession } from './probeCooks';
import { processSessionIdSelector, uniqueProcessesSelector, uniqueProcessSelector } from './selectors';

interface Place {
  deviceId: string;
  /** Only needed for a hub's probe. */
  probeAddress?: string;
}

/** Id of the cook or recipe that uses an appliance or a probe. Empty if this phone knows of none. */
export function findActiveCookId(state: RootState, { deviceId, probeAddress }: Place): string {
  const processes = uniqueProcessesSelector(state);
  if (probeAddress) return String(getProbeSession(processes, probeAddress)?.sessionId ?? '');
  const current = getCurrentCookIds(state, { deviceId }).find((id) => processes[id]);
  return (
    current ??
    processSessionIdSelector(state, { deviceId }) ??
    getReservingSessionId(state, { deviceId }) ??
    ''
  );
}

interface Cook {
  deviceId: string;
  sessionId: string;
}

/**
 * Returns the recipe that ends together with a cook. Undefined if there is none. `end` is the action that ends the
 * recipe. It is missing if the recipe is running on another phone.
 */
function readRecipe(state: RootState, { deviceId, sessionId }: Cook): { end?: UnknownAction } | undefined {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (isDocumentCook(process)) {
    // Only a recipe that keeps its cooker reserved ends with the cook. Other recipes continue.
    const isCookerReserved = !!getReservedCookerId(state, process);
    return isCookerReserved ? { end: guidedCookingV2Actions.endRecipe({ sessionId }) } : undefined;
  }
  const isOfRecipe = process
    ? process.type === COOKING_CATEGORY.GUIDED_COOKING
    : !!gcLinkSelector(state, { deviceId });
  if (!isOfRecipe) return undefined;
  const storedRecipeId = String(deviceRecipeIdSelector(state, { deviceId }) ?? '');
  const isGuidedHere = !!currentDeviceIdSelector(state, { recipeId: storedRecipeId });
  const recipeId = process?.recipeId || (isGuidedHere && storedRecipeId);
  return { end: recipeId ? guidedCookingActions.deleteGuidedSession({ recipeId }) : undefined };
}

/** What the user loses when a cook ends: a recipe on this phone, a recipe on another phone, or only the cook. */
export function getCookEndScope(state: RootState, cook: Cook): 'recipe' | 'othersRecipe' | 'cook' {
  const recipe = readRecipe(state, cook);
  if (!recipe) return 'cook';
  return recipe.end ? 'recipe' : 'othersRecipe';
}

/**
 * Returns the action that ends a cook and the recipe that it belongs to. If the recipe is on another phone, only the
 * cook ends. To end only the cook of a recipe, dispatch `endCook` instead.
 */
export const getEndRecipeOrCookAction = (state: RootState, { deviceId, sessionId }: Cook): UnknownAction =>
  readRecipe(state, { deviceId, sessionId })?.end ??
  processActionCreators.endCook({ deviceId, sessionId: sessionId || undefined });
