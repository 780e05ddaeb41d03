/*
 * Lists the ingredients of the foreground recipe in a drawer whose open state comes from the
 * guided cooking context. Choosing a video or the scale leads out of the list to the player or the
 * picker, which are siblings of the drawer and so don't depend on its content being mounted.
 */
import { useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { currentDeviceIdSelector, firstRecipeDeviceTypeSelector } from '@/state/guidedCooking/selectors';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { IngredientList, useWeighIngredient } from '../drawers/IngredientList';
import { useIngredientSteps } from '../drawers/useIngredientSteps';
import { useGuidedCookingPage } from '../shared/GuidedCookingContext';
import { IngredientVideo } from '../shared/IngredientVideo';
import { useForegroundStep, useStepSelector } from '../shared/useForegroundStep';

/** The recipe's ingredients by step, with their videos and the kitchen scale. */
export function IngredientModal() {
  const { ingredientModalIsOpen, closeModal } = useGuidedCookingPage();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const { recipeId } = useForegroundStep();
  const steps = useIngredientSteps(recipeId);
  const { weigh, picker } = useWeighIngredient({
    deviceType: useStepSelector(firstRecipeDeviceTypeSelector) ?? '',
    linkedDeviceId: useStepSelector(currentDeviceIdSelector),
    context: 'ingredient_list_during_gc',
  });
  // Closes the drawer before the video is requested, so that the list doesn't stay open over the
  // player. The source goes through the store, not through props.
  function playVideo(value: string) {
    closeModal();
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.IngredientVideoSource, value });
  }
  return (
    <>
      <DeprecatedDrawer
        isOpen={ingredientModalIsOpen}
        title="INGREDIENTS"
        headerVariant="header3"
        size="large"
        noScrollView={true}
        onClosed={closeModal}
      >
        <IngredientList {...steps} handleVideoOnPress={playVideo} onPressScale={weigh} />
      </DeprecatedDrawer>
      {picker}
      <IngredientVideo />
    </>
  );
}
