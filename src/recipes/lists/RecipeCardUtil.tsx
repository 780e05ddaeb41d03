import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceName } from '@/base/catalogue/appliances';
import { secondsToTimeText } from '@/base/time/durations';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import type { ScreenName } from '@/navigation/screens';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import type { RecipeSummary } from '@/state/recipe/types';
import type { AvatarProfile } from '@/ui/shared/people/ProfileAvatar';
import { RecipeCard, type RecipeCardProps } from '../cards/RecipeCard';
import { useLike } from '../likes/useLike';
import { CarouselCard } from './CarouselCard';
import { useRecipeApplianceName } from './useRecipeApplianceName';

/** Fields that a card reads. Recipes of all services have them. */
export interface ListedRecipe
  extends Partial<
    Pick<RecipeSummary, 'recipe_id' | 'name' | 'cover_photo' | 'total_time' | 'device_used' | 'appliance'>
  > {
  /** Appliances for the recipe. The first one is used if `device_used` is empty. */
  devices?: { name?: string; model_number?: string }[];
  /** Profiles of the users who wrote the recipe. The first one is the author. */
  profiles?: { profile?: AvatarProfile }[];
  appliance_id?: string;
}

interface Props<Recipe extends ListedRecipe> {
  recipe: Recipe;
  onMorePress: (recipe: Recipe) => void;
  size?: RecipeCardProps['size'];
  /** `cover` is for carousels. */
  variant: 'regular' | 'cover';
  /** Where the card is, for analytics. */
  screenName: ScreenName;
  sectionName?: string;
  sectionContent?: string;
  /** Space for the card's shadow, above and below. */
  shadowPadding?: number;
}

/** Card of a recipe in any list. Opens the recipe, and shows whether the user likes it. */
export const RecipeCardUtil = memo(function RecipeCardUtil<Recipe extends ListedRecipe>({
  recipe,
  onMorePress,
  size,
  variant,
  screenName,
  sectionName,
  sectionContent = '',
  shadowPadding = 0,
}: Props<Recipe>) {
  const { recipe_id: recipeId = '', name = '', cover_photo: imageUrl, appliance } = recipe;
  const modelNumber = recipe.device_used || recipe.devices?.[0]?.model_number;
  const profile = recipe.profiles?.[0]?.profile;
  const applianceName = useRecipeApplianceName(recipe.appliance_id || appliance?.appliance_id);
  const { liked, likedAmount, toggleLike } = useLike(recipeId);
  const navigateToOverview = useNavigateToOverview();
  const isRegular = variant === 'regular';

  const card = {
    name,
    device: getDeviceName(modelNumber),
    time: secondsToTimeText(recipe.total_time),
    image: { uri: resizedImageUrl({ imageUrl }) },
    applianceName,
    liked,
    likedAmount,
    onLikePress: toggleLike,
    onMorePress: () => onMorePress(recipe),
    onPress: () =>
      navigateToOverview({
        screenName,
        sectionName,
        sectionContent,
        recipeId,
        recipeName: name,
        recipeDeviceUsed: modelNumber,
        componentName: isRegular ? ComponentNames.recipe_card.card : ComponentNames.recipe_card.carousel,
      }),
  };
  return (
    <View style={{ flexDirection: 'row', marginVertical: shadowPadding }}>
      {isRegular ? (
        <RecipeCard {...card} size={size} profile={profile} />
      ) : (
        <CarouselCard {...card} username={profile?.username ?? undefined} />
      )}
    </View>
  );
}) as <Recipe extends ListedRecipe>(props: Props<Recipe>) => React.ReactElement;
