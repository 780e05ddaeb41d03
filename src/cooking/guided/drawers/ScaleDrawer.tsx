/*
 * Renders nothing, and waits for a page's request to open the scale dialog. It must stay mounted
 * for requests to be handled.
 */
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  progressIndexSelector,
  scaleIngredientsSelector,
} from '@/state/guidedCooking/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { usePageRequest } from './usePageRequest';

/** Opens the kitchen scale on request, with the ingredients of the current step. */
export function ScaleDrawer() {
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  usePageRequest(UpdateTopLevelKeys.ScaleDrawerUpdateRequest, () => {
    // Read at the time of the request, not during rendering, so the step and its ingredients are
    // the current ones and progress doesn't re-render this component. A step without ingredients
    // gives an empty list.
    const state = getStore().getState();
    const index = progressIndexSelector(state, { recipeId });
    modalPortal.show('ScaleDrawer', {
      isGC: true,
      hasMutiplyScale: true,
      deviceId: currentDeviceIdSelector(state, { recipeId }),
      ingredients: scaleIngredientsSelector(state, { recipeId, index }) ?? [],
      context: 'guided_cooking',
    });
  });
  return null;
}
