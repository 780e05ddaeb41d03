import { systemLog } from '@/base/log';
import type { LiveActivities } from './types';

export function withoutLiveActivities(system: string): LiveActivities {
  const refuse = async () => {
    systemLog.error(`LiveActivity is not supported on ${system}`);
    return undefined;
  };
  return {
    isSupported: false,
    start: refuse,
    update: refuse,
    end: refuse,
    isLiveActivitiesEnabled: () => false,
    isFrequentUpdatesEnabled: () => false,
    getLiveActivities: () => [],
    getPushToStartToken: () => '',
    onPushToStartTokenUpdate: () => ({ remove() {} }),
  };
}
