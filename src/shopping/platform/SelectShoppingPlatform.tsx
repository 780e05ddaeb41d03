import { memo, useState } from 'react';
import { View } from 'react-native';
import { useClient } from '@/cloud/graphql/hooks';
import { showSettingFailure } from '@/devices/settings/showSettingFailure';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { loadCurrentBasket, updateBasket } from '@/shopping/updateBasket';
import { useCurrentBasket, usePlatforms } from '@/shopping/useCurrentBasket';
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

/** From now on. A person who hears that the service refuses to remember the shop still finds it on this phone. */
function keepShop(preferred_platform_id: string): void {
  const store = getStore();
  store.dispatch(authActionCreators.updateUserSettings({ shopping: { preferred_platform_id } }));
  const stop = store.subscribe(() => {
    const request = store.getState().Auth.updateUserSettingsState;
    if (request?.loading) return;
    stop();
    if (request?.error) showSettingFailure(request.error);
  });
}

/** Where the person buys the ingredients, from now on. Leads to the basket. */
export const SelectShoppingPlatform = memo(function SelectShoppingPlatform() {
  const { t } = useTranslation('screens', { keyPrefix: 'selectShoppingPlatform' });
  const styles = useStyles();
  const { colors } = useTheme();
  const navigation = useAppNavigation();
  const client = useClient();
  const { basket } = useCurrentBasket();
  const { platforms, isKnown, failure } = usePlatforms();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  // The old choice may come late.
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
      keepShop(chosenId);
      const platform = platforms.find(({ platform_id }) => platform_id === chosenId)?.name ?? '';
      logClick(SCREENS.BASKET, {
        feature_code: 'shopping',
        component_name: ComponentNames.select_shopping_platform,
        extra_attributes: { platform },
      });
      if (navigation.isFocused()) openBasket();
    } catch (reason) {
      setError(getServiceErrorText(reason as Error));
      // Another phone may have bought this basket: the next press then means the new one.
      loadCurrentBasket(client).catch(() => undefined);
    } finally {
      setSaving(false);
    }
  }

  /** It takes this screen's place, so that each way back leads to where the shopping began. */
  function openBasket() {
    const isThere = navigation.getState().routes.some(({ name }) => name === SCREENS.BASKET);
    if (isThere) navigation.navigate(SCREENS.BASKET);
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
