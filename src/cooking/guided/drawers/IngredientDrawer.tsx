/*
 * Puts the ingredient list of a recipe into a drawer and links its video buttons to the store. The
 * sections and the current step come from a hook and go straight to the list.
 */
import { useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { IngredientList } from './IngredientList';
import { useIngredientSteps } from './useIngredientSteps';

/** Lists a guided recipe's ingredients by step. The ingredients of the current step can be ticked off. */
export function IngredientDrawer({ recipeId }: DialogProps['IngredientDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking.ingredientDrawer' });
  const { height } = useWindowDimensions();
  const hide = useDialogHide();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  // Plays nothing itself: it closes the drawer and leaves the video's source in the store for the
  // guided cooking page to pick up.
  function playVideo(value: string) {
    hide();
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.IngredientVideoSource, value });
  }
  // The drawer grows to at most 80% of the window, such as 640 of 800, and follows the window when
  // it is resized or rotated. Beyond that, the list scrolls.
  return (
    <DrawerComponent title={t('title')} disableBottomSheetView={true} maxDynamicContentSize={0.8 * height}>
      <View style={useStyles().list}>
        <IngredientList
          {...useIngredientSteps(recipeId)}
          color="surfacePrimaryCard"
          handleVideoOnPress={playVideo}
        />
      </View>
    </DrawerComponent>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  // Undo the drawer's margins, since the rows have their own.
  list: { flex: 1, marginHorizontal: -spacing.sm },
}));
