import { useState } from 'react';
import Animated, { FadeOut, LinearTransition } from 'react-native-reanimated';
import { shareText } from '@/links/shareText';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { createShareIngredientsContent } from '@/state/guidedCooking/ingredients';
import type { Recipe } from '@/state/recipe/types';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { IngredientItem } from '@/ui/shared/ingredients/IngredientItem';
import { IngredientItemVariantEnum } from '@/ui/shared/ingredients/useIngredient';
import { SwipeActionRow } from '@/ui/shared/lists/SwipeActionRow';

interface Props {
  recipe: Recipe;
  isOpen: boolean;
  onClosed: () => void;
}

const MOVE_MS = 120;
const leaving = FadeOut.duration(MOVE_MS);
const closingUp = LinearTransition.duration(MOVE_MS);

/** Lets the user share the ingredients as a shopping list. Ingredients that are at home can be removed first. */
export function ShoppingListDrawer({ recipe, isOpen, onClosed }: Props) {
  const { recipe_id, name = '', ingredients } = recipe;
  const [removed, setRemoved] = useState<ReadonlySet<string>>(new Set());
  const remaining = ingredients.filter(({ ingredient_recipe_id: id }) => id && !removed.has(id));

  function share() {
    const { content, options } = createShareIngredientsContent(name, remaining);
    logClick(SCREENS.RECIPE_OVERVIEW, {
      feature_code: 'shopping',
      component_name: 'share_ing_recipe_oview_drawer',
      component_content: 'recipe',
      component_content_id: recipe_id,
    });
    shareText({
      ...content,
      subject: options.subject,
      dialogTitle: options.dialogTitle,
      excludedActivityTypes: options.excludeActivityTypes,
    }).catch(() => undefined);
  }
  function onDrawerClosed() {
    setRemoved(new Set());
    onClosed();
  }
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      onClosed={onDrawerClosed}
      headerVariant="header1"
      title="Shopping List"
      subtitle="Swipe Left to Delete"
      buttons={[
        {
          text: remaining.length > 0 ? `Share Ingredients (${remaining.length})` : 'No Ingredients',
          disabled: remaining.length === 0,
          onPress: share,
        },
      ]}
    >
      {remaining.map((ingredient) => (
        <Animated.View key={ingredient.ingredient_recipe_id} exiting={leaving} layout={closingUp}>
          <SwipeActionRow
            rightActions={[
              {
                icon: 'delete',
                color: 'danger',
                label: `Delete: ${ingredient.name}`,
                onPress: () => setRemoved(new Set([...removed, ingredient.ingredient_recipe_id])),
              },
            ]}
          >
            <IngredientItem variant={IngredientItemVariantEnum.Swipe} ingredient={ingredient} />
          </SwipeActionRow>
        </Animated.View>
      ))}
    </DeprecatedDrawer>
  );
}
