import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import type { RouteName } from '@/navigation/screens';

/** A screen of a navigator below the root stack. */
export interface ModalRoute<Name extends RouteName = RouteName> {
  name: Name;
  // biome-ignore lint/suspicious/noExplicitAny: each screen has params of its own
  component: ComponentType<any>;
  options?: NativeStackNavigationOptions;
  /** Asked each time the stack is drawn. */
  isShown?: () => boolean;
}

/** A navigator's table. Its type keeps the routes' names, so that the compiler finds those that have no place. */
export const listRoutes = <Name extends RouteName>(routes: readonly ModalRoute<Name>[]) => routes;

export const getShownRoutes = (routes: readonly ModalRoute[]) =>
  routes.filter(({ isShown }) => isShown?.() ?? true).map(({ isShown: _, ...route }) => route);
