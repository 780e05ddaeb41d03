import { AppState } from 'react-native';
import type { AppStates, AppState as State } from './types';

export const { getAppState, onAppStateChange }: AppStates = {
  getAppState: () => (AppState.currentState as State | null) ?? 'unknown',
  onAppStateChange(listener) {
    const subscription = AppState.addEventListener('change', listener);
    return () => subscription.remove();
  },
};
