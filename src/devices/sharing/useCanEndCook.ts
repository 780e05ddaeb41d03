import { useAppSelector } from '@/state/access/hooks';
import type { SessionId } from '@/state/device/cookReports';
import { deviceRoleSelector } from '@/state/device/selectors';
import { CookControlEnum, canWrite } from './permissions';
import { useDeviceSharing } from './useDeviceSharing';

interface Cook {
  deviceId?: string;
  sessionId: SessionId | undefined;
}

/**
 * Returns whether the user may end a cook and confirm the alerts of its appliance. All users of the appliance see these
 * alerts. Those who may only view the appliance can close an alert on their phone, but this doesn't change the cook.
 */
export function useCanEndCook({ deviceId, sessionId }: Cook): boolean {
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const { isJoinedCook } = useDeviceSharing({ deviceId, sessionId });
  return canWrite(CookControlEnum.EndCook, role) || isJoinedCook({ sessionId });
}
