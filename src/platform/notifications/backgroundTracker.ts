import type { AppState } from '@/platform/appState/types';

/**
 * Longest time in ms for which a tap on a notification can itself put the app in the background. Android does this for
 * a moment when the user taps a notification while the app is open.
 */
const MOMENT_MS = 1000;

/**
 * Returns functions that tell whether a tap on a notification brought the app back from the background. Systems report
 * a tap shortly before or after the app's return.
 */
export function createBackgroundTracker() {
  let leftAt: number | undefined;
  let returnedAt: number | undefined;
  return {
    change(state: AppState, now: number): void {
      if (state === 'background') {
        leftAt = now;
        returnedAt = undefined;
      } else if (state === 'active' && leftAt !== undefined) returnedAt ??= now;
    },
    /** Whether the app is in the background, or has just returned from it. */
    wasInBackground(now: number): boolean {
      if (leftAt === undefined) return false;
      return (returnedAt ?? now) - leftAt > MOMENT_MS && now - (returnedAt ?? now) < MOMENT_MS;
    },
  };
}
