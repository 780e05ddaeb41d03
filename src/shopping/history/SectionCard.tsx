/*
 * Draws one recipe of a purchased basket as a collapsible card with its ingredients and a button
 * that adds it to the current basket. Each card keeps its own open state and its own progress, so
 * using one doesn't affect the others. Errors go up to the page through `setError`. Whether the
 * recipe is already added is decided by the parent, so the label changes when the parent sees the
 * recipe in the current basket, not when the button is pressed.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { BasketRecipeCard, type BasketRecipeInfo } from '@/shopping/basket/BasketRecipeCard';
import { showAddedToBasket } from '@/shopping/showAddedToBasket';
import { useAddRecipesToBasket } from '@/shopping/useAddRecipesToBasket';
import type { ShoppingIngredient } from '@/state/guidedCooking/ingredients';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props extends BasketRecipeInfo {
  /** Id of the purchased basket. */
  basketId: string;
  /**
   * Shop for the current basket, or '' if the page found none.
   */
  platformId: string;
  ingredients: readonly ShoppingIngredient[];
  /** Whether the recipe is already in the current basket. */
  alreadyAdded: boolean;
  /**
   * The page sets this while the phone is offline.
   */
  disabled: boolean;
  setError: (error: string | undefined) => void;
}

/** A recipe of a purchased basket, which can be added to the current one. */
export const SectionCard = memo(function SectionCard(props: Props) {
  // Whatever isn't picked out here goes on to `BasketRecipeCard`, so a new prop that is meant for
  // this component must be added to the list.
  const { basketId, platformId, ingredients, alreadyAdded, disabled, setError, ...recipe } = props;
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  const { add, isAdding } = useAddRecipesToBasket({ basketId, platformId, setError });
  return (
    <BasketRecipeCard
      {...recipe}
      iconName={alreadyAdded ? 'check' : 'addCircle'}
      iconText={alreadyAdded ? 'Added' : 'Add'}
      iconColor={alreadyAdded ? 'primary' : 'text'}
      isLoading={isAdding}
      disabled={disabled}
      onPress={() => add([recipe.recipeId], showAddedToBasket)}
      isOpen={isOpen}
      onCollapsedChange={setOpen}
    >
      {ingredients.map(({ basketRecipeIngredientId, name, amount }) => (
        <View key={basketRecipeIngredientId} style={styles.row}>
          <Typography variant="body2" color="text" style={styles.name}>
            {name}
          </Typography>
          {amount ? (
            <Typography variant="body2" color="text" textAlign="right" style={styles.amount}>
              {amount}
            </Typography>
          ) : null}
        </View>
      ))}
    </BasketRecipeCard>
  );
});

/**
 * The name gets two parts of the width and the amount one. Without an amount, the name fills the
 * row.
 */
const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', gap: spacing.s, paddingVertical: spacing.s, paddingHorizontal: spacing.sm },
  name: { flex: 2 },
  amount: { flex: 1 },
}));
