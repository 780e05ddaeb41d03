import { useState } from 'react';
import { SocialActivityType } from '@/cloud/graphql/enums';
import type { FilterTag } from '@/ui/shared/filters/types';

const types: Record<string, SocialActivityType> = {
  COMMENTS: SocialActivityType.Comment,
  LIKES: SocialActivityType.Reaction,
  RATINGS: SocialActivityType.Rating,
};

/** What the list can be narrowed to. */
export const activityFilters = [{ tags: Object.keys(types).map((name) => ({ name })) }];

/** The chosen kinds in the order in which they were chosen; `types` is absent until the first choice. */
export function useActivityFilter() {
  const [tags, setTags] = useState<FilterTag[]>();
  const chosen = tags ?? [];
  return {
    tags: chosen,
    types: tags?.flatMap(({ tag }) => types[tag] ?? []),
    toggle(pressed: FilterTag) {
      const rest = chosen.filter(({ tag }) => tag !== pressed.tag);
      setTags(rest.length < chosen.length ? rest : [...chosen, pressed]);
    },
    clear: () => setTags([]),
  };
}
