/*
 * Puts two views under one navigation bar as tabs, recipes first and calculations second. The
 * exported component is the screen wrapped by `useNetworkAware`. Within it only the tabs are
 * inside `OnlineArea`, so the navigation bar with its back button is outside that area.
 */
import { useMemo } from 'react';
import { View } from 'react-native';
import { FavoriteRecipes } from '@/favorites/likedRecipes/FavoriteRecipes';
import { useTranslation } from '@/i18n/useTranslation';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { TopTabBar } from '@/ui/shared/lists/TopTabBar';
import { OnlineArea, useNetworkAware } from '@/ui/shared/network/useNetworkAware';
import { FavoriteCalculations } from './FavoriteCalculations';

/** Shows the user's favourites: recipes in one tab, cook settings in the other. */
function FavoritesScreen() {
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'favorites' });
  const styles = useStyles();
  // Keeps the same array between renders until `t` changes. The tab bar is also keyed by the
  // language, so switching the language mounts it anew with the translated titles.
  const tabs = useMemo(
    () => [
      { key: 'recipes', title: t('recipes'), component: FavoriteRecipes },
      { key: 'calculations', title: t('cookControl'), component: FavoriteCalculations },
    ],
    [t],
  );
  return (
    <View style={styles.screen}>
      <NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />
      <OnlineArea>
        <TopTabBar key={i18n.language} tabs={tabs} />
      </OnlineArea>
    </View>
  );
}

// biome-ignore lint/correctness/useHookAtTopLevel: it creates a component and isn't a hook
export const Favorites = useNetworkAware(FavoritesScreen);

const useStyles = makeStyles(({ colors }) => ({ screen: { flex: 1, backgroundColor: colors.bgMain } }));
