/** Starts the app anew from its first module, as some choices count from the next start on. */
export interface Restart {
  restartApp(): Promise<void>;
}
