/** Restarts the app as if it had just been opened, because some settings only apply after a restart. */
export interface Restart {
  /**
   * Set `isReturn` if the app has just returned from the background. The tap that opened it is then followed after the
   * restart.
   */
  restartApp(options?: { isReturn?: boolean }): Promise<void>;
  /** Called when code can't be loaded. Restarts a browser's page if it is older than the host's current release. */
  restartIfOutdated(): Promise<void>;
}
