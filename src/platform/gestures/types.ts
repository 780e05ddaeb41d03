import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

export interface Gestures {
  /** Gestures work below it; the app has one at its root. */
  GestureRoot: ComponentType<ViewProps>;
  /** For a gesture that has begun: its end is no press of what lies below the finger. */
  ignoreClick(): void;
}
