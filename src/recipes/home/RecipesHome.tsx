import { memo, useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { SCREENS } from '@/navigation/screens';
import { setScreen } from '@/platform/analytics';
import { awaitRequest } from '@/state/access/awaitRequest';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { recipesHomeDataSelector } from '@/state/recipesHome/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Fade } from '@/ui/shared/Fade';
import { useRefreshOnReturn } from '@/ui/shared/fetch/useRefreshOnReturn';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { OnlineArea, useNetworkAware } from '@/ui/shared/network/useNetworkAware';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useFinished } from '@/ui/shared/useFinished';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { SearchFilterDrawer } from '../search/SearchFilterDrawer';
import { SearchInput } from '../search/SearchInput';
import { SearchRecipe } from '../search/SearchRecipe';
import { DeviceToggle } from './DeviceToggle';
import { useDeviceToggleCategories } from './deviceCategories';
import { FilterButton } from './FilterButton';
import { RecipesHomeList } from './RecipesHomeList';
import { RecipesHomeLoader } from './RecipesHomeLoader';
import { useSearchMode } from './useSearchMode';

/** Time that the keyboard takes to close. If the drawer opened earlier, it would be behind the keyboard. */
const KEYBOARD_CLOSE_MS = 200;

const RecipesHomeScreen = memo(function RecipesHomeScreen() {
  const styles = useStyles();
  const { openDrawer, drawer } = useRecipeDrawer();
  const { displayTabbar } = useSliceActions('App');
  useEffect(() => void displayTabbar(true), [displayTabbar]);
  const { isRefreshing, failure, refresh } = useRefreshing();
  const { isSearching, hasResults, enter, leave, takeTags } = useSearchMode();

  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const [isFiltering, setFiltering] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  function openFilters() {
    takeTags();
    const delay = Keyboard.isVisible() ? KEYBOARD_CLOSE_MS : 0;
    Keyboard.dismiss();
    timer.current = setTimeout(() => setFiltering(true), delay);
  }
  const filterButton = <FilterButton onPress={openFilters} disabled={!isOnline} />;
  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      navBar={
        <NavBar
          title={isSearching ? 'Recipes Search' : 'Recipes'}
          leftComponent={isSearching ? 'backButton' : <DeviceToggle />}
          onBackButtonPress={leave}
          rightComponent={!isSearching || hasResults ? filterButton : undefined}
          hasBorderBottom={false}
        />
      }
    >
      <OnlineArea>
        <View style={styles.search}>
          <SearchInput onBegin={enter} setCurrentDevice={true} />
        </View>
        {isSearching && <SearchRecipe handleMorePress={openDrawer} />}
        {/* The list stays mounted during a search, so that it keeps its scroll position. */}
        <View collapsable={false} style={isSearching ? styles.hidden : commonStyles.flex1}>
          <Fade key={isRefreshing ? 'loader' : 'list'} style={commonStyles.flex1}>
            {isRefreshing ? (
              <RecipesHomeLoader />
            ) : (
              <RecipesHomeList failure={failure} onRefresh={refresh} onMorePress={openDrawer} />
            )}
          </Fade>
        </View>
      </OnlineArea>
      <SearchFilterDrawer
        isOpen={isFiltering}
        onClosed={() => setFiltering(false)}
        onPressShowResults={enter}
      />
      {drawer}
      <ScreenView isRefreshing={isRefreshing} isSearching={isSearching} />
    </ViewWrapper>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  search: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  hidden: { display: 'none' },
}));

/** Loads the tab's content for the chosen appliance, and again when the user asks for it. */
function useRefreshing() {
  const categoryId = useAppSelector(({ RecipesHome }) => RecipesHome.currentDeviceCategoryId);
  const isLoading = useAppSelector(({ RecipesHome }) => RecipesHome.loading);
  const isEmpty = useAppSelector(recipesHomeDataSelector).length === 0;
  const { fetchScreenData } = useSliceActions('RecipesHome');
  const [isRefreshing, setRefreshing] = useState(isEmpty);
  const isPreloaded = useRef(!isEmpty);
  useFinished(isLoading, () => setRefreshing(false));

  const refresh = useCallback(() => {
    setRefreshing(true);
    fetchScreenData();
  }, [fetchScreenData]);
  useEffect(() => {
    if (!categoryId) return;
    if (!isPreloaded.current) return refresh();
    isPreloaded.current = false;
    // The sections are already loaded. Render them before requesting the tab's other data.
    whenIdle(() => fetchScreenData({ hasSections: true }));
  }, [categoryId, refresh, fetchScreenData]);
  // Reload the sections when the user returns. They stay visible meanwhile.
  useRefreshOnReturn(() => {
    fetchScreenData();
    return awaitRequest((state) => state.RecipesHome);
  });
  const hasFailed = useAppSelector(({ RecipesHome }) => !!RecipesHome.error);
  const isBusy = isRefreshing || (isEmpty && isLoading);
  const failure = useRetryOnFailure({ isLoading: isBusy, hasFailed: hasFailed && isEmpty, load: refresh });
  return { isRefreshing: isBusy && !failure, failure, refresh };
}

const contexts: Partial<Record<string, string>> = { SC: 'smart_cooker', ST: 'smart_thermometer' };

/**
 * Reports to analytics for which appliance the tab is shown: when the user opens the tab, returns to it or chooses
 * another appliance.
 * This is a separate component, so that the whole tab needn't render again when the user leaves it.
 */
function ScreenView({ isRefreshing, isSearching }: { isRefreshing: boolean; isSearching: boolean }) {
  const { currentDeviceCategoryId, currentDeviceCategory } = useDeviceToggleCategories();
  const isScreenShown = useAppSelector((state) => screenLocationSelector(state) === SCREENS.RECIPES_HOME);
  const logScreen = useEffectEvent(() =>
    setScreen({
      screen_name: SCREENS.RECIPES_HOME,
      screen_context: contexts[currentDeviceCategory?.short_code ?? ''] ?? 'all_recipes',
    }),
  );
  useFinished(isSearching, logScreen);
  const logReturn = useEffectEvent(() => {
    if (!isRefreshing) logScreen();
  });
  useEffect(() => {
    if (currentDeviceCategoryId) logScreen();
  }, [currentDeviceCategoryId]);
  useEffect(() => {
    if (isScreenShown) logReturn();
  }, [isScreenShown]);
  return null;
}

/** The Recipes tab, with recipes for the chosen appliance. */
// biome-ignore lint/correctness/useHookAtTopLevel: it creates a component and isn't a hook
export const RecipesHome = useNetworkAware(RecipesHomeScreen);
