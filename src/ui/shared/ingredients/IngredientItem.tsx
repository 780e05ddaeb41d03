/*
 * Draws one ingredient as a row whose layout depends on `variant`. `useIngredient` supplies two
 * texts, and the variant decides where they go: `Swipe` and `Underline` return early with frames
 * of their own, while the other variants share a row with a left column, the ingredient and
 * optional shortcuts. The check box keeps its own state and reports each press to analytics and to
 * `onChecked`.
 */
import { memo, useState } from 'react';
import { imageAssets } from '@/assets/imageAssets';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { foregroundRecipeIdSelector, recipeNameSelector } from '@/state/guidedCooking/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getHitSlop } from '@/ui/design/tokens/touch';
import {
  Amount,
  ContentWrapper,
  ICON_SIZE,
  IconWrapper,
  Ingredient,
  LeftWrapper,
  Shortcut,
  StyledBox,
  StyledButton,
  StyledList,
  StyledUnderline,
  UnderlinedAmount,
  UnderlinedIngredient,
} from './ingredientItemParts';
import {
  type IngredientItemVariant,
  IngredientItemVariantEnum,
  type ListedIngredient,
  useIngredient,
} from './useIngredient';

interface IngredientItemProps {
  variant?: IngredientItemVariant;
  ingredient: ListedIngredient;
  /** Initial state of the check box, which then keeps its own state. */
  checked?: boolean;
  /**
   * Dims the parts of the shared row and blocks its check box and shortcuts. The `Swipe` and
   * `Underline` layouts don't use it.
   */
  disabled?: boolean;
  /**
   * Receives the new state, after the press has been logged.
   */
  onChecked?: (isChecked: boolean) => void;
  /** Shows a button for the ingredient's video. */
  hasVideo?: boolean;
  onPressVideo?: () => void;
  /** Shows a button for the kitchen scale. */
  hasScale?: boolean;
  onPressScale?: () => void;
}

/**
 * `memo` compares props by identity, so a parent that builds a new `ingredient` object or handler
 * on each render makes the row render again.
 */
export const IngredientItem = memo(function IngredientItem({
  variant = IngredientItemVariantEnum.BulletPoint,
  ingredient,
  checked = false,
  disabled = false,
  onChecked,
  hasVideo = false,
  onPressVideo,
  hasScale = false,
  onPressScale,
}: IngredientItemProps) {
  const getAccessibleName = useAccessibilityNames();
  const { amount, ingredientString } = useIngredient({ variant, ingredient });

  // The amount isn't drawn separately here, because `ingredientString` already contains it in this
  // variant.
  if (variant === IngredientItemVariantEnum.Swipe) {
    return (
      <StyledButton>
        <Ingredient>{ingredientString}</Ingredient>
      </StyledButton>
    );
  }
  if (variant === IngredientItemVariantEnum.Underline) {
    return (
      <StyledUnderline>
        <UnderlinedIngredient>{ingredientString}</UnderlinedIngredient>
        {amount ? <UnderlinedAmount>{amount}</UnderlinedAmount> : null}
      </StyledUnderline>
    );
  }
  // Adds the ingredient to the label, so that a screen reader can tell apart the same button in
  // several rows.
  const named = (action: string) => `${action}: ${ingredient.name ?? ''}`;
  // The check box takes the place of the amount, which `ingredientString` then includes. In the
  // other variants, an empty amount drops the left column. The comparison with '' matters: it
  // yields `false`, whereas `amount && …` would yield a bare string, which React Native doesn't
  // accept inside a `View`.
  return (
    <StyledList>
      {variant === IngredientItemVariantEnum.CheckBox ? (
        <LeftWrapper disabled={disabled}>
          <IngredientCheckBox
            name={ingredient.name}
            label={ingredientString}
            initialValue={checked}
            disabled={disabled}
            onChecked={onChecked}
          />
        </LeftWrapper>
      ) : (
        amount !== '' && (
          <LeftWrapper disabled={disabled}>
            <Amount>{amount}</Amount>
          </LeftWrapper>
        )
      )}
      <ContentWrapper disabled={disabled}>
        <Ingredient>{ingredientString}</Ingredient>
      </ContentWrapper>
      {(hasVideo || hasScale) && (
        <IconWrapper disabled={disabled}>
          {hasVideo && (
            <Shortcut
              source={imageAssets.play}
              aria-label={named(getAccessibleName('playVideo'))}
              disabled={disabled}
              onPress={onPressVideo}
            />
          )}
          {hasScale && (
            <Shortcut
              source={imageAssets.scale}
              aria-label={named(getAccessibleName('weigh'))}
              disabled={disabled}
              onPress={onPressScale}
            />
          )}
        </IconWrapper>
      )}
    </StyledList>
  );
});

/**
 * `name` goes only into the logged event, while `label` is the full text that a screen reader
 * reads.
 */
interface CheckBoxProps {
  name?: string;
  label: string;
  initialValue: boolean;
  disabled: boolean;
  onChecked?: (isChecked: boolean) => void;
}

function IngredientCheckBox({ name = '', label, initialValue, disabled, onChecked }: CheckBoxProps) {
  // `useState` reads `initialValue` on the first render only. To reset the box from outside, mount
  // it again, for example with another `key`.
  const [isChecked, setChecked] = useState(initialValue);
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const recipeName = useAppSelector((state) => recipeNameSelector(state, { recipeId }));

  function toggle() {
    // `isChecked` is still the state before the press, so `true` means that the box is being
    // cleared.
    logEvent(isChecked ? 'gc.ingredient.unchecked' : 'gc.ingredient.checked', {
      ingredient_name: name,
      recipe_id: recipeId,
      recipe_name: recipeName ?? '',
    });
    onChecked?.(!isChecked);
    setChecked(!isChecked);
  }
  return (
    <PressableOpacity
      role="checkbox"
      aria-checked={isChecked}
      aria-label={label}
      disabled={disabled}
      onPress={toggle}
      hitSlop={getHitSlop(ICON_SIZE)}
    >
      <StyledBox>{isChecked && <Icon name="checkMark" size={16} color="text" />}</StyledBox>
    </PressableOpacity>
  );
}
