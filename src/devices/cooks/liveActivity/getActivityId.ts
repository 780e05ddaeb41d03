import { liveActivities } from '@/platform/liveActivities';
import type { LiveActivity } from '@/platform/liveActivities/types';
import type { SessionId } from '@/state/device/cookReports';
import type { CookProcess } from '@/state/process/types';

/** Which activity shows a cook. The cloud may have started it while the app was closed, or nobody has. */
export function getActivityId(sessionId: SessionId, process: CookProcess | undefined): string | undefined {
  const isOfCook = (activity: LiveActivity) =>
    activity.state !== 'dismissed' && activity.sessionId === String(sessionId);
  return process?.liveActivityId ?? liveActivities.getLiveActivities().find(isOfCook)?.id;
}
