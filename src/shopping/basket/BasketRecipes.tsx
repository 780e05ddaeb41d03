/*
 * Shows a basket's recipes as a scrolling list, with a line for the shop at the top. The
 * ingredients come as one list for the whole basket, so they are grouped by recipe id first, and
 * each row then picks its own group. Open cards, the shop and a failure come in through props and
 * presses go out through callbacks, so the list itself stores nothing but the memoized grouping.
 */
import { useMemo } from 'react';
import { FlatList } from 'react-native';
import type { Basket, BasketRecipe } from '@/cloud/graphql/documents/baskets';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { getIngredientsMap } from '@/state/guidedCooking/ingredients';
import { PageError } from '@/ui/design/controls/PageError';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { getBasketRecipeInfo } from './BasketRecipeCard';
import { RecipeIngredientCard } from './RecipeIngredientCard';

interface Props {
  basket: Basket;
  /** Empty until a shop is chosen. */
  platformName: string;
  onPlatformPress: () => void;
  isOffline: boolean;
  /**
   * Holds basket_recipe_id values, not recipe ids. A card is open exactly if its id is in here.
   */
  openCards: readonly string[];
  onCollapsedChange: (basketRecipeId: string, isOpen: boolean) => void;
  /** Set if the basket couldn't be loaded. An error with a retry button is then shown instead of the recipes. */
  failure: RetryState | undefined;
}

/**
 * The id belongs to the basket's line and not to the recipe, so a line whose recipe is null still
 * has a key.
 */
const getKey = ({ basket_recipe_id }: BasketRecipe) => basket_recipe_id;

/** The recipes of a basket with their ingredients. The shop is shown above them. */
export function BasketRecipes(props: Props) {
  const { basket, platformName, onPlatformPress, isOffline, openCards, onCollapsedChange, failure } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  const styles = useStyles();
  // Maps a recipe id to its ingredients. A missing list counts as empty, and null entries are
  // dropped before the grouping. It depends on the ingredients alone, so opening a card doesn't
  // group them again.
  const byRecipe = useMemo(
    () => getIngredientsMap(withoutNulls(basket.ingredients ?? [])),
    [basket.ingredients],
  );
  // FlatList doesn't look into renderItem for changes, so extraData names the values that the rows
  // read besides `data`. Without it, a row could keep showing an old open state or old checkboxes.
  // A recipe without a group gets an empty list. The empty component, and with it the failure,
  // appears only while there are no recipes to show.
  return (
    <FlatList
      data={basket.recipes ?? undefined}
      keyExtractor={getKey}
      extraData={[isOffline, openCards, byRecipe]}
      renderItem={({ item: { basket_recipe_id, recipe } }) => (
        <RecipeIngredientCard
          basketId={basket.basket_id}
          basketRecipeId={basket_recipe_id}
          {...getBasketRecipeInfo(recipe)}
          ingredients={byRecipe[recipe?.recipe_id ?? ''] ?? []}
          disabled={isOffline}
          isCardOpen={openCards.includes(basket_recipe_id)}
          onCollapsedChange={onCollapsedChange}
        />
      )}
      ListHeaderComponent={
        failure ? undefined : <ShopLine platformName={platformName} onPress={onPlatformPress} />
      }
      ListEmptyComponent={
        failure ? (
          <LoadFailure {...failure} />
        ) : (
          <PageError illustration="missing5" text={t('emptyScreenTitle')} />
        )
      }
      contentContainerStyle={styles.list}
    />
  );
}

/**
 * With a name such as "Walmart", the line is a sentence that contains the name, and the underlined
 * style is handed to Trans for it. An empty name selects the other branch, which borrows the title
 * of the screen for choosing a shop. Either way a press calls the same function.
 */
function ShopLine({ platformName, onPress }: { platformName: string; onPress: () => void }) {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  const { t: tPlatform } = useTranslation('screens', { keyPrefix: 'selectShoppingPlatform' });
  const styles = useStyles();
  return (
    <Typography variant="subhead1" color="text" textAlign="center" onPress={onPress} style={styles.shop}>
      {platformName ? (
        <Trans
          t={t}
          i18nKey="subTitle"
          values={{ platformName }}
          components={[<Typography key="shop" style={styles.shopName} />]}
        />
      ) : (
        tPlatform('title')
      )}
    </Typography>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  list: { paddingBottom: spacing.sm, paddingHorizontal: spacing.sm },
  shop: { paddingVertical: spacing.s, textTransform: 'uppercase' },
  shopName: { textDecorationLine: 'underline' },
}));
