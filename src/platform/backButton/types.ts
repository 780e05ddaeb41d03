export interface BackButton {
  /** Hears the press in place of the screens. Answers how to stop. */
  onBackButton(listener: () => void): () => void;
}
