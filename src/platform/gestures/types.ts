import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

/** From the window's top left corner. */
export interface TouchPlace {
  pageX: number;
  pageY: number;
}

export interface Gestures {
  /** Gestures work below it; the app has one at its root. */
  GestureRoot: ComponentType<ViewProps>;
  /** For a gesture that has begun: its end is no press of what lies below the finger. */
  ignoreClick(): void;
  /**
   * Tells where a finger or a mouse begins to press or to scroll, whatever lies there, which hears of it as always.
   * Escape counts as a press outside of everything. Answers how to stop.
   */
  watchTouches(onTouch: (place: TouchPlace) => void): () => void;
}
