import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { hasRecipes } from '@/app/navigation/availability';
import { leaveListeners } from '@/app/navigation/browserHistory';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { cookControlRoutes } from './cookControlTable';

const Stack = createNativeStackNavigator();

interface Props {
  route: { params?: { screen?: string } };
}

/** The content of the Cook Control tab. */
export function CookControlStack({ route: { params } }: Props) {
  const { colors } = useTheme();
  // The shop serves the places that have recipes. It holds for the whole run.
  const [initialParams] = useState(() => ({ showCrossPromoteBanner: hasRecipes() }));

  useEffect(() => {
    const name = params?.screen;
    if (!name || cookControlRoutes.some((screen) => screen.name === name)) return;
    // The stack itself would stay where it is, and a press on a card would do nothing.
    navigate(SCREENS.FOUR_OH_FOUR, { type: 'NAVIGATE', payload: { name } });
  }, [params]);

  const contentStyle = { backgroundColor: colors.surfacePrimaryBackground };
  return (
    <Stack.Navigator
      initialRouteName={SCREENS.COOK_CONTROL_MAIN}
      screenListeners={leaveListeners}
      screenOptions={{ headerShown: false, animation: 'slide_from_right', contentStyle }}
    >
      {cookControlRoutes.map((screen) => (
        <Stack.Screen
          key={screen.name}
          {...screen}
          initialParams={screen.name === SCREENS.COOK_CONTROL_MAIN ? initialParams : undefined}
        />
      ))}
    </Stack.Navigator>
  );
}
