import type { AppState } from './types';

/** A change of the app's state. A return to the foreground includes the previous state. */
export type AppStateChange = AppState | 'activeFromBackground' | 'activeFromInactive';

/** Changes after which the app is in the foreground. */
export const ACTIVE_APP_STATE: readonly AppStateChange[] = [
  'active',
  'activeFromBackground',
  'activeFromInactive',
];
export const INACTIVE_APP_STATE: readonly AppStateChange[] = ['inactive', 'background'];

/**
 * Longest time in the background that still counts as a permission dialog. Users answer a dialog faster, so after a
 * longer time they have used another app.
 */
const DIALOG_MS = 60_000;

interface Report {
  state: AppState;
  /** Whether a permission dialog is open. The phone then reports a state as if the user had left the app. */
  isDialog: boolean;
  now: number;
}

/**
 * Returns a function that turns the phone's reported states into changes. It returns undefined if nothing has changed.
 */
export function createAppStateTracker(initial: AppState) {
  let last = initial;
  let hiddenSince: number | undefined;

  return ({ state, isDialog, now }: Report): AppStateChange | undefined => {
    if (isDialog) {
      hiddenSince ??= now;
      return undefined;
    }
    const previous = last;
    last = state;
    if (state === 'active') {
      const wasInBackground = hiddenSince !== undefined && now - hiddenSince >= DIALOG_MS;
      hiddenSince = undefined;
      if (wasInBackground || previous === 'background') return 'activeFromBackground';
      if (previous === 'inactive') return 'activeFromInactive';
    }
    return state === previous || previous === 'unknown' ? undefined : state;
  };
}
