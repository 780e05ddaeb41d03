import { createContext, type PropsWithChildren, useContext, useEffect } from 'react';
import { graphqlClient } from '@/cloud/graphql/client';
import { GetRecipeDocument, useGetRecipeQuery } from '@/cloud/graphql/documents/ratings';
import { useNoNullQuery, withoutNulls } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { type LazyValueProps, LazyValueProvider } from '@/ui/shared/LazyValueProvider';
import { getStarCounts } from '../ratings/ratingCache';

const useQueriedRecipe = (recipe_id: string) =>
  useNoNullQuery(useGetRecipeQuery, { variables: { recipe_id }, freshness: 'current' });

const getRatingData = ({ recipe }: ReturnType<typeof useQueriedRecipe>['data']) => ({
  author: recipe?.profiles?.[0]?.profile,
  own: recipe?.viewer_rating,
  /** Undefined until the service has responded. After that, zeros mean that there are no ratings. */
  counts: recipe && getStarCounts(recipe.ratings_aggregated),
});

let hasRequested = false;

/** Returns the cached ratings. The first read would delay the page, so the first page starts without them. */
function readStored(recipe_id: string) {
  const stored =
    hasRequested && graphqlClient.readQuery({ query: GetRecipeDocument, variables: { recipe_id } });
  return getRatingData(withoutNulls(stored) || {});
}

function useRated(recipeId: string) {
  const query = useQueriedRecipe(recipeId);
  useQueryFailure(query);
  useEffect(() => {
    hasRequested = true;
  }, []);
  return getRatingData(query.data);
}

const Context = createContext(getRatingData({}));

/** Provides a recipe's author and its ratings to all views of its page. */
export const RecipeRatingsProvider = (props: PropsWithChildren<LazyValueProps>) => (
  <LazyValueProvider context={Context} getInitialValue={readStored} useValue={useRated} {...props} />
);

export const useRecipeRatings = () => useContext(Context);
