import { liveActivities } from '@/platform/liveActivities';
import type { LiveActivity } from '@/platform/liveActivities/types';
import type { SessionId } from '@/state/device/cookReports';
import type { CookProcess } from '@/state/process/types';

/**
 * Returns the id of the live activity that shows a cook. The cloud may have started it while the app was closed.
 * Undefined if there is none.
 */
export function getLiveActivityId(
  sessionId: SessionId,
  process: CookProcess | undefined,
): string | undefined {
  const isOfCook = (activity: LiveActivity) =>
    activity.state !== 'dismissed' && activity.sessionId === String(sessionId);
  return process?.liveActivityId ?? liveActivities.getLiveActivities().find(isOfCook)?.id;
}
