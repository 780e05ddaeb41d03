/** The part of the window that the app fills. */
export interface AppFrame {
  /** Distance between the left edges of the window and the app. Subtract it from positions measured in the window. */
  getLeft(): number;
}
