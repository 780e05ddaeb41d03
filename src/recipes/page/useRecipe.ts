import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recipeByIdSelector } from '@/state/guidedCooking/selectors';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { useFinished } from '@/ui/shared/useFinished';

/**
 * Returns the recipe for a page, and requests it if it isn't loaded yet.
 * It is requested again when the user returns to the page: if several pages request a recipe, only the last one gets a
 * response.
 */
export function useRecipe(recipeId: string) {
  const { getOverviewRecipe } = useSliceActions('Overview');
  const recipe = useAppSelector((state) => recipeByIdSelector(state, { recipeId }));
  const isFetching = useAppSelector(({ Overview }) => Overview.loadingRecipes);
  const [isMissing, setMissing] = useState(false);

  const isKnown = !!recipe;
  const loadRecipe = useCallback(() => void getOverviewRecipe(recipeId), [recipeId, getOverviewRecipe]);
  useFocusEffect(
    useCallback(() => {
      if (!isKnown) loadRecipe();
    }, [isKnown, loadRecipe]),
  );
  useFinished(isFetching, () => setMissing(!recipe));

  const failure = useRetryOnFailure({
    isLoading: isFetching,
    hasFailed: isMissing && !recipe,
    load: loadRecipe,
  });
  return { recipe, failure };
}
