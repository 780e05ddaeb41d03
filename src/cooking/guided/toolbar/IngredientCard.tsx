import { smartToafTypes } from '@/base/catalogue/appliances';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useAppSelector } from '@/state/access/hooks';
import { firstRecipeDeviceTypeSelector } from '@/state/guidedCooking/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { GCModalVariantEnum, useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { IconCardButton } from './ToolbarCard';
import { useTool } from './useTool';

/** Opens the recipe's ingredients. */
export function IngredientCard() {
  const { openModal } = useGuidedCookingPage();
  const speak = useSpokenNames();
  const { recipeId, log } = useTool();
  const isOven = useAppSelector((state) =>
    smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, { recipeId }) ?? ''),
  );
  function press() {
    if (isOven) modalPortal.show('IngredientDrawer', { recipeId });
    else openModal(GCModalVariantEnum.Ingredient);
    log('gc.tool_bar.ingredients_viewed');
  }
  return <IconCardButton label={speak('ingredients')} icon="cookList" onPress={press} />;
}
