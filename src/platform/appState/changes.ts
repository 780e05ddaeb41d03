import type { AppState } from './types';

/** What happened to the app: a return to the foreground also says where from. */
export type AppStateChange = AppState | 'activeFromBackground' | 'activeFromInactive';

/** The app has come to the foreground. */
export const ACTIVE_APP_STATE: readonly AppStateChange[] = [
  'active',
  'activeFromBackground',
  'activeFromInactive',
];
/** The app has left the foreground. */
export const INACTIVE_APP_STATE: readonly AppStateChange[] = ['inactive', 'background'];

/** A permission dialog is answered sooner; a person who is away for longer has used another app. */
const DIALOG_MS = 60_000;

interface Report {
  state: AppState;
  /** A permission dialog is open, which looks like leaving the app. */
  isDialog: boolean;
  now: number;
}

/** Turns the phone's reports into changes; answers nothing for a report that changes nothing. */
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
      const wasAway = hiddenSince !== undefined && now - hiddenSince >= DIALOG_MS;
      hiddenSince = undefined;
      if (wasAway || previous === 'background') return 'activeFromBackground';
      if (previous === 'inactive') return 'activeFromInactive';
    }
    return state === previous || previous === 'unknown' ? undefined : state;
  };
}
