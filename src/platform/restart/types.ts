/** Starts the app anew from its first module, as some choices count from the next start on. */
export interface Restart {
  /** `isReturn`: the app is just coming back. The new start then follows what was tapped for that. */
  restartApp(options?: { isReturn?: boolean }): Promise<void>;
  /** For callers that miss some code: a browser's page may be older than the release that its host has now. */
  restartIfOutdated(): Promise<void>;
}
