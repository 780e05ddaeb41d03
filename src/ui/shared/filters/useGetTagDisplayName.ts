import { useCallback } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { categoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategorySearchFilter } from '@/state/search/filters';

/** Gives the function that names a filter tag: the tag of an appliance category is only its id. */
export function useGetTagDisplayName() {
  const categories = useAppSelector(categoriesSelector);
  return useCallback(
    (tag: string, section: string): string =>
      section === deviceCategorySearchFilter.key ? (categories[tag]?.name ?? '') : tag,
    [categories],
  );
}
