import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

/** Position in the window, from its top left corner. */
export interface TouchPosition {
  pageX: number;
  pageY: number;
}

export interface Gestures {
  /** Gestures only work inside this view. The app has one at its root. */
  GestureRoot: ComponentType<ViewProps>;
  /** Call this when a gesture has started, so that its end doesn't press the control below the finger. */
  ignoreClick(): void;
  /**
   * Reports where each press or scroll of a finger or a mouse starts. The views at this position still receive the
   * touch. The Escape key is reported as a press outside of all views. Returns a function that stops watching.
   */
  watchTouches(onTouch: (place: TouchPosition) => void): () => void;
}
