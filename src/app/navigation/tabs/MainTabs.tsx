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

/** The main tabs. Opens the intro if the user is signed out: the browser's history may lead here after a sign-out. */
export function MainTabs() {
  const [isSignedIn] = useState(isAuthenticated);
  useEffect(() => {
    if (!isSignedIn) resetRoot({ index: 0, routes: [{ name: SCREENS.INTRO }] });
  }, [isSignedIn]);
  return isSignedIn && <Tabs />;
}

function Tabs() {
  usePostAuth();
  usePreload(loadForAllTabs);
  // Renders the tabs again when the language changes: some of them depend on it.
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
