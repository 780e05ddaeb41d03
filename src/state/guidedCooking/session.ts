/*
 * Fills in a new session's starting values. `known` is spread last, so it overrides them.
 */
import type { GuidedSession } from './types';

export const buildGuidedSession = (
  known: Pick<GuidedSession, 'guidedId' | 'recipeId'> & Partial<GuidedSession>,
): GuidedSession => ({
  deviceTypes: [],
  progress: [],
  timers: {},
  lastMarkedComplete: 0,
  failedDeleteAttempts: 0,
  ...known,
});
