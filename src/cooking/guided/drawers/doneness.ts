import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { createSelector } from '@/state/access/createSelector';
import { recipeSectionsSelector } from '@/state/guidedCooking/selectors';

const PICTURE_SIZE = '512';

/** One of the levels that a recipe offers. */
export interface DonenessOption {
  name: string;
  /** Its address. */
  image: string;
  /** In °F. */
  target_temp?: number;
  remove_temp?: number;
  /** How long the cook takes then, in seconds. */
  total_time?: number;
  is_chef_pick?: boolean;
  is_usda_approved?: boolean;
  isProbeRequired?: boolean;
}

type RecipeDoneness = Partial<DonenessOption> & { doneness?: string };

/** The levels of the last section of a recipe that asks for the doneness, in the recipe's order. */
export const donenessDataFromSectionSelector = createSelector([recipeSectionsSelector], (sections) => {
  const action = sections
    ?.map(({ sections_recipes_actions: actions = [] }) =>
      actions.find(({ value }) => value.command === 'set_doneness'),
    )
    .findLast(Boolean);
  const levels: RecipeDoneness[] | undefined = action?.value.properties?.doneness_list;
  return levels?.map(
    (level): DonenessOption => ({
      ...level,
      name: level.doneness ?? '',
      image: resizedImageUrl({ imageUrl: level.image, size: PICTURE_SIZE }),
    }),
  );
});
