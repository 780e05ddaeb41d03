/** What covers the app until its first screen is there. */
export interface Splash {
  hold(): void;
  hide(): void;
  /** Settles when the first screen shows, so that nothing competes with that for the network. */
  hidden: Promise<void>;
}
