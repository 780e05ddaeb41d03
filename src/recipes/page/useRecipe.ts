import { useIsFocused } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recipeByIdSelector } from '@/state/guidedCooking/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { useFinished } from '@/ui/shared/useFinished';

/**
 * The recipe of a page, fetched where it isn't there yet. The page asks again when somebody comes back to it or to the
 * internet: of several pages that ask, only the last one is answered.
 */
export function useRecipe(recipeId: string) {
  const { getOverviewRecipe } = useSliceActions('Overview');
  const recipe = useAppSelector((state) => recipeByIdSelector(state, { recipeId }));
  const isFetching = useAppSelector(({ Overview }) => Overview.loadingRecipes);
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  const [isMissing, setMissing] = useState(false);

  const isFocused = useIsFocused();
  const mustAsk = !recipe && isFocused;
  const ask = useCallback(() => {
    setMissing(false);
    getOverviewRecipe(recipeId);
  }, [recipeId, getOverviewRecipe]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the connection is a reason to ask again
  useEffect(() => {
    if (mustAsk) ask();
  }, [mustAsk, isOffline, ask]);
  useFinished(isFetching, () => setMissing(!recipe));

  return { recipe, isMissing: isMissing && !recipe, askAgain: ask };
}
