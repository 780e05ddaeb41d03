/** What covers the app until its first screen is there. */
export interface Splash {
  hold(): void;
  hide(): void;
  /** Since when the user has been looking at it, in ms. */
  shownAt: number;
  /** Settles when the first screen shows, so that nothing competes with that for the network. */
  hidden: Promise<void>;
  /** Somebody can press something on the first screen now, or it has led on. */
  letUse(): void;
  /** Settles then, or soon after. A browser downloads only now what nobody needs before that. */
  usable: Promise<void>;
}
