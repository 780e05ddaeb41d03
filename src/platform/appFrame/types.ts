/** The part of the window in which the app is drawn. */
export interface AppFrame {
  /** How far it begins from the window's left edge. What is measured in the window lies so much further left in the app. */
  getLeft(): number;
}
