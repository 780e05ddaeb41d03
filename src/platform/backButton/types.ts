/** Layers of the app, from the lowest to the highest. The listener in the highest layer receives the press. */
export const BackLayer = { Screen: 0, Drawer: 1, Dialog: 2 } as const;
export type BackLayer = (typeof BackLayer)[keyof typeof BackLayer];

interface BackOptions {
  /** Called for the Escape key instead of the listener. */
  onEscape?: () => void;
  layer?: BackLayer;
}

export interface BackPresses {
  /**
   * Calls the listener for presses of the back button, and of the Escape key in browsers. The listener replaces those
   * in lower layers, and earlier ones in the same layer. Without `listener`, phones ignore the press. Returns a
   * function that stops listening.
   */
  onBackButton(listener?: () => void, options?: BackOptions): () => void;
}
