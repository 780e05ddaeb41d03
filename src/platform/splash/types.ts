/** The splash screen, which covers the app until its first screen is ready. */
export interface Splash {
  keepVisible(): void;
  hide(): void;
  /** Time in ms at which the splash screen appeared. */
  shownAt: number;
  /**
   * Resolves when the first screen is visible. Other downloads wait for this, so that the first screen loads faster.
   */
  hidden: Promise<void>;
  /** Called when the user can press something on the first screen, or another screen has replaced it. */
  markUsable(): void;
  /**
   * Resolves after `markUsable`, or soon after the splash screen is hidden. Browsers then download the code that the
   * first screen doesn't need.
   */
  usable: Promise<void>;
}
