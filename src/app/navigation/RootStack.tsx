import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Platform } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { leaveListeners } from './browserHistory';
import { layOutScreen } from './layOutScreen';
import { rootGroups, routeDetails } from './rootGroups';
import { screenTable } from './screenTable';

const Stack = createNativeStackNavigator();

/**
 * Browsers would take the screen below apart, and put it together again when somebody comes back. So they believe that it is seen,
 * and `layOutScreen` has it rest, where they know how to.
 */
const keepBelow = () =>
  Platform.OS === 'web' &&
  CSS.supports('content-visibility', 'hidden') &&
  ({ presentation: 'transparentModal' } as const);

const isShown = ({ isShown: ask }: (typeof rootGroups)[string]) => ask?.() ?? true;

/** Whether the root stack has the route now. */
export function hasRootRoute(name: string): boolean {
  const group = Object.values(rootGroups).find(({ routes }) => (routes as readonly string[]).includes(name));
  return group !== undefined && isShown(group);
}

export function RootStack() {
  // Drawn again when the language changes, which some groups depend on.
  useTranslation();
  const { colors } = useTheme();
  const contentStyle = { backgroundColor: colors.surfacePrimaryBackground };
  return (
    <Stack.Navigator
      screenListeners={leaveListeners}
      screenOptions={{ headerShown: false, contentStyle, ...keepBelow() }}
      screenLayout={layOutScreen}
    >
      {Object.entries(rootGroups)
        .filter(([, group]) => isShown(group))
        .map(([key, { options, routes }]) => (
          <Stack.Group key={key} screenOptions={options}>
            {routes.map((name) => (
              <Stack.Screen key={name} name={name} component={screenTable[name]} {...routeDetails[name]} />
            ))}
          </Stack.Group>
        ))}
    </Stack.Navigator>
  );
}
