import { memo, useState } from 'react';
import { View } from 'react-native';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { showSettingFailure } from '@/devices/settings/showSettingFailure';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { loadCurrentBasket, updateBasket } from '@/shopping/updateBasket';
import { useCurrentBasket, useShoppingPlatforms } from '@/shopping/useCurrentBasket';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { Spinner } from '@/ui/design/controls/Spinner';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CheckCard } from './CheckCard';

/** Saves the preferred shop. If the service refuses it, the user sees an error, but the choice stays on this phone. */
function savePreferredShop(preferred_platform_id: string): void {
  const store = getStore();
  store.dispatch(authActionCreators.updateUserSettings({ shopping: { preferred_platform_id } }));
  const stop = store.subscribe(() => {
    const request = store.getState().Auth.updateUserSettingsState;
    if (request?.loading) return;
    stop();
    if (request?.error) showSettingFailure(request.error);
  });
}

/** Lets the user choose the shop for the ingredients, then opens the basket. */
export const SelectShoppingPlatform = memo(function SelectShoppingPlatform() {
  const { t } = useTranslation('screens', { keyPrefix: 'selectShoppingPlatform' });
  const styles = useStyles();
  const { colors } = useTheme();
  const navigation = useAppNavigation();
  const client = useGraphqlClient();
  const { basket } = useCurrentBasket();
  const { platforms, isKnown, failure } = useShoppingPlatforms();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  // The shop that the user has pressed on this page. Takes precedence over the saved choice, which may load late.
  const [pressedId, setPressedId] = useState<string>();
  const chosenId = pressedId ?? preferredId;
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string>();

  async function select() {
    if (!chosenId || isSaving) return;
    setError(undefined);
    setSaving(true);
    try {
      await updateBasket(client, basket.basket_id, { platform_id: chosenId });
      savePreferredShop(chosenId);
      const platform = platforms.find(({ platform_id }) => platform_id === chosenId)?.name ?? '';
      logClick(SCREENS.BASKET, {
        feature_code: 'shopping',
        component_name: ComponentNames.select_shopping_platform,
        extra_attributes: { platform },
      });
      if (navigation.isFocused()) openBasket();
    } catch (reason) {
      setError(getServiceErrorText(reason as Error));
      // The service may have changed the shop although its response was lost. Without the current basket, "Shop with …"
      // could open another shop than it names.
      loadCurrentBasket(client).catch(() => undefined);
    } finally {
      setSaving(false);
    }
  }

  /** Replaces this screen with the basket, so that "Back" returns to where the shopping started. */
  function openBasket() {
    const isBasketOpen = navigation.getState().routes.some(({ name }) => name === SCREENS.BASKET);
    if (isBasketOpen) navigation.navigate(SCREENS.BASKET);
    else navigation.replace(SCREENS.BASKET);
  }

  return (
    <ViewWrapper
      navBar={<NavBar leftComponent="backButton" hasBorderBottom={false} />}
      title={{ label: t('title') }}
      error={error}
      errorPosition="bottom"
      footer={[
        { children: t('button'), disabled: !chosenId || isSaving, loading: isSaving, onPress: select },
        { children: t('secondaryButton'), variant: 'text', disabled: isSaving, onPress: navigation.goBack },
      ]}
    >
      <Typography variant="body" color="text">
        {t('subTitle')}
      </Typography>
      {failure ? <LoadFailure {...failure} /> : !isKnown && <Spinner color={colors.primary} />}
      <View role="radiogroup" aria-label={t('title')} style={styles.platforms}>
        {platforms.map(({ platform_id, name }) => (
          <CheckCard
            key={platform_id}
            platform={name ?? ''}
            isChecked={platform_id === chosenId}
            onPress={() => setPressedId(platform_id)}
          />
        ))}
      </View>
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ spacing }) => ({ platforms: { gap: spacing.s, marginTop: spacing.sm } }));
