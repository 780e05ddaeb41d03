import { useState } from 'react';
import { SocialActivityType } from '@/cloud/graphql/enums';
import type { FilterTag } from '@/ui/shared/filters/types';

const types: Record<string, SocialActivityType> = {
  COMMENTS: SocialActivityType.Comment,
  LIKES: SocialActivityType.Reaction,
  RATINGS: SocialActivityType.Rating,
};

export const activityFilters = [{ tags: Object.keys(types).map((name) => ({ name })) }];

/** Returns the chosen kinds, in the order in which the user chose them. `types` is undefined until the first choice. */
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
