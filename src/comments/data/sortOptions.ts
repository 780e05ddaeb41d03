/*
 * Pairs each sort order with its label; `value` is what a list's `order_by` is compared with, and
 * the array keeps the order written here.
 */
import type { SortOption } from '@/ui/shared/filters/SortHeader';

export const SORT_OPTIONS = {
  popular: { display: 'Popular', value: 'reactions_count-desc' },
  mostReplies: { display: 'Most Replies', value: 'replies_count-desc' },
  oldToNew: { display: 'Old to New', value: 'created_at-asc' },
  newToOld: { display: 'New to Old', value: 'created_at-desc' },
} as const satisfies Record<string, SortOption>;

export const SORT_OPTIONS_ARRAY: readonly SortOption[] = Object.values(SORT_OPTIONS);
