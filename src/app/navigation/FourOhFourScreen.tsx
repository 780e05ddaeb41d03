import { ScrollView, View } from 'react-native';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { goBack, navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  /** The parameters are the navigation that no screen could take. */
  route: { params?: { payload?: { name?: string } } };
}

type Variant = 'default' | 'guidedCooking' | 'recipe';

const variants = new Map<string | undefined, Variant>([
  [SCREENS.GUIDED_COOKING, 'guidedCooking'],
  [SCREENS.RECIPE_OVERVIEW, 'recipe'],
  [SCREENS.STORIES, 'recipe'],
]);

const openRegionSetting = () => navigate(SCREENS.REGION_SETTING);
const openCookControl = () =>
  navigate(SCREENS.MAIN, { screen: SCREENS.COOK_CONTROL, params: { screen: SCREENS.COOK_CONTROL_MAIN } });

/** Stands in for a screen that the app doesn't have in the user's language or region. */
export function FourOhFourScreen({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'fourOhFour' });
  const { clearAllProcesses } = useSliceActions('Process');
  const styles = useStyles();
  const variant = variants.get(route.params?.payload?.name) ?? 'default';
  const leave = variant === 'recipe' ? openCookControl : goBack;

  function endCook() {
    clearAllProcesses();
    goBack();
  }

  return (
    <View style={styles.screen}>
      <View style={styles.bar}>
        {variant !== 'guidedCooking' && (
          <PressableOpacity accessibilityLabel={t(`${variant}.button1`)} onPress={leave} style={styles.close}>
            <Icon name="close" />
          </PressableOpacity>
        )}
      </View>
      <ScrollView contentContainerStyle={styles.content}>
        <Typography role="heading" variant="title2" mode="bold" color="warning">
          {t(`${variant}.title`)}
        </Typography>
        <Typography variant="body">
          <Trans
            t={t}
            i18nKey={`${variant}.subTitle`}
            components={[<Typography key="region" color="primary" onPress={openRegionSetting} />]}
          />
        </Typography>
      </ScrollView>
      <View style={styles.footer}>
        {variant === 'guidedCooking' ? (
          <>
            <Button variant="destructivePrimary" size="large" onPress={endCook}>
              {t('guidedCooking.button1')}
            </Button>
            <Button variant="transparent" size="large" onPress={openRegionSetting}>
              {t('guidedCooking.button2')}
            </Button>
          </>
        ) : (
          <Button variant="secondary" size="large" onPress={leave}>
            {t(`${variant}.button1`)}
          </Button>
        )}
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  screen: {
    flex: 1,
    paddingTop: safeAreaInsets.top,
    paddingBottom: safeAreaInsets.bottom,
    backgroundColor: colors.surfacePrimaryBackground,
  },
  bar: { height: spacing.massive, justifyContent: 'center', paddingHorizontal: spacing.xs },
  close: { width: spacing.xl, height: spacing.xl, alignItems: 'center', justifyContent: 'center' },
  content: { gap: spacing.sm, padding: spacing.sm },
  footer: { gap: spacing.s, padding: spacing.sm },
}));
