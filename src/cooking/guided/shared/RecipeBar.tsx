import { View } from 'react-native';
import { smartToafTypes } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { firstRecipeDeviceTypeSelector, isLastStepSelector } from '@/state/guidedCooking/selectors';
import { DeprecatedButton, type DeprecatedButtonProps } from '@/ui/design/legacy/DeprecatedButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useGuidedCookingPage } from './GuidedCookingContext';
import { useForegroundStep, useStepSelector } from './useForegroundStep';
import { useShareDishPhoto } from './useShareDishPhoto';

/**
 * Bar at the top of the page. Going back keeps the recipe running, and the button ends it. At the end of an oven
 * recipe, the button shares a photo instead.
 */
export function RecipeBar({ onEnd }: { onEnd: () => void }) {
  const { t } = useTranslation('screens', { keyPrefix: 'guidedCooking' });
  const { isJumpStart } = useGuidedCookingPage();
  const { recipeId } = useForegroundStep();
  const share = useShareDishPhoto(recipeId);
  const isOver = useStepSelector(
    (state, step) =>
      isLastStepSelector(state, step) &&
      smartToafTypes.includes(firstRecipeDeviceTypeSelector(state, step) ?? ''),
  );
  return (
    <View style={useStyles().bar}>
      {isOver && !isJumpStart ? (
        <TransparentNavBar color="text" icon="camera" onPress={share}>
          {t('navigationShareButton')}
        </TransparentNavBar>
      ) : (
        <TransparentNavBar color="danger" onPress={onEnd}>
          {t('navigationEndButton')}
        </TransparentNavBar>
      )}
    </View>
  );
}

interface PictureBarProps extends Omit<DeprecatedButtonProps, 'size'> {
  leftComponent?: 'backButtonAlt' | 'closeButtonAlt';
  /** Called when the left button is pressed, instead of going back. */
  onLeave?: () => void;
}

const small = { alignSelf: 'center', width: 'auto', minWidth: 96 } as const;

/** Bar with a button for going back, and a small button on the right. */
export const TransparentNavBar = ({
  leftComponent = 'backButtonAlt',
  onLeave,
  ...button
}: PictureBarProps) => (
  <NavBar
    leftComponent={leftComponent}
    onBackButtonPress={onLeave}
    isTransparent={true}
    hasBorderBottom={false}
    rightComponent={<DeprecatedButton {...button} size="small" customStyles={{ container: small }} />}
  />
);

const useStyles = makeStyles(() => ({ bar: { position: 'absolute', zIndex: 1, top: 0, right: 0, left: 0 } }));
