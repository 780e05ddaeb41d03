/*
 * Keeps the sort order, tags and media switch of a comment list, and derives query variables from
 * them that stay the same object until one of these or the recipe changes.
 */
import { useMemo, useState } from 'react';
import type { CommentType, RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import type { FilterTag } from '@/ui/shared/filters/types';
import { SORT_OPTIONS_ARRAY } from '../data/sortOptions';

type TypeTag = FilterTag<CommentType>;

const PAGE_SIZE = 10;

export function useCommentFilter(recipe_id: string) {
  const [sortIndex, setSortIndex] = useState(0);
  const [tags, setTags] = useState<readonly TypeTag[]>([]);
  const [hasMedia, setHasMedia] = useState(false);
  // Switched off, the media filter is null rather than false.
  const variables = useMemo<RecipeCommentsVariables>(
    () => ({
      recipe_id,
      order_by: SORT_OPTIONS_ARRAY[sortIndex]?.value,
      comment_type_id: tags.flatMap(({ item }) => item?.comment_type_id ?? []),
      limit: PAGE_SIZE,
      has_media: hasMedia || null,
    }),
    [recipe_id, sortIndex, tags, hasMedia],
  );
  return {
    variables,
    sortIndex,
    setSortIndex,
    tags,
    hasMedia,
    setHasMedia,
    // Tags are compared by their `tag`, not by object. With A and B chosen, pressing B leaves [A],
    // and pressing C gives [A, B, C].
    toggleTag(pressed: TypeTag) {
      const others = tags.filter(({ tag }) => tag !== pressed.tag);
      setTags(others.length < tags.length ? others : [...tags, pressed]);
    },
    // The sort order stays as chosen.
    clear() {
      setTags([]);
      setHasMedia(false);
    },
  };
}
