/*
 * Gathers the recipe in the foreground, its step and its session from the store, and wraps two
 * actions around them. The recipe's id is read first, because the other selectors look up their
 * values by it. Events logged through the result carry the recipe and session of the latest
 * render.
 */
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  foregroundRecipeIdSelector,
  guidedIdSelector,
  progressIndexSelector,
  recipeNameSelector,
} from '@/state/guidedCooking/selectors';

type ToolEvent = Extract<Parameters<typeof logEvent>[0], `gc.tool_bar.${string}`>;
/**
 * `Extract` keeps just those names that the store's key list also contains, so a key renamed there
 * drops out of this type and its callers stop compiling.
 */
type PageRequest = Extract<
  (typeof UpdateTopLevelKeys)[keyof typeof UpdateTopLevelKeys],
  'probeButtonDrawerUpdateRequest' | 'temperatureStatusDrawerUpdateRequest' | 'scaleDrawerUpdateRequest'
>;

/**
 * Returns what the toolbar's cards have in common: the open recipe, its current step, and functions for analytics and
 * for opening drawers.
 */
export function useToolbarCard() {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const index = useAppSelector((state) => progressIndexSelector(state, { recipeId }));
  const guidedId = useAppSelector((state) => guidedIdSelector(state, { recipeId }));
  const name = useAppSelector((state) => recipeNameSelector(state, { recipeId }));
  return {
    recipeId,
    guidedId,
    index,
    // The name may be undefined, in which case an empty string is logged.
    log: (event: ToolEvent) =>
      logEvent(event, { recipe_id: recipeId, recipe_name: name ?? '', session_id: guidedId }),
    openDrawer: (key: PageRequest) => updateTopLevelValueByKey({ key, value: true }),
  };
}
