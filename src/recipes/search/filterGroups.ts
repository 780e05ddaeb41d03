import type { CategoryRecord } from '@/state/device/types';
import { COOK_WITH_SECTION, deviceCategorySearchFilter } from '@/state/search/filters';
import type { SearchFilterGroup } from '@/state/search/types';

/** Filter groups, keyed by the type of the recipes service's tags. */
const tagGroups: Readonly<Record<string, Pick<SearchFilterGroup, 'key' | 'title'> | undefined>> = {
  convenience: { key: 'conveniences', title: 'Convenience' },
  diet: { key: 'diets', title: 'Diets' },
  dish: { key: 'tags', title: 'Dish' },
  course: { key: 'meals', title: 'Course' },
  cuisine: { key: 'cuisines', title: 'Cuisines' },
  occasion: { key: 'occasions', title: 'Occasion' },
};

const skillLevels: SearchFilterGroup = {
  key: 'difficulty_levels',
  title: 'Skill Level',
  tags: ['Easy', 'Medium', 'Advanced'].map((name) => ({ name })),
};

/** Returns the filter group for kinds of appliances. Ovens have no filter. */
export const getDeviceCategoryFilterGroup = (
  categories: Readonly<Record<string, CategoryRecord>>,
): SearchFilterGroup => ({
  ...deviceCategorySearchFilter,
  tags: Object.values(categories)
    .filter(({ short_code }) => short_code !== 'SO')
    .sort((one, other) => Number(one.category_id) - Number(other.category_id))
    .map(({ category_id: name }) => ({ name })),
});

type Tags = SearchFilterGroup['tags'];

/** Returns all other filter groups, from the service's tags and cooking appliances. */
export function convertToLegacySearchFilters(tags: Tags, appliances: Tags): SearchFilterGroup[] {
  return [
    ...(appliances.length > 0 ? [{ key: COOK_WITH_SECTION, title: 'Cook with', tags: appliances }] : []),
    skillLevels,
    ...[...new Set(tags.map(({ type = '' }) => type))].flatMap((type) => {
      const group = tagGroups[type];
      return group ? { ...group, tags: tags.filter((tag) => tag.type === type) } : [];
    }),
  ];
}
