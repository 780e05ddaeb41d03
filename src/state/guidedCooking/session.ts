import type { GuidedSession } from './types';

/** A guided cook of which nothing is done yet. */
export const startGuidedSession = (
  known: Pick<GuidedSession, 'guidedId' | 'recipeId'> & Partial<GuidedSession>,
): GuidedSession => ({
  deviceTypes: [],
  progress: [],
  timers: {},
  lastMarkedComplete: 0,
  failedDeleteAttempts: 0,
  ...known,
});
