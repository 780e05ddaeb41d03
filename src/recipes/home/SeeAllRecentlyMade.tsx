import { memo, useLayoutEffect } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getHistorySelector } from '@/state/recipesHome/selectors';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { RecipeCardUtil } from '../lists/RecipeCardUtil';
import { RecipeList } from '../lists/RecipeList';

const TITLE = 'Recently Made';

/** Every recipe that the person has cooked lately. */
export const SeeAllRecentlyMade = memo(function SeeAllRecentlyMade() {
  const { histories, historyCursor, loadingHistory, loadingMore } = useAppSelector(getHistorySelector);
  const { getRecipesHistory } = useSliceActions('RecipesHome');
  // Before anything is seen: the list may still hold what was made before.
  useLayoutEffect(() => void getRecipesHistory(true), [getRecipesHistory]);
  const { openDrawer, drawer } = useRecipeDrawer();
  return (
    <RecipeList
      navTitle={TITLE}
      data={histories}
      keyExtractor={({ data }, index) => `${data?.recipe_id ?? ''}-${index}`}
      renderItem={({ data }) =>
        data ? (
          <RecipeCardUtil
            recipe={data}
            variant="regular"
            size="small"
            onMorePress={openDrawer}
            screenName={SCREENS.RECIPES_HOME}
            sectionName="scrolling"
            sectionContent={TITLE}
          />
        ) : null
      }
      loading={loadingHistory}
      loadingMore={loadingMore}
      onEndReached={() => {
        if (historyCursor && !loadingMore) getRecipesHistory(false);
      }}
      emptyIllustration="missing4"
    >
      {drawer}
    </RecipeList>
  );
});
