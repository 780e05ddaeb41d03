import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recipeByIdSelector } from '@/state/guidedCooking/selectors';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { useFinished } from '@/ui/shared/useFinished';

/**
 * The recipe of a page, fetched where it isn't there yet. The page asks again when somebody comes back to it: of several
 * pages that ask, only the last one is answered.
 */
export function useRecipe(recipeId: string) {
  const { getOverviewRecipe } = useSliceActions('Overview');
  const recipe = useAppSelector((state) => recipeByIdSelector(state, { recipeId }));
  const isFetching = useAppSelector(({ Overview }) => Overview.loadingRecipes);
  const [isMissing, setMissing] = useState(false);

  const isKnown = !!recipe;
  const ask = useCallback(() => void getOverviewRecipe(recipeId), [recipeId, getOverviewRecipe]);
  useFocusEffect(
    useCallback(() => {
      if (!isKnown) ask();
    }, [isKnown, ask]),
  );
  useFinished(isFetching, () => setMissing(!recipe));

  const failure = useFailure({ isLoading: isFetching, hasFailed: isMissing && !recipe, load: ask });
  return { recipe, failure };
}
