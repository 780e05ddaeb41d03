/*
 * Turns the bar's end action into a request in the store for the confirmation modal, so that the
 * press alone doesn't end the recipe.
 */
import { useSliceActions } from '@/state/access/hooks';
import { ModalVariantEnum, UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { RecipeBar } from '../shared/RecipeBar';

export function NavBar() {
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const end = () =>
    updateTopLevelValueByKey({
      key: UpdateTopLevelKeys.OpenModalUpdateRequest,
      value: ModalVariantEnum.END_RECIPE,
    });
  return <RecipeBar onEnd={end} />;
}
