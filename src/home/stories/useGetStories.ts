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
  /** One recipe, which counts before the others. */
  recipeId?: string;
  /** The place of the feed whose stories are meant. */
  componentId?: number;
  /** Recipes that make one story, with commas between them. */
  recipeIds?: string;
}

const makeStory = (recipes: StoryRecipe[]): StoryRecord => ({
  story_id: 'storyId',
  recommendation_id: 'recommendationId',
  recipes,
});

const isSameChoice = (one: readonly StoryRecord[], other: readonly StoryRecord[]) =>
  one.length === other.length && one.every(({ story_id }, index) => story_id === other[index]?.story_id);

/** The stories that somebody wants to see; none while they are on their way. */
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
    // The service may leave gaps.
    return (chosen ?? []).filter(Boolean);
  }, [recipe, recipes, chosen]);
  // The feed may choose other stories while somebody looks at these: those are for the next time.
  const [shown, setShown] = useState(latest);
  const isCurrent = shown.length === 0 || isSameChoice(shown, latest);
  if (isCurrent && shown !== latest) setShown(latest);

  return {
    failure,
    stories: isCurrent ? latest : shown,
    /** There is nothing to show, and nothing on its way. */
    isMissing: !query.loading && latest.length === 0,
    /** The recipe has no film. */
    hasNoFilm: Boolean(recipeId) && !query.loading && !hasFailed && !recipe?.cover_trailer,
  };
}
