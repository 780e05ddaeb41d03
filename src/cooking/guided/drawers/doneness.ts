import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { createSelector } from '@/state/access/createSelector';
import { GUIDED_COOKING_THERMOMETER_COMMANDS } from '@/state/guidedCooking/model';
import { recipeSectionsSelector, recipeStepsSelector } from '@/state/guidedCooking/selectors';
import { findStepAction } from '@/state/guidedCooking/steps';
import type { RecipeDoneness } from '@/state/recipe/types';

const PICTURE_SIZE = '512';

export interface DonenessOption {
  name: string;
  /** URL. */
  image: string;
  /** In °F. */
  target_temp?: number;
  remove_temp?: number;
  /** Cooking time in seconds. */
  total_time?: number;
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
  isProbeRequired?: boolean;
}

const toOption = (level: RecipeDoneness): DonenessOption => ({
  ...level,
  name: level.doneness ?? level.name ?? '',
  image: resizedImageUrl({ imageUrl: level.image, size: PICTURE_SIZE }),
});

/** Doneness levels of the last section that asks for them, in the recipe's order. */
export const donenessDataFromSectionSelector = createSelector([recipeSectionsSelector], (sections) => {
  const action = sections
    ?.map(({ sections_recipes_actions: actions = [] }) =>
      actions.find(({ value }) => value.command === 'set_doneness'),
    )
    .findLast(Boolean);
  return action?.value.properties?.doneness_list?.map(toOption);
});

/** Doneness levels of the first step that asks for them, sorted by target temperature. */
export const donenessDataSelector = createSelector([recipeStepsSelector], (steps) =>
  steps
    ?.map(({ actions }) => findStepAction(actions, GUIDED_COOKING_THERMOMETER_COMMANDS.SET_DONENESS))
    .find(Boolean)
    ?.properties?.doneness_list?.map(toOption)
    .sort((one, other) => (one.target_temp ?? 0) - (other.target_temp ?? 0)),
);
