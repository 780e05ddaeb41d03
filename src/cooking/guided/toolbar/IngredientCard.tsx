/*
 * Toolbar button that leads to the recipe's ingredients. It reads the type of the recipe's first
 * device from the store, and a press then takes one of two routes: a drawer shown through the
 * modal portal, or a modal of the guided cooking page. Either way the view is logged.
 */
import { smartToafTypes } from '@/base/catalogue/appliances';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector } from '@/state/access/hooks';
import { firstRecipeDeviceTypeSelector } from '@/state/guidedCooking/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { GCModalVariantEnum, useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { IconCardButton } from './ToolbarCard';
import { useToolbarCard } from './useToolbarCard';

export function IngredientCard() {
  const { openModal } = useGuidedCookingPage();
  const getAccessibleName = useAccessibilityNames();
  const { recipeId, log } = useToolbarCard();
  // The device type can be undefined, so an empty string is looked up in its place.
  const isOven = useAppSelector((state) =>
    smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, { recipeId }) ?? ''),
  );
  function press() {
    if (isOven) modalPortal.show('IngredientDrawer', { recipeId });
    else openModal(GCModalVariantEnum.Ingredient);
    log('gc.tool_bar.ingredients_viewed');
  }
  return <IconCardButton label={getAccessibleName('ingredients')} icon="cookList" onPress={press} />;
}
