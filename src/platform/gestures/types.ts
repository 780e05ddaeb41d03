import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

export interface Gestures {
  /** Gestures work below it; the app has one at its root. */
  GestureRoot: ComponentType<ViewProps>;
}
