import { useCallback } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { categoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategorySearchFilter } from '@/state/search/filters';

/**
 * Returns a function that returns the displayed name of a filter tag. The tag of an appliance category is only an id.
 */
export function useGetTagDisplayName() {
  const categories = useAppSelector(categoriesSelector);
  return useCallback(
    (tag: string, section: string): string =>
      section === deviceCategorySearchFilter.key ? (categories[tag]?.name ?? '') : tag,
    [categories],
  );
}
