/*
 * Puts together what follows the main part of a recipe's page, in a fixed order. LowerSections
 * gets three lists of related recipes from the Overview slice through useRelatedRecipes, which
 * requests those that are missing, and hands each to a RecipeList with its own loading flag.
 * Ratings takes its numbers from the ratings context instead and keeps the state of its modal to
 * itself. The probe and tool sections appear only when they apply.
 */
import { memo, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { View } from 'react-native';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { ProbeTypeEnum } from '@/base/catalogue/probes';
import { ProbeMeasurement } from '@/cooking/setup/ProbeMeasurement';
import { i18n } from '@/i18n/i18n';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions, useSliceState } from '@/state/access/hooks';
import { AppRatingCoreTaskEnum } from '@/state/appRating/actions';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import type { Recipe, RecipeHit } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { RateRecipeModal, type SubmittedRating } from '../ratings/RateRecipeModal';
import { RecipeRatingsOverview } from '../ratings/RecipeRatingsOverview';
import { CommentsSection } from './CommentsSection';
import { KitchenTools } from './KitchenTools';
import { ProbeMeasurementsWrapper, StyledHeader } from './layout';
import { RecipeList } from './RecipeList';
import { useRecipeRatings } from './RecipeRatingsProvider';
import type { ViewRef } from './useScrolling';

/** Whether the user has a probe with marks for measuring the food. */
const hasMarkedProbe = (state: RootState) =>
  Object.values(accessoriesProbesSelector(state)).some(
    ({ registered, appearance }) =>
      registered && appearance?.attributes?.probe_type === ProbeTypeEnum.MeasurementMark,
  );

/**
 * Lives outside the component so that its identity never changes; a new function in each render
 * would defeat the memo of RecipeList.
 */
function explainParents() {
  const t = i18n.bind('portal', 'linkedRecipeModal');
  modalPortal.show('InfoModal', {
    size: 'small',
    title: t('title'),
    description: t('description'),
    buttons: [{ text: t('button'), closeOnPress: true }],
  });
}

/**
 * Unwraps a search hit, so that similar recipes reach RecipeList in the plain form it reads, with
 * recipe_id at the top level.
 */
const getSource = ({ _source }: RecipeHit) => _source;

/** Returns the recipes that are related to this one. Recipes that haven't loaded are requested until they arrive. */
function useRelatedRecipes(recipeId: string) {
  const { getMoreLikeThisRecipes, getParentRecipes, getChildRecipes } = useSliceActions('Overview');
  // The rest object carries the loading flags, which are both checked here and passed on to the
  // caller.
  const { moreLikeThisById, parentRecipesById, childRecipesById, ...loading } = useSliceState('Overview');
  // The three lists are stored by recipe, so several recipe pages in the stack don't overwrite
  // each other. Undefined means not loaded; an empty list is truthy and counts as an answer, so it
  // isn't requested again.
  const similar = moreLikeThisById[recipeId];
  const parents = parentRecipesById[recipeId];
  const children = childRecipesById[recipeId];
  // An effect event sees the values of the latest render, so a retry asks only for what is still
  // missing. If the parents have arrived and the other two lists haven't, it sends two requests.
  const loadMissingRecipes = useEffectEvent(() => {
    if (!similar) getMoreLikeThisRecipes(recipeId);
    if (!parents) getParentRecipes(recipeId);
    if (!children) getChildRecipes(recipeId);
  });
  // Makes the first request when the page mounts. Later attempts go through useRetryOnFailure.
  useEffect(() => loadMissingRecipes(), []);
  // A list is missing before and during a request as well as after a failed one, so hasFailed
  // means little without isLoading beside it.
  useRetryOnFailure({
    isLoading: loading.loadingMoreLikeThis || loading.loadingParentRecipe || loading.loadingChildRecipe,
    hasFailed: !similar || !parents || !children,
    load: loadMissingRecipes,
  });
  // Mapping makes a new array each time. Without useMemo, every render here would also render the
  // memoized list of similar recipes again.
  return { ...loading, parents, children, similar: useMemo(() => similar?.map(getSource), [similar]) };
}

interface Props {
  recipe: Recipe;
  /**
   * Attached to the view around the ratings header, so that its holder can find that place on the
   * page. The view sets collapsable to false because Android may otherwise drop a plain wrapper
   * from the native tree, leaving the ref nothing to measure.
   */
  ratingsRef: ViewRef;
}

/** The lower part of a recipe's page: tools, ratings, comments and other recipes. */
export const LowerSections = memo(function LowerSections({ recipe, ratingsRef }: Props) {
  const { recipe_id: recipeId, device_used: model_number = '', tools } = recipe;
  const overview = useRelatedRecipes(recipeId);
  // The selector hook must stay on the left: behind the && it would be skipped for some models,
  // and React needs the same hooks in every render.
  const isMeasured = useAppSelector(hasMarkedProbe) && thermometerTypes.includes(model_number);
  return (
    <>
      {isMeasured && (
        <ProbeMeasurementsWrapper>
          <ProbeMeasurement hasWarning={true} />
        </ProbeMeasurementsWrapper>
      )}
      {tools.length > 0 && (
        <>
          <StyledHeader title="ADDITIONAL TOOLS" />
          <KitchenTools tools={tools} />
        </>
      )}
      <RecipeList
        title="WITH THIS RECIPE"
        sectionName="parent_recipes"
        data={overview.parents}
        isLoading={overview.loadingParentRecipe}
        onInfoPress={explainParents}
      />
      <RecipeList
        title="HOMEMADE INGREDIENT OPTIONS"
        sectionName="child_recipes"
        data={overview.children}
        isLoading={overview.loadingChildRecipe}
      />
      <View ref={ratingsRef} collapsable={false}>
        <StyledHeader title="RATINGS" />
      </View>
      <Ratings recipeId={recipeId} modelNumber={model_number} />
      <CommentsSection recipeId={recipeId} />
      <RecipeList
        title="MORE DELICIOUS RECIPES"
        sectionName="suggested_recipes"
        data={overview.similar}
        isLoading={overview.loadingMoreLikeThis}
      />
    </>
  );
});

interface RatingsProps {
  recipeId: string;
  modelNumber: string;
}

const ABOUT_RATINGS = { screen_name: SCREENS.RECIPE_OVERVIEW, feature_code: 'recipe_ratings' } as const;
/**
 * The lowest rating that counts as an accomplished task for the app rating: 4 does, 3 doesn't.
 */
const GOOD_RATING = 4;

/**
 * A component of its own, so that opening the modal or a change in the ratings context renders
 * only this part and not all the lower sections.
 */
function Ratings({ recipeId, modelNumber: model_number }: RatingsProps) {
  const [isOpen, setOpen] = useState(false);
  const { setCoreTaskAccomplished } = useSliceActions('AppRating');
  // Without a rating by the user, own is empty and the overview and the modal get undefined for
  // its fields.
  const { own, counts } = useRecipeRatings();

  // Runs when the modal reports a submitted rating; a press on the stars merely opens the modal.
  // An actionType of 'add' logs a new rating, any other an update.
  function logRating({ rating, tags, actionType }: SubmittedRating) {
    const event = actionType === 'add' ? 'recipe.rating.set' : 'recipe.rating.update';
    logEvent(event, { rating, tags, recipe_id: recipeId });
    if (rating >= GOOD_RATING) setCoreTaskAccomplished(AppRatingCoreTaskEnum.GoodRecipeRating);
  }
  const logCancel = () =>
    logEvent('general.click', {
      ...ABOUT_RATINGS,
      screen_context: 'rate_recipe_modal',
      component_name: 'cancel_button',
      model_number,
    });
  return (
    <>
      <RecipeRatingsOverview
        counts={counts}
        userRating={own?.rating}
        onStarRatingPress={() => setOpen(true)}
        analytics={{
          screen_name: SCREENS.RECIPE_OVERVIEW,
          section_name: 'recipe_rating',
          model_number,
          component_content_id: recipeId,
        }}
      />
      <RateRecipeModal
        recipeId={recipeId}
        ratingId={own?.rating_id}
        rating={own?.rating}
        tags={own?.tags}
        isOpen={isOpen}
        onClosed={() => setOpen(false)}
        onSubmitted={logRating}
        onCancelPress={logCancel}
      />
    </>
  );
}
