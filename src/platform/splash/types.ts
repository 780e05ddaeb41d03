/** What covers the app until its first screen is there. */
export interface Splash {
  hold(): void;
  hide(): void;
  /** Since when the user has been looking at it, in ms. */
  shownAt: number;
  /** Settles when the first screen shows, so that nothing competes with that for the network. */
  hidden: Promise<void>;
}
