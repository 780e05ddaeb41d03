import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { stackListeners } from './browserHistory';
import { getShownRoutes, type NestedRoute } from './defineRoutes';

const Stack = createNativeStackNavigator();

export interface ModalStackProps {
  route: { params?: { screen?: string } };
}

/** A navigator above the tabs. Open a screen in it with the params `{ screen, params }`. */
export function ModalStack({ route, routes }: ModalStackProps & { routes: readonly NestedRoute[] }) {
  const { colors } = useTheme();
  const { replace } = useAppNavigation();
  const shown = getShownRoutes(routes);
  const target = route.params?.screen;
  const isMissing = target !== undefined && !shown.some(({ name }) => name === target);
  useEffect(() => {
    if (!isMissing) return;
    // Show the not-found screen. Otherwise the navigator would open its first screen.
    replace(SCREENS.FOUR_OH_FOUR, { type: 'NAVIGATE', payload: { name: target } });
  }, [isMissing, target, replace]);
  if (isMissing) return null;

  const contentStyle = { backgroundColor: colors.surfacePrimaryBackground };
  return (
    <Stack.Navigator
      screenListeners={stackListeners}
      screenOptions={{ headerShown: false, animation: 'slide_from_right', contentStyle }}
    >
      {shown.map((screen) => (
        <Stack.Screen key={screen.name} {...screen} />
      ))}
    </Stack.Navigator>
  );
}
