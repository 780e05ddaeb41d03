/** "inactive" is a short interruption: a call, the system's own panels, the switch between apps. */
export type AppState = 'active' | 'inactive' | 'background' | 'unknown' | 'extension';

export interface AppStates {
  getAppState(): AppState;
  /** Hears every change; answers how to stop. */
  onAppStateChange(listener: (state: AppState) => void): () => void;
}
