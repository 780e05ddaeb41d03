import { memo, useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Keyboard, View } from 'react-native';
import { whenIdle } from '@/base/whenIdle';
import { SCREENS } from '@/navigation/screens';
import { setScreen } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { untilSettled } from '@/state/access/untilSettled';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { recipesHomeDataSelector } from '@/state/recipesHome/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Fade } from '@/ui/shared/Fade';
import { useAskAgain } from '@/ui/shared/fetch/useAskAgain';
import { useFailure } from '@/ui/shared/fetch/useFailure';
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

/** A drawer would open below the keyboard. */
const KEYBOARD_LEAVES_MS = 200;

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
    const delay = Keyboard.isVisible() ? KEYBOARD_LEAVES_MS : 0;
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
        {/* It stays, so that people find it where they left it. */}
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

/** Loads everything for the chosen appliance, and anew when somebody asks for it. */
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
    // The sections are drawn first.
    whenIdle(() => fetchScreenData({ hasSections: true }));
  }, [categoryId, refresh, fetchScreenData]);
  // What is shown stays meanwhile.
  useAskAgain(() => {
    fetchScreenData();
    return untilSettled((state) => state.RecipesHome);
  });
  const hasFailed = useAppSelector(({ RecipesHome }) => !!RecipesHome.error);
  const isBusy = isRefreshing || (isEmpty && isLoading);
  const failure = useFailure({ isLoading: isBusy, hasFailed: hasFailed && isEmpty, load: refresh });
  return { isRefreshing: isBusy && !failure, failure, refresh };
}

const contexts: Partial<Record<string, string>> = { SC: 'smart_cooker', ST: 'smart_thermometer' };

/**
 * Tells analytics for which appliance people see the tab: when they come (back), and when they choose another one. A view of
 * its own, so that leaving the tab doesn't draw it.
 */
function ScreenView({ isRefreshing, isSearching }: { isRefreshing: boolean; isSearching: boolean }) {
  const { currentDeviceCategoryId, currentDeviceCategory } = useDeviceToggleCategories();
  const isHere = useAppSelector((state) => screenLocationSelector(state) === SCREENS.RECIPES_HOME);
  const tell = useEffectEvent(() =>
    setScreen({
      screen_name: SCREENS.RECIPES_HOME,
      screen_context: contexts[currentDeviceCategory?.short_code ?? ''] ?? 'all_recipes',
    }),
  );
  useFinished(isSearching, tell);
  const tellReturn = useEffectEvent(() => {
    if (!isRefreshing) tell();
  });
  useEffect(() => {
    if (currentDeviceCategoryId) tell();
  }, [currentDeviceCategoryId]);
  useEffect(() => {
    if (isHere) tellReturn();
  }, [isHere]);
  return null;
}

/** What people can cook, by appliance. */
// biome-ignore lint/correctness/useHookAtTopLevel: it makes a component and is no hook
export const RecipesHome = useNetworkAware(RecipesHomeScreen);
