import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { Suspense } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { TabBar } from './TabBar';
import { getShownTabs, tabScreens, tabTable } from './tabTable';
import { usePostAuth } from './usePostAuth';

const Tab = createBottomTabNavigator();

/** Where a signed-in user lives. */
export function MainTabs() {
  usePostAuth();
  // Drawn again when the language changes, which some tabs depend on.
  useTranslation();
  const { colors } = useTheme();
  return (
    <Tab.Navigator
      initialRouteName={SCREENS.COOK_CONTROL}
      backBehavior="history"
      screenOptions={{ headerShown: false, sceneStyle: { backgroundColor: colors.surfacePrimaryBackground } }}
      screenLayout={({ children }) => <Suspense fallback={null}>{children}</Suspense>}
      tabBar={({ state, navigation }) => <TabBar state={state} navigation={navigation} />}
    >
      {getShownTabs().map((name) => {
        const component = tabScreens[name];
        const { initialParams } = tabTable[name];
        return component && <Tab.Screen key={name} {...{ name, component, initialParams }} />;
      })}
    </Tab.Navigator>
  );
}
