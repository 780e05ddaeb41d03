/*
 * Resumes guided cooking when the component mounts: it provides a lookup of the recipe's device
 * type, then dispatches four actions in order.
 */
import { useEffect } from 'react';
import { provideRecipeModel } from '@/devices/bluetooth/scanGate';
import { type AppStore, getStore } from '@/state/access/store';
import { guidedCookingActions as actions } from '@/state/guidedCooking/actions';
import { firstRecipeDeviceTypeSelector, foregroundRecipeIdSelector } from '@/state/guidedCooking/selectors';

/** Takes up the guided recipes that were under way, when everything that was stored is back. */
export function resumeRecipes({ dispatch }: AppStore): void {
  // Provided before the dispatches, so the lookup is in place for whatever they set off. It finds
  // the foreground recipe in the state passed at each call, so a later change of recipe is
  // respected.
  provideRecipeModel((state) =>
    firstRecipeDeviceTypeSelector(state, { recipeId: foregroundRecipeIdSelector(state) }),
  );
  dispatch(actions.initGuidedCooking());
  dispatch(actions.fetchData());
  dispatch(actions.processGuidedCookingData());
  dispatch(actions.checkAllConditions());
}

export function useGuidedCookingEvent(): void {
  useEffect(() => resumeRecipes(getStore()), []);
}
