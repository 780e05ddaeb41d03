import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { RecipeDrawerProps } from '@/recipes/cards/RecipeDrawer';
import { SectionHeader } from '@/recipes/home/SectionHeader';
import { RECIPES_HOME_SHADOW_PADDING } from '@/recipes/home/sections';
import { RecipeCardUtil } from '@/recipes/lists/RecipeCardUtil';
import { RecipeCarousel } from '@/recipes/lists/RecipeCarousel';
import type { ViewedProfile } from './useViewedProfile';

/** If there are more recipes than this, a link opens the full list. */
const MOST_WITHOUT_LIST = 2;

interface Props {
  profile: Partial<ViewedProfile>;
  isOwn: boolean;
  onMorePress: (recipe: RecipeDrawerProps['recipe']) => void;
}

export function ProfileRecipes({ profile, isOwn, onMorePress }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'profile' });
  const navigation = useAppNavigation();
  const { recipes = [], user_id: userId, username = '' } = profile;
  if (recipes.length === 0) return null;
  const title = isOwn ? t('myRecipes') : `${t('recipesBy')} ${username.toUpperCase()}`;
  return (
    <>
      <SectionHeader
        title={title}
        actionText={recipes.length > MOST_WITHOUT_LIST ? t('seeAll') : undefined}
        onPressAction={() => navigation.navigate(SCREENS.SEE_ALL_PROFILE_RECIPES, { userId })}
      />
      <RecipeCarousel
        variant="scrolling"
        data={recipes}
        getKey={({ recipe_id }) => recipe_id}
        shadowPadding={RECIPES_HOME_SHADOW_PADDING}
        renderItem={(recipe) => (
          <RecipeCardUtil
            recipe={recipe}
            variant="regular"
            size="small"
            screenName={SCREENS.PROFILE_PAGE}
            sectionContent={title}
            shadowPadding={RECIPES_HOME_SHADOW_PADDING}
            onMorePress={onMorePress}
          />
        )}
      />
    </>
  );
}
