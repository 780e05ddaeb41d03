// biome-ignore lint/style/noRestrictedImports: here its navigate is replaced
import { type NavigationProp, StackActions, useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { navigateAction, type Params } from '@/navigation/navigateAction';
import type { ScreenName } from '@/navigation/screens';

type Routes = Record<string, Params | undefined>;

/**
 * The library's navigation object of the current screen. Its `navigate` returns to an existing screen of that name,
 * and its `replace`, `push` and `popTo` reach the nearest stack also from a tab.
 */
export function useAppNavigation() {
  const navigation = useNavigation<NavigationProp<Routes>>();
  return useMemo(
    () => ({
      ...navigation,
      navigate: (name: ScreenName, params?: Params) => navigation.dispatch(navigateAction(name, params)),
      replace: (name: ScreenName, params?: Params) => navigation.dispatch(StackActions.replace(name, params)),
      popTo: (name: ScreenName, params?: Params) => navigation.dispatch(StackActions.popTo(name, params)),
      push: (name: ScreenName, params?: Params) => navigation.dispatch(StackActions.push(name, params)),
    }),
    [navigation],
  );
}
