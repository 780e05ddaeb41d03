import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import type { RouteName } from '@/navigation/screens';

/** A screen of a nested navigator. */
export interface NestedRoute<Name extends RouteName = RouteName> {
  name: Name;
  // biome-ignore lint/suspicious/noExplicitAny: each screen has its own params
  component: ComponentType<any>;
  options?: NativeStackNavigationOptions;
  /** Whether the screen is available, for example in the user's region. Called at each render of the navigator. */
  isShown?: () => boolean;
}

/**
 * Creates the table of a navigator. The type keeps the names of the routes, so that the compiler can find routes
 * without a screen.
 */
export const defineRoutes = <Name extends RouteName>(routes: readonly NestedRoute<Name>[]) => routes;

export const getShownRoutes = (routes: readonly NestedRoute[]) =>
  routes.filter(({ isShown }) => isShown?.() ?? true).map(({ isShown: _, ...route }) => route);
