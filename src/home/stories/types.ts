import type { HomeRecipe, Story } from '@/cloud/graphql/documents/homeFeedTypes';
import type { NoNull } from '@/cloud/graphql/useNoNull';

export type StoryRecipe = NoNull<HomeRecipe>;

/** Recipes that somebody has put together or shared have no name as a story. */
export type StoryRecord = Pick<NoNull<Story>, 'story_id' | 'recipes' | 'recommendation_id'> &
  Partial<NoNull<Story>>;
