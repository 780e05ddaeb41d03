import { useMemo, useState } from 'react';
import {
  useGetHomeRecipeQuery,
  useGetHomeRecipesQuery,
  useGetStoriesComponentQuery,
} from '@/cloud/graphql/documents/homeFeed';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import type { StoryRecipe, StoryRecord } from './types';

export interface StoriesSource {
  /** A single recipe. If it is set, the other sources are ignored. */
  recipeId?: string;
  /** Position in the feed of the component that contains the stories. */
  componentId?: number;
  /** Ids of recipes that form one story, separated by commas. */
  recipeIds?: string;
}

const makeStory = (recipes: StoryRecipe[]): StoryRecord => ({
  story_id: 'storyId',
  recommendation_id: 'recommendationId',
  recipes,
});

const isSameChoice = (one: readonly StoryRecord[], other: readonly StoryRecord[]) =>
  one.length === other.length && one.every(({ story_id }, index) => story_id === other[index]?.story_id);

/** Returns the stories to show. Empty while they load. */
export function useGetStories({ recipeId, componentId, recipeIds }: StoriesSource) {
  const wantsComponent = !recipeId && componentId !== undefined;
  const wantsList = !recipeId && !wantsComponent && Boolean(recipeIds);
  const single = useNoNullQuery(useGetHomeRecipeQuery, {
    variables: { recipe_id: recipeId ?? '' },
    freshness: 'stored',
    skip: !recipeId,
  });
  const component = useNoNullQuery(useGetStoriesComponentQuery, {
    variables: { order: componentId ?? 0 },
    freshness: 'stored',
    skip: !wantsComponent,
  });
  const list = useNoNullQuery(useGetHomeRecipesQuery, {
    variables: { ids: recipeIds?.split(',') },
    freshness: 'stored',
    skip: !wantsList,
  });
  const query = recipeId ? single : wantsComponent ? component : list;
  const hasFailed = Boolean(query.error);
  const failure = useQueryFailure(query);

  const { recipe } = single.data;
  const chosen = component.data.storiesComponent?.stories;
  const recipes = list.data.recipes?.recipes;
  const latest = useMemo((): readonly StoryRecord[] => {
    if (recipe) return [makeStory([recipe])];
    if (recipes?.length) return [makeStory(recipes)];
    // Remove the empty entries that the service may return.
    return (chosen ?? []).filter(Boolean);
  }, [recipe, recipes, chosen]);
  // Keep showing the current stories if the feed chooses other stories while the viewer is open. The new stories are
  // shown next time.
  const [shown, setShown] = useState(latest);
  const isCurrent = shown.length === 0 || isSameChoice(shown, latest);
  if (isCurrent && shown !== latest) setShown(latest);

  return {
    failure,
    stories: isCurrent ? latest : shown,
    /** Whether the query has ended without any stories. */
    isMissing: !query.loading && latest.length === 0,
    /** Whether the requested recipe has no video. */
    hasNoVideo: Boolean(recipeId) && !query.loading && !hasFailed && !recipe?.cover_trailer,
  };
}
