import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { leaveListeners } from '../browserHistory';
import type { ModalRoute } from '../modalRoutes';

const Stack = createNativeStackNavigator();

export interface TabStackProps {
  /** The tab's own. */
  route: { params?: { screen?: string } };
  /** The tab opens on the first. */
  screens: readonly ModalRoute[];
  /** Of the first screen; they hold for the whole run. */
  initialParams?: Record<string, unknown>;
}

/** The screens of one tab. */
export function TabStack({ route: { params }, screens, initialParams }: TabStackProps) {
  const { colors } = useTheme();
  useEffect(() => {
    const name = params?.screen;
    if (!name || screens.some((screen) => screen.name === name)) return;
    // The stack itself would stay where it is, and a press on what leads there would do nothing.
    navigate(SCREENS.FOUR_OH_FOUR, { type: 'NAVIGATE', payload: { name } });
  }, [params, screens]);

  const contentStyle = { backgroundColor: colors.surfacePrimaryBackground };
  return (
    <Stack.Navigator
      initialRouteName={screens[0]?.name}
      screenListeners={leaveListeners}
      screenOptions={{ headerShown: false, animation: 'slide_from_right', contentStyle }}
    >
      {screens.map((screen, index) => (
        <Stack.Screen key={screen.name} {...screen} initialParams={index === 0 ? initialParams : undefined} />
      ))}
    </Stack.Navigator>
  );
}
