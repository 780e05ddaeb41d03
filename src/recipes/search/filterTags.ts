import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { getDeviceCategoryIdQueryParam } from '@/state/recipesHome/deviceCategory';
import { currentDeviceCategoryIdSelector } from '@/state/recipesHome/selectors';
import type { RecipeFilters } from '@/state/recipesHome/types';
import { selectedTagsSelector } from '@/state/search/selectors';
import type { SearchFilterTag } from '@/state/search/types';

const APPLIANCE = 'device_category_id';

/** One tag for each value of each filter. */
export const getFilterTags = (filters: RecipeFilters): SearchFilterTag[] =>
  Object.entries(filters).flatMap(([section, values = []]) =>
    [values].flat().map((tag) => ({ section, tag })),
  );

interface Choice {
  customFilters?: RecipeFilters;
  /** Follow the others. */
  selectedSearchTags?: readonly SearchFilterTag[];
  /** An appliance among the selected tags takes the place of the tab's. */
  searchTagsOverrideAppliance?: boolean;
  /** The filter for the tab's appliance. */
  appliance?: string;
}

export function joinFilterTags({
  customFilters = {},
  selectedSearchTags = [],
  searchTagsOverrideAppliance = false,
  appliance,
}: Choice): SearchFilterTag[] {
  const isOverridden =
    searchTagsOverrideAppliance && selectedSearchTags.some(({ section }) => section === APPLIANCE);
  const tags = getFilterTags(appliance ? { ...customFilters, [APPLIANCE]: appliance } : customFilters).filter(
    ({ section }) => !isOverridden || section !== APPLIANCE,
  );
  const isNew = (added: SearchFilterTag) =>
    !tags.some(({ section, tag }) => section === added.section && tag === added.tag);
  return [...tags, ...selectedSearchTags.filter(isNew)];
}

interface Options {
  customFilters?: RecipeFilters;
  /** Adds the appliance that the Recipes tab shows. */
  setCurrentDevice?: boolean;
}

/** The search's filters for a section of the Recipes tab, or for the tab itself. */
export function useHomeFilterTags({ customFilters, setCurrentDevice = false }: Options): SearchFilterTag[] {
  const categoryId = useAppSelector(currentDeviceCategoryIdSelector);
  return useMemo(
    () =>
      joinFilterTags({
        customFilters,
        appliance: setCurrentDevice ? getDeviceCategoryIdQueryParam(categoryId) : undefined,
      }),
    [customFilters, setCurrentDevice, categoryId],
  );
}

/** What a search on the Recipes tab begins with: what is chosen already, and the tab's appliance. */
export function getFirstTags(): SearchFilterTag[] {
  const state = getStore().getState();
  return joinFilterTags({
    selectedSearchTags: selectedTagsSelector(state),
    searchTagsOverrideAppliance: true,
    appliance: getDeviceCategoryIdQueryParam(currentDeviceCategoryIdSelector(state)),
  });
}
