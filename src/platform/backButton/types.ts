export interface BackButton {
  /** Hears the press in place of the screens and of earlier listeners. Answers how to stop. */
  onBackButton(listener: () => void): () => void;
}
