import { systemLog } from '@/base/log';
import type { LiveActivities } from './types';

export function createLiveActivitiesStub(system: string): LiveActivities {
  const reportUnsupported = async () => {
    systemLog.error(`LiveActivity is not supported on ${system}`);
    return undefined;
  };
  return {
    isSupported: false,
    start: reportUnsupported,
    update: reportUnsupported,
    end: reportUnsupported,
    isLiveActivitiesEnabled: () => false,
    isFrequentUpdatesEnabled: () => false,
    getLiveActivities: () => [],
    getPushToStartToken: () => '',
    onPushToStartTokenUpdate: () => ({ remove() {} }),
  };
}
