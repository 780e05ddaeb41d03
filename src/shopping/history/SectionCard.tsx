import { memo, useState } from 'react';
import { View } from 'react-native';
import { BasketRecipeCard, type ShownRecipe } from '@/shopping/basket/BasketRecipeCard';
import { tellAdded } from '@/shopping/tellAdded';
import { useAddRecipes } from '@/shopping/useAddRecipes';
import type { ShoppingIngredient } from '@/state/guidedCooking/ingredients';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props extends ShownRecipe {
  /** The old basket. */
  basketId: string;
  platformId: string;
  ingredients: readonly ShoppingIngredient[];
  /** The recipe is in the basket that is being filled. */
  alreadyAdded: boolean;
  disabled: boolean;
  setError: (error: string | undefined) => void;
}

/** A recipe of an old basket, which can be put into the new one. */
export const SectionCard = memo(function SectionCard(props: Props) {
  const { basketId, platformId, ingredients, alreadyAdded, disabled, setError, ...recipe } = props;
  const styles = useStyles();
  const [isOpen, setOpen] = useState(false);
  const { add, isAdding } = useAddRecipes({ basketId, platformId, setError });
  return (
    <BasketRecipeCard
      {...recipe}
      iconName={alreadyAdded ? 'check' : 'addCircle'}
      iconText={alreadyAdded ? 'Added' : 'Add'}
      iconColor={alreadyAdded ? 'primary' : 'text'}
      isLoading={isAdding}
      disabled={disabled}
      onPress={() => add([recipe.recipeId], tellAdded)}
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

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', gap: spacing.s, paddingVertical: spacing.s, paddingHorizontal: spacing.sm },
  name: { flex: 2 },
  amount: { flex: 1 },
}));
