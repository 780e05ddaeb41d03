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

export const getShownRoutes = (routes: readonly ModalRoute[]) =>
  routes.filter(({ isShown }) => isShown?.() ?? true).map(({ isShown: _, ...route }) => route);
