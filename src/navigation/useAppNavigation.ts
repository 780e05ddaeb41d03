// biome-ignore lint/style/noRestrictedImports: this file replaces the library's navigate
import { type NavigationProp, StackActions, useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { navigateAction, type RouteParams } from '@/navigation/navigateAction';
import type { ScreenName } from '@/navigation/screens';

type Routes = Record<string, RouteParams | undefined>;

/**
 * Returns the library's navigation object of the current screen, with some methods replaced. `navigate` returns to an
 * existing screen of the same name. `replace`, `push` and `popTo` act on the nearest stack, even inside a tab.
 */
export function useAppNavigation() {
  const navigation = useNavigation<NavigationProp<Routes>>();
  return useMemo(
    () => ({
      ...navigation,
      navigate: (name: ScreenName, params?: RouteParams) => navigation.dispatch(navigateAction(name, params)),
      replace: (name: ScreenName, params?: RouteParams) =>
        navigation.dispatch(StackActions.replace(name, params)),
      popTo: (name: ScreenName, params?: RouteParams) =>
        navigation.dispatch(StackActions.popTo(name, params)),
      push: (name: ScreenName, params?: RouteParams) => navigation.dispatch(StackActions.push(name, params)),
    }),
    [navigation],
  );
}
