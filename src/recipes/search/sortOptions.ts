import type { SortOption } from '@/ui/shared/filters/SortHeader';

/** The orders that results can be put in, as the search service names them. */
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

/** The place of an order among the options; without one the best match stands first. */
export function findSortIndex(sortBy: string | undefined): number {
  const index = SORT_BY_DATA.findIndex(({ value }) => value === sortBy);
  return index < 0 ? RELEVANCE : index;
}
