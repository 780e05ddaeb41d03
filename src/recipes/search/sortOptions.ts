import type { SortOption } from '@/ui/shared/filters/SortHeader';

/** Sort orders for the results, with the values that the search service uses. */
export const SORT_BY_DATA: readonly SortOption[] = [
  { display: 'New to Old', value: 'updated_at-desc' },
  { display: 'Old to New', value: 'updated_at-asc' },
  { display: 'Time, More to Less', value: 'total_time-desc' },
  { display: 'Time, Less to More', value: 'total_time-asc' },
  { display: 'Relevance', value: '' },
  { display: 'Easy to Hard', value: 'difficulty_level_number-asc' },
  { display: 'Hard to Easy', value: 'difficulty_level_number-desc' },
  { display: 'Popularity', value: 'total_likes-desc' },
];

const RELEVANCE = 4;

/** Returns the index of a sort order. By default, returns the index of "Relevance". */
export function findSortIndex(sortBy: string | undefined): number {
  const index = SORT_BY_DATA.findIndex(({ value }) => value === sortBy);
  return index < 0 ? RELEVANCE : index;
}
