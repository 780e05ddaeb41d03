import type { HomeRecipe, Story } from '@/cloud/graphql/documents/homeFeedTypes';
import type { NoNull } from '@/cloud/graphql/useNoNull';

export type StoryRecipe = NoNull<HomeRecipe>;

/** A story of the feed, or one made from shared recipes, which has no name. */
export type StoryRecord = Pick<NoNull<Story>, 'story_id' | 'recipes' | 'recommendation_id'> &
  Partial<NoNull<Story>>;
