export interface BackButton {
  /**
   * Hears the press in place of the screens and of earlier listeners. Answers how to stop. Without a listener the press
   * does nothing.
   */
  onBackButton(listener?: () => void): () => void;
}
