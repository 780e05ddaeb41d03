import { memo, useCallback, useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { setScreen } from '@/platform/analytics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { recipesHomeDataSelector } from '@/state/recipesHome/selectors';
import { screenLocationSelector } from '@/state/screen/selectors';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { Fade } from '@/ui/shared/Fade';
import { useNetworkAware } from '@/ui/shared/network/useNetworkAware';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { useFinished } from '@/ui/shared/useFinished';
import { useRecipeDrawer } from '../cards/useRecipeDrawer';
import { DeviceToggle } from './DeviceToggle';
import { useDeviceToggleCategories } from './deviceCategories';
import { RecipesHomeList } from './RecipesHomeList';
import { RecipesHomeLoader } from './RecipesHomeLoader';

const RecipesHomeScreen = memo(function RecipesHomeScreen() {
  const { openDrawer, drawer } = useRecipeDrawer();
  const { displayTabbar } = useSliceActions('App');
  useEffect(() => void displayTabbar(true), [displayTabbar]);
  const { isRefreshing, refresh } = useRefreshing();
  useScreenView(isRefreshing);
  return (
    <ViewWrapper
      isScrollable={false}
      hasPaddingForChildren={false}
      navBar={<NavBar title="Recipes" leftComponent={<DeviceToggle />} hasBorderBottom={false} />}
    >
      <View style={commonStyles.flex1}>
        <Fade key={isRefreshing ? 'loader' : 'list'} style={commonStyles.flex1}>
          {isRefreshing ? (
            <RecipesHomeLoader />
          ) : (
            <RecipesHomeList onRefresh={refresh} onMorePress={openDrawer} />
          )}
        </Fade>
      </View>
      {drawer}
    </ViewWrapper>
  );
});

/** Loads everything for the chosen appliance, and anew when somebody asks for it. */
function useRefreshing() {
  const categoryId = useAppSelector(({ RecipesHome }) => RecipesHome.currentDeviceCategoryId);
  const isLoading = useAppSelector(({ RecipesHome }) => RecipesHome.loading);
  const isEmpty = useAppSelector(recipesHomeDataSelector).length === 0;
  const { fetchScreenData } = useSliceActions('RecipesHome');
  const [isRefreshing, setRefreshing] = useState(true);
  useFinished(isLoading, () => setRefreshing(false));

  const refresh = useCallback(() => {
    setRefreshing(true);
    fetchScreenData();
  }, [fetchScreenData]);
  useEffect(() => {
    if (categoryId) refresh();
  }, [categoryId, refresh]);
  return { isRefreshing: isRefreshing || (isEmpty && isLoading), refresh };
}

const contexts: Partial<Record<string, string>> = { SC: 'smart_cooker', ST: 'smart_thermometer' };

/** Tells analytics for which appliance people see the tab: when they come, and when they choose another one. */
function useScreenView(isRefreshing: boolean) {
  const { currentDeviceCategoryId, currentDeviceCategory } = useDeviceToggleCategories();
  const isHere = useAppSelector(screenLocationSelector) === SCREENS.RECIPES_HOME;
  const tell = useEffectEvent(() =>
    setScreen({
      screen_name: SCREENS.RECIPES_HOME,
      screen_context: contexts[currentDeviceCategory?.short_code ?? ''] ?? 'all_recipes',
    }),
  );
  const tellReturn = useEffectEvent(() => {
    if (!isRefreshing) tell();
  });
  useEffect(() => {
    if (currentDeviceCategoryId) tell();
  }, [currentDeviceCategoryId]);
  useEffect(() => {
    if (isHere) tellReturn();
  }, [isHere]);
}

/** What people can cook, by appliance. */
// biome-ignore lint/correctness/useHookAtTopLevel: it makes a component and is no hook
export const RecipesHome = useNetworkAware(RecipesHomeScreen);
