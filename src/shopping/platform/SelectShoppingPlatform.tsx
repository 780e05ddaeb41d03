import { memo, useState } from 'react';
import { View } from 'react-native';
import { useClient } from '@/cloud/graphql/hooks';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { chooseShop, useWantedShop } from '@/shopping/chosenShop';
import { loadCurrentBasket, updateBasket } from '@/shopping/updateBasket';
import { useCurrentBasket, usePlatforms } from '@/shopping/useCurrentBasket';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CheckCard } from './CheckCard';

/** Where the person buys the ingredients, from now on. Leads to the basket. */
export const SelectShoppingPlatform = memo(function SelectShoppingPlatform() {
  const { t } = useTranslation('screens', { keyPrefix: 'selectShoppingPlatform' });
  const styles = useStyles();
  const navigation = useAppNavigation();
  const client = useClient();
  const { basket } = useCurrentBasket();
  const { platforms, failure } = usePlatforms();
  const preferredId = useWantedShop(basket.basket_id);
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
      chooseShop({ basketId: basket.basket_id, platformId: chosenId });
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
      {failure && <LoadFailure {...failure} />}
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
