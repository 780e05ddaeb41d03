/** Starts the app anew from its first module, as some choices count from the next start on. */
export interface Restart {
  restartApp(): Promise<void>;
  /** For whoever misses some code: a browser's page may be older than the release that its host has now. */
  restartIfOutdated(): Promise<void>;
}
