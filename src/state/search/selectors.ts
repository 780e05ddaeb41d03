import { createSelector } from '@/state/access/createSelector';
import { deviceCategoryIdFromPropsSelector } from '@/state/access/propsSelectors';
import type { DeviceRootState } from '@/state/device/baseSelectors';
import { smartThermometerCategoryIdSelector } from '@/state/device/selectors';
import { ALL_RECIPES_DEVICE_CATEGORY_ID } from '@/state/recipesHome/deviceCategory';
import { COOK_WITH_SECTION, deviceCategorySearchFilter } from './filters';
import type { SearchSliceState } from './types';

interface SearchState extends DeviceRootState {
  Search: SearchSliceState;
}

interface ForCategory {
  deviceCategoryId: string | undefined;
}

export const searchSelectedTags = ({ Search }: SearchState) => Search.selectedTags;
export const searchSearchText = ({ Search }: SearchState) => Search.searchText;
export const searchShowResult = ({ Search }: SearchState) => Search.showResult;
export const selectedTagsSelector = searchSelectedTags;
export const filterStateSelector = ({ Search }: SearchState) => Search.filtersState;
export const filterStateDataSelector = (state: SearchState) => filterStateSelector(state)?.data;

/**
 * Whether recipes for the thermometer are selected. Only these can also be filtered by the appliance in which the food
 * is cooked.
 */
export const isSmartThermometerTagSelectedSelector = createSelector(
  [selectedTagsSelector, smartThermometerCategoryIdSelector],
  (tags, thermometerId) => tags.some(({ tag }) => tag === thermometerId),
);

/** The filter groups that are currently available. */
export const filteredFilterDataSelector = createSelector(
  [filterStateDataSelector, isSmartThermometerTagSelectedSelector],
  (groups, isThermometer) => (groups ?? []).filter(({ key }) => isThermometer || key !== COOK_WITH_SECTION),
);

/**
 * The selected tags with the given appliance category instead of the selected one. Without a category, or for the
 * recipes of all appliances, the tag for the category is left out.
 */
export const filtersResetForCategoryIdSelector = createSelector(
  [
    selectedTagsSelector,
    (state: SearchState, props: ForCategory) => deviceCategoryIdFromPropsSelector(state, props),
  ],
  (tags, tag) =>
    tags.flatMap((selected) => {
      if (selected.section !== deviceCategorySearchFilter.key) return selected;
      return !tag || tag === ALL_RECIPES_DEVICE_CATEGORY_ID ? [] : { ...selected, tag };
    }),
);

/** The selected tags whose filter group is currently available. */
export const filtersSanitizedForAppliancesSelector = createSelector(
  [selectedTagsSelector, isSmartThermometerTagSelectedSelector],
  (tags, isThermometer) => tags.filter(({ section }) => isThermometer || section !== COOK_WITH_SECTION),
);
