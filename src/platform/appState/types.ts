/** "inactive" is a short interruption: a phone call, a panel of the system, or the switch between apps. */
export type AppState = 'active' | 'inactive' | 'background' | 'unknown' | 'extension';

export interface AppStates {
  getAppState(): AppState;
  /** Calls the listener at every change. Returns a function that stops listening. */
  onAppStateChange(listener: (state: AppState) => void): () => void;
}
