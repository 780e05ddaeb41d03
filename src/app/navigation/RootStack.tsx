import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Platform } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { stackListeners } from './browserHistory';
import { layOutScreen } from './layOutScreen';
import { rootGroups } from './rootTable';

const Stack = createNativeStackNavigator();

/**
 * Returns options that keep the screen below the open one mounted in browsers. Otherwise the library would remove its
 * content and render it again on return. The options declare the open screen as transparent, so that the one below
 * counts as visible. `layOutScreen` then hides the screen below, in browsers that support this.
 */
const keepScreenBelowMounted = () =>
  Platform.OS === 'web' &&
  CSS.supports('content-visibility', 'hidden') &&
  ({ presentation: 'transparentModal' } as const);

const isShown = ({ isShown: check }: (typeof rootGroups)[string]) => check?.() ?? true;

/** Whether the route exists in the user's language and region. */
export function hasRootRoute(name: string): boolean {
  return Object.values(rootGroups).some((group) => Object.hasOwn(group.screens, name) && isShown(group));
}

export function RootStack() {
  // Renders the stack again when the language changes: some groups depend on it.
  useTranslation();
  const { colors } = useTheme();
  const contentStyle = { backgroundColor: colors.surfacePrimaryBackground };
  return (
    <Stack.Navigator
      screenListeners={stackListeners}
      screenOptions={{ headerShown: false, contentStyle, ...keepScreenBelowMounted() }}
      screenLayout={layOutScreen}
    >
      {Object.entries(rootGroups)
        .filter(([, group]) => isShown(group))
        .map(([key, { options, screens }]) => (
          <Stack.Group key={key} screenOptions={options}>
            {Object.entries(screens).map(([name, screen]) => (
              <Stack.Screen key={name} name={name} {...screen} />
            ))}
          </Stack.Group>
        ))}
    </Stack.Navigator>
  );
}
