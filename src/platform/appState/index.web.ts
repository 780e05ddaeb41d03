import { onPhoneEvent } from '@/platform/phoneWorld';
import type { AppState, AppStates } from './types';

const listeners = new Set<(state: AppState) => void>();
let worldState: AppState = 'active';
let current = read();
let isWatching = false;

/**
 * Returns the state of the page. A hidden page is in the background. The simulator sets the state of a visible page.
 */
function read(): AppState {
  return globalThis.document?.visibilityState === 'hidden' ? 'background' : worldState;
}

function update(): void {
  const next = read();
  if (next === current) return;
  current = next;
  for (const listener of [...listeners]) listener(next);
}

function watch(): void {
  if (isWatching) return;
  isWatching = true;
  current = read();
  globalThis.document?.addEventListener('visibilitychange', update);
  onPhoneEvent('appState', ({ state }) => {
    worldState = state;
    update();
  });
}

export const { getAppState, onAppStateChange }: AppStates = {
  getAppState() {
    watch();
    return current;
  },
  onAppStateChange(listener) {
    watch();
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};
