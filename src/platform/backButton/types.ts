export interface BackPresses {
  /**
   * Hears the press in place of the screens and of earlier listeners. Answers how to stop. Without a listener the press
   * does nothing. At a computer Escape does the same, or what the second function does.
   */
  onBackButton(listener?: () => void, onEscape?: () => void): () => void;
}
