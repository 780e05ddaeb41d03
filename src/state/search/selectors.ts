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

/** Only recipes for the thermometer are also told apart by what the food is cooked in. */
export const isSmartThermometerTagSelectedSelector = createSelector(
  [selectedTagsSelector, smartThermometerCategoryIdSelector],
  (tags, thermometerId) => tags.some(({ tag }) => tag === thermometerId),
);

/** The groups that people can choose from now. */
export const filteredFilterDataSelector = createSelector(
  [filterStateDataSelector, isSmartThermometerTagSelectedSelector],
  (groups, isThermometer) => (groups ?? []).filter(({ key }) => isThermometer || key !== COOK_WITH_SECTION),
);

/** The chosen tags after the Recipes tab has changed to another category. */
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

/** The chosen tags without those that aren't offered any more. */
export const filtersSanitizedForAppliancesSelector = createSelector(
  [selectedTagsSelector, isSmartThermometerTagSelectedSelector],
  (tags, isThermometer) => tags.filter(({ section }) => isThermometer || section !== COOK_WITH_SECTION),
);
