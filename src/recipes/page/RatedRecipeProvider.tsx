import { createContext, type PropsWithChildren, useContext, useEffect } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { GetRecipeDocument, useGetRecipeQuery } from '@/cloud/graphql/documents/ratings';
import { useNoNullQuery, withoutNulls } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { type LateProps, LateProvider } from '@/ui/shared/LateProvider';
import { getStarCounts } from '../ratings/ratingCache';

const useQueriedRecipe = (recipe_id: string) =>
  useNoNullQuery(useGetRecipeQuery, { variables: { recipe_id }, freshness: 'current' });

const readAnswer = ({ recipe }: ReturnType<typeof useQueriedRecipe>['data']) => ({
  author: recipe?.profiles?.[0]?.profile,
  own: recipe?.viewer_rating,
  /** Nothing before the service has said whether there are any ratings. */
  counts: recipe && getStarCounts(recipe.ratings_aggregated),
});

let hasAsked = false;

/** What is stored. The first time it takes longer to read than a page may wait, and then there is nothing yet. */
function readStored(recipe_id: string) {
  const stored = hasAsked && graphqlClient.readQuery({ query: GetRecipeDocument, variables: { recipe_id } });
  return readAnswer(withoutNulls(stored) || {});
}

function useRated(recipeId: string) {
  const query = useQueriedRecipe(recipeId);
  useQueryFailure(query);
  useEffect(() => {
    hasAsked = true;
  }, []);
  return readAnswer(query.data);
}

const Context = createContext(readAnswer({}));

/** The writer of a recipe and what people think of it, for all views of its page. */
export const RatedRecipeProvider = (props: PropsWithChildren<LateProps>) => (
  <LateProvider context={Context} readFirst={readStored} useValue={useRated} {...props} />
);

export const useRatedRecipe = () => useContext(Context);
