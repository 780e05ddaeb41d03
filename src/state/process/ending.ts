import type { UnknownAction } from '@reduxjs/toolkit';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { deviceRecipeIdSelector, gcLinkSelector } from '@/state/device/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { getHeldCooker, getHolder } from '@/state/guidedCookingV2/heldCooker';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { guidedCookingV2Actions } from '@/state/guidedCookingV2/slice';
import type { RootState } from '@/state/slices';
import { processActionCreators } from './actions';
import { getProbeSession } from './probeCooks';
import { processSessionIdSelector, uniqueProcessesSelector, uniqueProcessSelector } from './selectors';
import { getCurrentCooks } from './whose';

interface Place {
  deviceId: string;
  /** For a hub's probe. */
  probeAddress?: string;
}

/** The cook or the recipe that has an appliance or a probe, by its id here; the empty text where this phone knows of none. */
export function findOccupant(state: RootState, { deviceId, probeAddress }: Place): string {
  const processes = uniqueProcessesSelector(state);
  if (probeAddress) return String(getProbeSession(processes, probeAddress)?.sessionId ?? '');
  const current = getCurrentCooks(state, { deviceId }).find((id) => processes[id]);
  return current ?? processSessionIdSelector(state, { deviceId }) ?? getHolder(state, { deviceId }) ?? '';
}

interface Cook {
  deviceId: string;
  sessionId: string;
}

/** The recipe of this phone that ends with a cook, and how; nothing where another phone leads it. */
function readRecipe(state: RootState, { deviceId, sessionId }: Cook): { end?: UnknownAction } | undefined {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  if (isDocumentRecord(process)) {
    // One that keeps no cooker goes on without what it cooks.
    const isHeld = !!getHeldCooker(state, process);
    return isHeld ? { end: guidedCookingV2Actions.endRecipe({ sessionId }) } : undefined;
  }
  const isOfRecipe = process
    ? process.type === COOKING_CATEGORY.GUIDED_COOKING
    : !!gcLinkSelector(state, { deviceId });
  if (!isOfRecipe) return undefined;
  const noted = String(deviceRecipeIdSelector(state, { deviceId }) ?? '');
  const isLedHere = !!currentDeviceIdSelector(state, { recipeId: noted });
  const recipeId = process?.recipeId || (isLedHere && noted);
  return { end: recipeId ? guidedCookingActions.deleteGuidedSession({ recipeId }) : undefined };
}

/** What people lose with a cook: their recipe, one that another phone leads, or the cook alone. */
export function getLoss(state: RootState, cook: Cook): 'recipe' | 'othersRecipe' | 'cook' {
  const recipe = readRecipe(state, cook);
  if (!recipe) return 'cook';
  return recipe.end ? 'recipe' : 'othersRecipe';
}

/**
 * Ends a cook with the recipe that it belongs to, as `getLoss` says. Of a recipe on another phone only the cook ends. A caller
 * that takes nothing but the cook out of a recipe dispatches `endCook`.
 */
export const endRecipeOrCook = (state: RootState, { deviceId, sessionId }: Cook): UnknownAction =>
  readRecipe(state, { deviceId, sessionId })?.end ??
  processActionCreators.endCook({ deviceId, sessionId: sessionId || undefined });
