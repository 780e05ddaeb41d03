/*
 * Lays a transparent bar over the page, with the way back on the left and one button on the right.
 * That button offers to share a photo on the last step of a recipe whose first device type is in
 * `smartToafTypes`, and otherwise asks to end the recipe. Both the name and the choice depend on
 * the step from `useCurrentStep`.
 */
import { View } from 'react-native';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { ModalVariantEnum, UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  firstRecipeDeviceTypeSelector,
  isLastStepSelector,
  recipeNameSelector,
} from '@/state/guidedCooking/selectors';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { NavBar as Bar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useGuidedCookingPage } from './GuidedCookingContext';
import { useCurrentStep } from './useCTA';

/** Over the page's top: the way back, and the recipe's end. */
export function NavBar() {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking' });
  const { isJumpStart } = useGuidedCookingPage();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const step = useCurrentStep();
  const name = useAppSelector((state) => recipeNameSelector(state, step)) ?? '';
  const isShared = useAppSelector(
    (state) =>
      isLastStepSelector(state, step) &&
      smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, step) ?? ''),
  );
  // Only leaves a request for the end dialog in the slice. The press itself doesn't end the
  // recipe.
  const end = () =>
    updateTopLevelValueByKey({
      key: UpdateTopLevelKeys.OpenModalUpdateRequest,
      value: ModalVariantEnum.END_RECIPE,
    });
  function share() {
    navigate(SCREENS.SNAP, { name });
    logEvent('gc.share_photo.started', { recipe_id: step.recipeId, recipe_name: name });
  }
  // Sharing takes the place of ending, so during a jump start the end button stays, even on the
  // last step.
  const button =
    isShared && !isJumpStart ? (
      <DeprecatedButton size="small" color="text" icon="camera" onPress={share}>
        {t('navigationShareButton')}
      </DeprecatedButton>
    ) : (
      <DeprecatedButton size="small" color="danger" onPress={end}>
        {t('navigationEndButton')}
      </DeprecatedButton>
    );
  return (
    <View style={useStyles().bar}>
      <Bar leftComponent="backButton" rightComponent={button} isTransparent={true} hasBorderBottom={false} />
    </View>
  );
}

/**
 * The absolute position takes the bar out of the layout, so it covers the content's top instead of
 * pushing it down.
 */
const useStyles = makeStyles(() => ({ bar: { position: 'absolute', top: 0, right: 0, left: 0 } }));
