/*
 * Shows the user's basket and hands it over to a shop. `useCurrentBasket` supplies the basket,
 * `useShop` finds the name of the shop, and `useShopHandOff` takes both and reports how far the
 * hand-off has come. `Basket` combines these states into the loader, the messages, the footer
 * button and the modals. It also holds the list of open cards, because the menu opens or collapses
 * all cards at once and the loader resets them.
 */
import { memo, useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { systemLog } from '@/base/log';
import { countWithNoun } from '@/base/text';
import type { Basket as BasketRecord } from '@/cloud/graphql/documents/baskets';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { InBetweenScreen } from '@/shopping/handOff/InBetweenScreen';
import { PurchaseQuestion } from '@/shopping/handOff/PurchaseQuestion';
import { ShopLinkErrorModal } from '@/shopping/handOff/ShopLinkErrorModal';
import { useShopHandOff } from '@/shopping/handOff/useShopHandOff';
import { useCurrentBasket, useShoppingPlatforms } from '@/shopping/useCurrentBasket';
import { useIsLoaderShown } from '@/shopping/useIsLoaderShown';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { userSelector, userShoppingPreferredPlatformIdSelector } from '@/state/auth/selectors';
import { useIsOnline } from '@/state/network/useIsOnline';
import { AlertText } from '@/ui/design/controls/AlertText';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { SearchLoader } from '@/ui/shared/fetch/SearchLoader';
import { type ViewFooterItem, ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { BasketRecipes } from './BasketRecipes';
import { ClearBasketModal } from './ClearBasketModal';
import { type BasketMenuItemKey, ListItemEnum, MoreDrawer } from './MoreDrawer';
import { shareBasket } from './shareList';

/**
 * Returns the shop in which the user will buy the basket: the user's preferred shop, or else the shop that is saved
 * with the basket.
 */
function useShop({ platform }: BasketRecord) {
  const { platforms, isKnown } = useShoppingPlatforms();
  const preferredId = useAppSelector(userShoppingPreferredPlatformIdSelector);
  const hasSettings = useAppSelector((state) => userSelector(state).settings !== undefined);
  const { getUserSettings } = useSliceActions('Auth');
  // Depends on whether settings exist, not on their content, so later changes to the settings
  // don't request them again.
  useEffect(() => {
    if (!hasSettings) getUserSettings();
  }, [hasSettings, getUserSettings]);
  // `||` also skips an empty preferred id, which `??` would keep.
  const id = preferredId || platform?.platform_id;
  // The basket's own platform is used if its id matches, so its name is available before the list
  // of platforms has loaded. If the basket has shop "a" but the user prefers "b", "b" is looked up
  // in the list. Without either id, no shop is found.
  const shop =
    platform?.platform_id === id ? platform : platforms.find(({ platform_id }) => platform_id === id);
  // An empty name together with `isKnown` means that there is no shop to use, not that it is still
  // loading.
  return { platformName: shop?.name ?? '', isKnown: isKnown || Boolean(shop) };
}

/**
 * One shared array, so that setting it again while no card is open leaves the state unchanged and
 * React can skip the update.
 */
const NO_CARDS: readonly string[] = [];

/** The recipes whose ingredients the user wants to buy. */
export const Basket = memo(function Basket() {
  const { t } = useTranslation('screens', { keyPrefix: 'basket' });
  const { t: tPlatform } = useTranslation('screens', { keyPrefix: 'selectShoppingPlatform' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const navigation = useAppNavigation();
  const isOnline = useIsOnline();

  const { basket, isLoading, isKnown, failure } = useCurrentBasket();
  const { platformName, isKnown: isShopKnown } = useShop(basket);
  const recipes = basket.recipes ?? [];
  const ingredients = basket.ingredients ?? [];
  // Recipes without ingredients count as empty too, because there is nothing to buy.
  const isEmpty = recipes.length === 0 || ingredients.length === 0;
  const tickedCount = ingredients.filter(({ selected }) => selected).length;

  const handOff = useShopHandOff({
    basketId: basket.basket_id,
    status: basket.status ?? undefined,
    platform: basket.platform,
    platformName,
    itemCount: ingredients.length,
    tickedCount,
  });
  // A failure ends the first load, so that it can be shown in place of the loader.
  const isFirstLoad = !isKnown && isLoading && !failure;
  const hasLoader = useIsLoaderShown(handOff.isUpdating || isFirstLoad || !isShopKnown, isKnown);

  const [openCards, setOpenCards] = useState(NO_CARDS);
  // Collapses the cards during rendering, before the loader replaces them, so they are closed when
  // the list returns. The check of the length is essential: without it, each render would set the
  // state again and React would stop with an error.
  if (hasLoader && openCards.length > 0) setOpenCards(NO_CARDS);
  // The updater works on the latest list, so the callback needs no dependencies and stays the same
  // function between renders.
  const setCardOpen = useCallback((id: string, isOpen: boolean) => {
    setOpenCards((cards) => (isOpen ? [...cards, id] : cards.filter((card) => card !== id)));
  }, []);

  const [isMoreOpen, setMoreOpen] = useState(false);
  const [isClearModalOpen, setClearModalOpen] = useState(false);

  const choosePlatform = () => navigation.navigate(SCREENS.SELECT_SHOPPING_PLATFORM);
  const openRecipes = () =>
    navigation.navigate(SCREENS.MAIN, {
      screen: SCREENS.RECIPES,
      params: { screen: SCREENS.RECIPES_HOME, params: { analytics: {} } },
    });
  // `details` comes last, so it can override the common fields.
  const logBasketClick = (component_name: string, details = {}) =>
    logClick(SCREENS.BASKET, { feature_code: 'shopping', component_name, ...details });

  // The click is logged right away, whether or not sharing succeeds. A failure only goes to the
  // log, and the user sees no message from here.
  function share() {
    shareBasket(basket).catch((error) => systemLog.error('share error: ', error));
    logBasketClick(ComponentNames.share_ing_baskets_drawer, {
      component_content: 'basket',
      component_content_id: basket.basket_id,
      extra_attributes: { recipe_ids: recipes.map(({ recipe }) => recipe?.recipe_id ?? '').join(',') },
    });
  }

  // The `Record` type requires a handler for every menu key, so a new key without one doesn't
  // compile.
  const actions: Record<BasketMenuItemKey, () => void> = {
    [ListItemEnum.BasketHistory]: () => navigation.navigate(SCREENS.BASKET_HISTORY),
    [ListItemEnum.ShareIngredient]: share,
    [ListItemEnum.CollapseRecipes]() {
      setOpenCards(NO_CARDS);
      logBasketClick(ComponentNames.collapse_all_recipes_baskets_drawer);
    },
    [ListItemEnum.OpenRecipes]() {
      setOpenCards(recipes.map(({ basket_recipe_id }) => basket_recipe_id));
      logBasketClick(ComponentNames.open_all_recipes_baskets_drawer);
    },
    // Only opens the modal; nothing is removed from the basket at this point.
    [ListItemEnum.EmptyBasket]: () => setClearModalOpen(true),
  };

  // The counts give way to the loader and to errors of the hand-off.
  const hasCounts = !isEmpty && !hasLoader && !handOff.error;
  // Items are the ticked ingredients only: 2 recipes with 12 ingredients, 9 of them ticked, are
  // counted as 2 and 9.
  const counts = hasCounts
    ? `${countWithNoun('recipe', recipes.length)}, ${countWithNoun('item', tickedCount)}`.toLocaleUpperCase()
    : undefined;
  // The message names the shop, so it waits until there is one. An error of the hand-off takes
  // precedence over it below.
  const noItem =
    recipes.length > 0 && tickedCount === 0 && platformName
      ? t('noItemErrorMessage', { platformName })
      : undefined;

  // The order of the checks matters. Until the basket is known there is no button, since an
  // unloaded basket would look empty. An empty basket leads to the recipes even if no shop is
  // chosen, and only a filled one asks for a shop.
  const getButton = (): ViewFooterItem | undefined => {
    if (!isKnown) return undefined;
    if (isEmpty) return { children: t('emptyScreenButton'), onPress: openRecipes };
    if (!platformName) return { children: tPlatform('title'), disabled: hasLoader, onPress: choosePlatform };
    // Shopping needs a connection and at least one ticked ingredient. The button is also disabled
    // while a link is being requested, so a second press can't request another.
    return {
      children: t('shopButton', { platformName }),
      loading: handOff.isRequestingLink,
      disabled: hasLoader || !isOnline || tickedCount === 0 || handOff.isRequestingLink,
      actionKey: 'shop',
      onPress: handOff.shopWithPlatform,
    };
  };
  const button = getButton();

  // `failure` is passed on only while the basket is unknown, so a failed refresh doesn't displace
  // a basket that has already loaded. The drawer and the modals sit beside `ViewWrapper` and stay
  // available while the loader replaces the list.
  return (
    <View style={styles.screen}>
      <ViewWrapper
        navBar={
          <NavBar
            title={t('title')}
            leftComponent="backButton"
            hasBorderBottom={false}
            rightComponent={
              <DeprecatedIconButton
                iconName="more"
                color="text"
                accessibilityLabel={getAccessibleName('more')}
                onPress={() => setMoreOpen(true)}
              />
            }
          />
        }
        isScrollable={false}
        hasPaddingForChildren={false}
        successMessage={counts}
        error={handOff.error ?? noItem}
        errorPosition="bottom"
        messageVariant="h6"
        footer={button ? [button] : undefined}
      >
        <AlertText variant="caption" color="danger" textAlign="center" style={styles.notice}>
          {isOnline ? undefined : t('offlineErrorMessage')}
        </AlertText>
        {hasLoader ? (
          <SearchLoader />
        ) : (
          <BasketRecipes
            basket={basket}
            platformName={platformName}
            onPlatformPress={choosePlatform}
            isOffline={!isOnline}
            openCards={openCards}
            onCollapsedChange={setCardOpen}
            failure={isKnown ? undefined : failure}
          />
        )}
      </ViewWrapper>
      <MoreDrawer
        isOpen={isMoreOpen}
        isBasketEmpty={isEmpty}
        isOffline={!isOnline}
        onChoose={(item) => actions[item]()}
        onClose={() => setMoreOpen(false)}
        onClosed={() =>
          // The maker's reports may rely on this event, although nothing was asked.
          logBasketClick(ComponentNames.confirm_did_not_purchase, {
            extra_attributes: { platform: platformName },
          })
        }
      />
      <ClearBasketModal isOpen={isClearModalOpen} basket={basket} onClose={() => setClearModalOpen(false)} />
      <PurchaseQuestion
        isOpen={handOff.isQuestionOpen}
        platformName={platformName}
        onAnswer={handOff.answer}
      />
      <ShopLinkErrorModal
        link={handOff.failedLink}
        platformName={platformName}
        onClose={handOff.forgetLink}
      />
      <InBetweenScreen isShow={handOff.isLeaving} platformName={platformName} onBack={handOff.stay} />
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  screen: { flex: 1 },
  notice: { paddingVertical: spacing.s, paddingHorizontal: spacing.sm },
}));
