import { memo } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import { getDeviceName } from '@/base/catalogue/appliances';
import { secondsToTimeText } from '@/base/time/durations';
import { useAppSelector } from '@/state/access/hooks';
import {
  createGuidedSessionLoadingSelector,
  deleteGuidedSessionLoadingSelector,
} from '@/state/guidedCooking/selectors';
import type { Recipe } from '@/state/recipe/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ProfileAvatar } from '@/ui/shared/people/ProfileAvatar';
import { StarRating } from '@/ui/shared/StarRating';
import { LikeButton } from '../likes/LikeButton';
import { useLike } from '../likes/useLike';
import { getNumRatings, getRatingsWeightedAverage } from '../ratings/counts';
import { Introduction } from './Introduction';
import {
  Appliance,
  CTAWrapper,
  DeliveryTips,
  Doneness,
  GCButton,
  InfoColumn,
  InfoColumns,
  InfoName,
  InfoValue,
  NumStarRatingsLabel,
  RecipeName,
  RecipeProfileWrapper,
  RowTagWrapper,
  SpreadRowWrapper,
  StarRatingWrapper,
  StyledTag,
} from './layout';
import { useRecipeRatings } from './RecipeRatingsProvider';
import { getYieldText, hasDonenessChoice } from './recipeTexts';

interface OpinionsProps {
  recipeId: string;
  onStarsPress: () => void;
  onLayout: (event: LayoutChangeEvent) => void;
}

const NOT_KNOWN: readonly number[] = [];

export const RatingAndLikes = memo(function RatingAndLikes({
  recipeId,
  onStarsPress,
  onLayout,
}: OpinionsProps) {
  const { counts: known } = useRecipeRatings();
  const counts = known ?? NOT_KNOWN;
  const { liked, likedAmount, toggleLike } = useLike(recipeId);
  const ratings = getNumRatings({ counts });
  const average = getRatingsWeightedAverage({ counts, roundDecimal: 1 });
  const none = known ? 'No ratings yet' : 'Ratings';
  return (
    <SpreadRowWrapper onLayout={onLayout}>
      <StarRatingWrapper
        aria-label={average ? `${average} / 5 Stars, ${ratings} Ratings` : none}
        onPress={onStarsPress}
      >
        <StarRating rating={getRatingsWeightedAverage({ counts })} starSize="small" />
        <NumStarRatingsLabel>{ratings > 0 ? ratings : ''}</NumStarRatingsLabel>
      </StarRatingWrapper>
      <LikeButton {...{ liked, likedAmount }} onLikePress={toggleLike} />
    </SpreadRowWrapper>
  );
});

interface CookButtonProps {
  isActive: boolean;
  /** Whether the recipe is ending. */
  isEnding: boolean;
  onPress: () => void;
  onLayout: (event: LayoutChangeEvent) => void;
}

export const CookButton = memo(function CookButton({
  isActive,
  isEnding,
  onPress,
  onLayout,
}: CookButtonProps) {
  // Also disable the button while another recipe is starting or ending.
  const isCreating = useAppSelector(createGuidedSessionLoadingSelector);
  const isDeleting = useAppSelector(deleteGuidedSessionLoadingSelector);
  return (
    <CTAWrapper onLayout={onLayout}>
      <GCButton disabled={isCreating || isDeleting} loading={isEnding} textTransform="none" onPress={onPress}>
        {isActive ? 'RESUME GUIDED COOKING' : 'START GUIDED COOKING'}
      </GCButton>
    </CTAWrapper>
  );
});

interface HeadProps {
  recipe: Recipe;
  onDeliveryPress: () => void;
}

export const RecipePageHeader = memo(function Head({ recipe, onDeliveryPress }: HeadProps) {
  const styles = useStyles();
  const appliance = getDeviceName(recipe.device_used);
  const description = recipe.description?.trim();
  const details = [
    ['difficulty', recipe.difficulty_level],
    ['active time', secondsToTimeText(recipe.active_time)],
    ['total time', secondsToTimeText(recipe.total_time)],
    ['yield', getYieldText(recipe)],
  ] as const;
  return (
    <View style={styles.block}>
      <View style={styles.title}>
        {appliance ? <Appliance>{appliance}</Appliance> : null}
        <RecipeName>{recipe.name}</RecipeName>
        <Author recipe={recipe} />
        {hasDonenessChoice(recipe.steps) && <Doneness />}
      </View>
      <DeliveryTips onPress={onDeliveryPress} />
      <InfoColumns>
        {details.map(([name, value]) =>
          value ? (
            <InfoColumn key={name}>
              <InfoName>{name}</InfoName>
              <InfoValue>{value}</InfoValue>
            </InfoColumn>
          ) : null,
        )}
      </InfoColumns>
      {recipe.diets.length > 0 && (
        <RowTagWrapper>
          {recipe.diets.map(({ diet_id, name }) => (
            <StyledTag key={diet_id}>{name}</StyledTag>
          ))}
        </RowTagWrapper>
      )}
      {description ? <Introduction>{description}</Introduction> : null}
    </View>
  );
});

function Author({ recipe }: Pick<HeadProps, 'recipe'>) {
  const { author = recipe.profiles?.[0]?.profile } = useRecipeRatings();
  return (
    author && (
      <RecipeProfileWrapper>
        <ProfileAvatar profile={author} textVariant="subhead1" />
      </RecipeProfileWrapper>
    )
  );
}

const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  block: {
    gap: spacing.sm,
    paddingHorizontal: deviceInfo.isSmallMobile ? spacing.m : spacing.sm,
    paddingBottom: spacing.s,
  },
  title: { gap: spacing.s },
}));
