/** The listener of a higher layer hears first. */
export const BackLayer = { Screen: 0, Drawer: 1, Dialog: 2 } as const;
export type BackLayer = (typeof BackLayer)[keyof typeof BackLayer];

interface BackOptions {
  /** What Escape does at a computer, where it isn't the same. */
  onEscape?: () => void;
  layer?: BackLayer;
}

export interface BackPresses {
  /**
   * Hears the press in place of whatever lies lower, and of earlier listeners in its layer. Answers how to stop. Without a
   * listener the press does nothing. At a computer Escape does the same.
   */
  onBackButton(listener?: () => void, options?: BackOptions): () => void;
}
