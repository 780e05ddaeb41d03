import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import type { ScreenName } from '@/navigation/screens';

/** A screen of a stack that opens over the app. */
export interface ModalRoute {
  name: ScreenName;
  // biome-ignore lint/suspicious/noExplicitAny: each screen has params of its own
  component: ComponentType<any>;
  options?: NativeStackNavigationOptions;
  /** Asked each time the stack is drawn. */
  isShown?: () => boolean;
}

/** Without a component it has its place in the order, and a navigation to it opens the not-found screen. */
export type RouteRow = Omit<ModalRoute, 'component'> & Partial<ModalRoute>;

export const getShownRoutes = (routes: readonly RouteRow[]) =>
  routes.flatMap(({ isShown, component, ...route }) =>
    component && (isShown?.() ?? true) ? [{ ...route, component }] : [],
  );
