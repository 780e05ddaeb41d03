/*
 * Provides the contents of the two tabs of the recipe page: the ingredients with the basket
 * button, and the steps by section. The components get the recipe from `useRecipePage` and the
 * basket from `usePageBasket` instead of props, so they depend on what the page provides there.
 * Presses leave through `addOrOpen` or `openGuidedCooking`.
 */
import { View } from 'react-native';
import { getAsteriskStringArray } from '@/base/text';
import { createIngredientInSectionOrder } from '@/state/guidedCooking/ingredients';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { IngredientItem } from '@/ui/shared/ingredients/IngredientItem';
import { IngredientItemVariantEnum } from '@/ui/shared/ingredients/useIngredient';
import { BasketCTAButton, ButtonWrapper, InstructionTitle, SectionHeaderWrapper } from './layout';
import { openGuidedCooking } from './openGuidedCooking';
import { usePageBasket } from './RecipeBasketProvider';
import { useRecipePage } from './RecipePageContext';
import { getStepsSectionData } from './recipeTexts';

function Ingredients() {
  const { recipe, isSeen, basketButton } = useRecipePage();
  // Until the tab counts as seen, nothing is rendered, so `basketButton` has no view to point to
  // either.
  if (!isSeen) return null;
  const lines = createIngredientInSectionOrder(recipe.ingredient_sections, recipe.ingredients);
  return (
    <>
      {lines.map((ingredient, index) => (
        <IngredientItem
          key={ingredient.ingredient_recipe_id ?? index}
          variant={IngredientItemVariantEnum.Underline}
          ingredient={ingredient}
        />
      ))}
      <ButtonWrapper ref={basketButton}>
        <AddToBasket count={lines.length} />
      </ButtonWrapper>
    </>
  );
}

/**
 * `count` is the number of ingredients in this recipe, not in the basket, so it is the same in
 * both labels. `addOrOpen` itself decides what a press does. While the basket is busy, the button
 * is disabled, so a second press can't add the recipe twice.
 */
function AddToBasket({ count }: { count: number }) {
  const basket = usePageBasket();
  return (
    <BasketCTAButton
      color={basket.isInBasket ? 'text' : 'primary'}
      textTransform="none"
      loading={basket.isBusy}
      disabled={basket.isBusy}
      onPress={() => basket.addOrOpen('cta')}
    >
      {basket.isInBasket ? `Edit basket (${count})` : `Add (${count}) to basket`}
    </BasketCTAButton>
  );
}

/** Lists the steps. A press on a step starts the cook at this step. */
function Instructions() {
  const { recipe } = useRecipePage();
  // Steps without a section form a group that has neither `section_id` nor `name`, hence the key
  // "others" and no heading. A press on step 3 opens index 2. A missing number counts as 0, and
  // `Math.max` turns the resulting -1 into 0.
  return getStepsSectionData(recipe.sections, recipe.steps).map(({ section_id, name, data }) => (
    <View key={section_id ?? 'others'}>
      {name ? (
        <SectionHeaderWrapper>
          <InstructionTitle>{name}</InstructionTitle>
        </SectionHeaderWrapper>
      ) : null}
      {data.map(({ step_id, step_number = 0, description }) => (
        <DeprecatedListItem
          key={step_id}
          title={`Step ${step_number}`}
          titleVariant="caption"
          titleTextTransform="none"
          description={getAsteriskStringArray(description).join('').trim()}
          descriptionVariant="body2"
          numberOfLines={2}
          hasPadding={true}
          hasArrow={true}
          arrowAligned="flex-start"
          onPress={() =>
            openGuidedCooking(recipe, { stepIndex: Math.max(0, step_number - 1), jumpStart: true })
          }
        />
      ))}
    </View>
  ));
}

export const tabs = [
  { key: 'ingredients', title: 'INGREDIENTS', component: Ingredients },
  { key: 'instructions', title: 'INSTRUCTIONS', component: Instructions },
];
/**
 * These are positions in `tabs`, so they must change together with its order.
 */
export const INGREDIENTS_TAB = 0;
export const INSTRUCTIONS_TAB = 1;
