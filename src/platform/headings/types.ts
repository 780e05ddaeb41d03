/** Manages headings and the focus, for users of screen readers and keyboards. */
export interface Headings {
  /**
   * Called when another screen is shown. In browsers, this names the tab after the screen's heading. If the focus was
   * on the previous screen, it moves to the element that was last used on this screen, or else to the heading. Phones
   * do this themselves.
   */
  setCurrentScreen(routeKey: string): void;
  /** Moves the focus to the current screen, unless another element has it. */
  restoreFocus(): void;
  /**
   * Called when the focused element may have been replaced on the same screen. The focus then moves to the heading, and
   * doesn't return to the old element later. If a usable element has the focus, nothing changes.
   */
  resetFocus(): void;
  /** Moves a browser's focus to the part of the screen that a button has just opened. */
  moveFocus(view: unknown): void;
  /**
   * Moves the focus to a temporary view. Returns a function that restores the previous focus, unless another element
   * has it by then.
   */
  moveFocusTemporarily(view: unknown): () => void;
  /**
   * Names a dialog's outermost view after its first heading, even if the heading appears later. Returns a function that
   * stops this.
   */
  labelDialog(view: unknown): () => void;
}
