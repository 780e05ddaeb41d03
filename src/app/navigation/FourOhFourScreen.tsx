/*
 * Shows a message and buttons in place of a screen that couldn't be opened. The name in `payload`
 * selects a variant, which determines the texts, the footer and where leaving leads: to Cook
 * Control for recipe pages, otherwise back. Only the variant for guided cooking offers to end the
 * cook, and the close button leaves without doing so.
 */
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack, navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { type ViewFooterItem, ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

interface Props {
  /** `payload` describes the screen that couldn't be opened. */
  route: { params?: { payload?: { name?: string; params?: { recipe?: { recipe_id?: string } } } } };
}

/**
 * The values are also prefixes of translation keys, such as `recipe.title`, so a new variant needs
 * texts under its own name.
 */
type Variant = 'default' | 'guidedCooking' | 'recipe';

/**
 * The key type includes undefined so that a missing name can be looked up directly. Like a name
 * without an entry, it results in 'default'.
 */
const variants = new Map<string | undefined, Variant>([
  [SCREENS.GUIDED_COOKING, 'guidedCooking'],
  [SCREENS.RECIPE_OVERVIEW, 'recipe'],
  [SCREENS.STORIES, 'recipe'],
]);

const openRegionSetting = () => navigate(SCREENS.REGION_SETTING);
const openCookControl = () =>
  navigate(SCREENS.MAIN, { screen: SCREENS.COOK_CONTROL, params: { screen: SCREENS.COOK_CONTROL_MAIN } });

/** Replaces a screen that isn't available in the user's language or region. */
export function FourOhFourScreen({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'fourOhFour' });
  const { clearAllProcesses } = useSliceActions('Process');
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const variant = variants.get(route.params?.payload?.name) ?? 'default';
  const leave = variant === 'recipe' ? openCookControl : goBack;

  // With a recipe id in the payload, only the guided session of that recipe is deleted. Without
  // one, or if it is empty, the processes are cleared with `isOnlyForRecipes`.
  function endCook() {
    const recipeId = route.params?.payload?.params?.recipe?.recipe_id;
    // End only cooks of recipes, because recipes aren't available in the user's language or region. Other cooks
    // continue.
    if (recipeId) deleteGuidedSession({ recipeId });
    else clearAllProcesses({ isOnlyForRecipes: true });
    goBack();
  }

  const footer: ViewFooterItem[] =
    variant === 'guidedCooking'
      ? [
          { children: t('guidedCooking.button1'), color: 'danger', onPress: endCook },
          { children: t('guidedCooking.button2'), variant: 'text', onPress: openRegionSetting },
        ]
      : [{ children: t(`${variant}.button1`), color: 'text', onPress: leave }];

  return (
    <ViewWrapper
      navBar={
        // Let users close this screen without ending their cook.
        <NavBar hasBorderBottom={false} leftComponent="closeButton" onBackButtonPress={leave} />
      }
      title={{ label: t(`${variant}.title`), color: 'warning' }}
      footer={footer}
    >
      <Typography variant="body" color="text">
        <Trans
          t={t}
          i18nKey={`${variant}.subTitle`}
          components={[<Typography key="region" color="primary" onPress={openRegionSetting} />]}
        />
      </Typography>
    </ViewWrapper>
  );
}
