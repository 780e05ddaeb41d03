import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { resetRoot } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { isAuthenticated } from '@/state/auth/user';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { layOutTab } from '../layOutScreen';
import { TabBar } from './TabBar';
import { getShownTabs, tabScreens, tabTable } from './tabTable';
import { usePostAuth } from './usePostAuth';
import { loadForAllTabs, usePreload } from './usePreload';

const Tab = createBottomTabNavigator();

/** A browser's history leads here also after signing out. */
export function MainTabs() {
  const [isSignedIn] = useState(isAuthenticated);
  useEffect(() => {
    if (!isSignedIn) resetRoot({ index: 0, routes: [{ name: SCREENS.INTRO }] });
  }, [isSignedIn]);
  return isSignedIn && <Tabs />;
}

/** Where a signed-in user lives. */
function Tabs() {
  usePostAuth();
  usePreload(loadForAllTabs);
  // Drawn again when the language changes, which some tabs depend on.
  useTranslation();
  const { colors } = useTheme();
  const tabs = getShownTabs();
  return (
    <Tab.Navigator
      initialRouteName={tabs.find((name) => name === SCREENS.COOK_CONTROL)}
      backBehavior="history"
      screenOptions={{ headerShown: false, sceneStyle: { backgroundColor: colors.surfacePrimaryBackground } }}
      screenLayout={layOutTab}
      tabBar={({ state, navigation, descriptors }) => {
        const shown = descriptors[state.routes[state.index]?.key ?? ''];
        const isHidden = StyleSheet.flatten(shown?.options.tabBarStyle)?.display === 'none';
        return !isHidden && <TabBar state={state} navigation={navigation} />;
      }}
    >
      {tabs.map((name) => {
        const { initialParams } = tabTable[name];
        const navigationKey = JSON.stringify(initialParams);
        const component = tabScreens[name];
        return <Tab.Screen key={name} {...{ name, component, initialParams, navigationKey }} />;
      })}
    </Tab.Navigator>
  );
}
