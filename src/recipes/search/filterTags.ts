import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { getDeviceCategoryIdQueryParam } from '@/state/recipesHome/deviceCategory';
import { currentDeviceCategoryIdSelector } from '@/state/recipesHome/selectors';
import type { RecipeFilters } from '@/state/recipesHome/types';
import { selectedTagsSelector } from '@/state/search/selectors';
import type { SearchFilterTag } from '@/state/search/types';

const APPLIANCE = 'device_category_id';

/** Returns one tag for each value of each filter. */
export const getFilterTags = (filters: RecipeFilters): SearchFilterTag[] =>
  Object.entries(filters).flatMap(([section, values = []]) =>
    [values].flat().map((tag) => ({ section, tag })),
  );

interface Choice {
  customFilters?: RecipeFilters;
  /** Tags that the user has selected. They are added after the other tags. */
  selectedSearchTags?: readonly SearchFilterTag[];
  /** Whether to ignore `appliance` if the selected tags include an appliance. */
  searchTagsOverrideAppliance?: boolean;
  /** Filter for the appliance that the Recipes tab shows. */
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
  /** Whether to add a filter for the appliance that the Recipes tab shows. */
  setCurrentDevice?: boolean;
}

/** Returns the search filters for the Recipes tab or for one of its sections. */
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

/**
 * Returns the filters with which a search on the Recipes tab starts: the filters that are already selected, and one for
 * the tab's appliance.
 */
export function getInitialSearchTags(): SearchFilterTag[] {
  const state = getStore().getState();
  return joinFilterTags({
    selectedSearchTags: selectedTagsSelector(state),
    searchTagsOverrideAppliance: true,
    appliance: getDeviceCategoryIdQueryParam(currentDeviceCategoryIdSelector(state)),
  });
}
