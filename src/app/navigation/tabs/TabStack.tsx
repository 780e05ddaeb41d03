import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { stackListeners } from '../browserHistory';
import type { NestedRoute } from '../defineRoutes';

const Stack = createNativeStackNavigator();

export interface TabStackProps {
  /** Route of the tab itself. */
  route: { params?: { screen?: string } };
  /** Screens of the tab. The first one is its start screen. */
  screens: readonly NestedRoute[];
  /** Params of the first screen. They stay the same until the app restarts. */
  initialParams?: Record<string, unknown>;
}

export function TabStack({ route: { params }, screens, initialParams }: TabStackProps) {
  const { colors } = useTheme();
  useEffect(() => {
    const name = params?.screen;
    if (!name || screens.some((screen) => screen.name === name)) return;
    // Show the not-found screen. Otherwise the navigator would ignore the missing screen, and the press that should
    // open it would do nothing.
    navigate(SCREENS.FOUR_OH_FOUR, { type: 'NAVIGATE', payload: { name } });
  }, [params, screens]);

  const contentStyle = { backgroundColor: colors.surfacePrimaryBackground };
  return (
    <Stack.Navigator
      initialRouteName={screens[0]?.name}
      screenListeners={stackListeners}
      screenOptions={{ headerShown: false, animation: 'slide_from_right', contentStyle }}
    >
      {screens.map((screen, index) => (
        <Stack.Screen key={screen.name} {...screen} initialParams={index === 0 ? initialParams : undefined} />
      ))}
    </Stack.Navigator>
  );
}
