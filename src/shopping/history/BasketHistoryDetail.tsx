/*
 * Shows one purchased basket and lets the user add its recipes to the current basket, one by one
 * or all together. The basket ID from the route drives the query for the old basket, while a hook
 * supplies the current one, and comparing the recipe IDs of the two decides what counts as added.
 * The ingredients of the old basket are grouped by recipe and handed to the cards. The footer
 * button and the cards add recipes independently, but they report to one error state, which the
 * page shows at the bottom. After adding, the button moves on to the basket, while a card leaves
 * the user here.
 */
import { memo, useMemo, useState } from 'react';
import { FlatList } from 'react-native';
import { OFFLINE_ERROR_MESSAGES } from '@/base/errors';
import { countWithNoun } from '@/base/text';
import { BasketDocument } from '@/cloud/graphql/documents/baskets';
import { useQuery } from '@/cloud/graphql/hooks';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { getBasketRecipeInfo } from '@/shopping/basket/BasketRecipeCard';
import { ShoppingPlatform } from '@/shopping/shops';
import { useAddRecipesToBasket } from '@/shopping/useAddRecipesToBasket';
import { useCurrentBasket, useShoppingPlatforms } from '@/shopping/useCurrentBasket';
import { useIsLoaderShown } from '@/shopping/useIsLoaderShown';
import { useAppSelector } from '@/state/access/hooks';
import { userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { getIngredientsMap } from '@/state/guidedCooking/ingredients';
import { useIsOnline } from '@/state/network/useIsOnline';
import { AlertText } from '@/ui/design/controls/AlertText';
import { PageError } from '@/ui/design/controls/PageError';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { SearchLoader } from '@/ui/shared/fetch/SearchLoader';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { formatOrderDate } from './orderDate';
import { SectionCard } from './SectionCard';

interface Props {
  route: { params?: { basketId?: string } };
}

/** A purchased basket, whose recipes can be added to the current one. */
export const BasketHistoryDetail = memo(function BasketHistoryDetail({ route }: Props) {
  const basketId = route.params?.basketId ?? '';
  const styles = useStyles();
  const navigation = useAppNavigation();
  const isOnline = useIsOnline();
  // Shared by the footer button and the cards, so a later message replaces an earlier one,
  // whichever of them set it.
  const [error, setError] = useState<string>();

  const query = useQuery(BasketDocument, {
    variables: { basket_id: basketId },
    freshness: 'current',
  });
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  const old = data?.basket;
  const recipes = old?.recipes ?? [];
  const ingredients = old?.ingredients;
  // The fallback to an empty list is inside the memo, because a new array outside it would be a
  // new dependency on each render. Grouping once also hands a memoized card the same array until
  // the query returns other ingredients.
  const byRecipe = useMemo(() => getIngredientsMap(withoutNulls(ingredients ?? [])), [ingredients]);

  const { basket: current, isKnown, isLoading } = useCurrentBasket();
  // While the current basket has no recipe list, this is an empty set, so no recipe counts as
  // added.
  const added = new Set(current.recipes?.map(({ recipe }) => recipe?.recipe_id));
  // The length check is needed because `every` is true for an empty array. Without it, a basket
  // that has not loaded would show "Added".
  const hasAll = recipes.length > 0 && recipes.every(({ recipe }) => added.has(recipe?.recipe_id));

  const { platforms } = useShoppingPlatforms();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  // Used only for the name in the header. The purchased basket's own shop wins over the fallback
  // from the list, and neither affects where recipes are added.
  const shop =
    old?.platform ?? platforms.find(({ name }) => name?.toLowerCase() === ShoppingPlatform.instacart);
  // The shop for added recipes: the current basket's shop, else the preferred one. A preferred ID
  // counts only if it is in the list of shops, so an outdated one ends as ''.
  const platformId =
    current.platform?.platform_id ??
    platforms.find(({ platform_id }) => platform_id === preferredId)?.platform_id ??
    '';

  // Covers the first load of the old basket and the wait for the current one. Without the second
  // part, recipes could first appear as "Add" and then jump to "Added". Reloading a basket that is
  // already shown keeps the list visible.
  const hasLoader = useIsLoaderShown((!data && loading && !failure) || (!isKnown && isLoading));
  const { add, isAdding } = useAddRecipesToBasket({ basketId, platformId, setError });
  const openBasket = () => navigation.navigate(SCREENS.BASKET);
  // If the current basket has all the recipes, the button only opens it: nothing is sent and no
  // click is logged.
  function addAll() {
    if (hasAll) return openBasket();
    // Includes recipes that were added before. With one of two recipes in the current basket, both
    // IDs are sent.
    const recipeIds = recipes.map(({ recipe }) => recipe?.recipe_id ?? '');
    // The user may have left this page while the recipes were being added, and must not be pulled
    // to the basket then. The click is logged without waiting for this callback.
    add(recipeIds, () => {
      if (navigation.isFocused()) openBasket();
    });
    logClick(SCREENS.BASKET_HISTORY_DETAIL, {
      feature_code: 'shopping',
      component_name: ComponentNames.add_all_recipes_basket_hist_detail,
      component_content: 'recipes',
      extra_attributes: { recipe_ids: recipeIds.join(',') },
    });
  }

  // When offline, both the footer button and the cards are disabled, and a notice above the list
  // says why. `extraData` names the values outside the list that the rows depend on. An empty list
  // shows the load failure if there is one, and otherwise the text for an empty basket.
  return (
    <ViewWrapper
      navBar={
        <NavBar
          title={formatOrderDate(old?.updated_at) || 'Basket History'}
          leftComponent="backButton"
          hasBorderBottom={false}
        />
      }
      isScrollable={false}
      hasPaddingForChildren={false}
      error={error}
      errorPosition="bottom"
      footer={[
        {
          children: hasAll ? 'Added' : 'Add all recipes',
          icon: hasAll ? 'check' : 'basket',
          loading: isAdding,
          disabled: recipes.length === 0 || isAdding || !isOnline,
          onPress: addAll,
        },
      ]}
    >
      <AlertText variant="caption" color="danger" textAlign="center" style={styles.notice}>
        {isOnline ? undefined : OFFLINE_ERROR_MESSAGES.BasketHistoryDetail}
      </AlertText>
      {hasLoader ? (
        <SearchLoader />
      ) : (
        <FlatList
          data={recipes}
          keyExtractor={({ basket_recipe_id }) => basket_recipe_id}
          extraData={[isOnline, current, platformId]}
          renderItem={({ item: { recipe } }) => (
            <SectionCard
              {...getBasketRecipeInfo(recipe)}
              basketId={basketId}
              platformId={platformId}
              ingredients={byRecipe[recipe?.recipe_id ?? ''] ?? []}
              alreadyAdded={added.has(recipe?.recipe_id)}
              disabled={!isOnline}
              setError={setError}
            />
          )}
          ListHeaderComponent={
            recipes.length > 0 ? (
              <Typography variant="subhead1" color="text" style={styles.header}>
                {`You shopped ${countWithNoun('recipe', recipes.length)} and ${countWithNoun('item', ingredients?.length ?? 0)}${shop?.name ? ` with ${shop.name}` : ''}`}
              </Typography>
            ) : undefined
          }
          ListEmptyComponent={
            failure ? (
              <LoadFailure {...failure} />
            ) : (
              <PageError illustration="missing5" text="There are no items in your cart" />
            )
          }
          contentContainerStyle={styles.list}
        />
      )}
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  notice: { paddingVertical: spacing.s, paddingHorizontal: spacing.sm },
  header: { paddingVertical: spacing.sm },
  list: { paddingBottom: 40, paddingHorizontal: spacing.sm },
}));
