import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { getDeviceCategoryIdQueryParam } from '@/state/recipesHome/deviceCategory';
import { currentDeviceCategoryIdSelector } from '@/state/recipesHome/selectors';
import type { RecipeFilters } from '@/state/recipesHome/types';
import type { SearchFilterTag } from '@/state/search/types';

const APPLIANCE = 'device_category_id';

/** One tag for each value of each filter. */
export const getFilterTags = (filters: RecipeFilters): SearchFilterTag[] =>
  Object.entries(filters).flatMap(([section, values = []]) =>
    [values].flat().map((tag) => ({ section, tag })),
  );

interface Options {
  customFilters?: RecipeFilters;
  /** Follow the others. */
  selectedSearchTags?: readonly SearchFilterTag[];
  /** An appliance among the selected tags takes the place of the tab's. */
  searchTagsOverrideAppliance?: boolean;
  /** Adds the appliance that the Recipes tab shows. */
  setCurrentDevice?: boolean;
}

interface Choice extends Omit<Options, 'setCurrentDevice'> {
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

/** The search's filters for a section of the Recipes tab, or for the tab itself. */
export function useHomeFilterTags({
  customFilters,
  selectedSearchTags,
  searchTagsOverrideAppliance,
  setCurrentDevice = false,
}: Options): SearchFilterTag[] {
  const categoryId = useAppSelector(currentDeviceCategoryIdSelector);
  return useMemo(
    () =>
      joinFilterTags({
        customFilters,
        selectedSearchTags,
        searchTagsOverrideAppliance,
        appliance: setCurrentDevice ? getDeviceCategoryIdQueryParam(categoryId) : undefined,
      }),
    [customFilters, selectedSearchTags, searchTagsOverrideAppliance, setCurrentDevice, categoryId],
  );
}
