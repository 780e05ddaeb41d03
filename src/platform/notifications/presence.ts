import type { AppState } from '@/platform/appState/types';

/** Android puts the app in the background for a moment when a notification is tapped over the open app. */
const MOMENT_MS = 1000;

/** Tells a tap that brought the app back from one over the open app, as the system reports either near the return. */
export function createPresence() {
  let leftAt: number | undefined;
  let returnedAt: number | undefined;
  return {
    change(state: AppState, now: number): void {
      if (state === 'background') {
        leftAt = now;
        returnedAt = undefined;
      } else if (state === 'active' && leftAt !== undefined) returnedAt ??= now;
    },
    /** Whether the app was in the background until just now. */
    wasAway(now: number): boolean {
      if (leftAt === undefined) return false;
      return (returnedAt ?? now) - leftAt > MOMENT_MS && now - (returnedAt ?? now) < MOMENT_MS;
    },
  };
}
