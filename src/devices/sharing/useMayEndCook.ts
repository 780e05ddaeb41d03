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
 * Whether the user may end a cook, and answer what its appliance asks. Alerts come to everybody who sees the appliance; a
 * viewer puts them away on this phone, and changes nothing of somebody's dinner.
 */
export function useMayEndCook({ deviceId, sessionId }: Cook): boolean {
  const role = useAppSelector((state) => deviceRoleSelector(state, { deviceId }));
  const { isJoinedCook } = useDeviceSharing({ deviceId, sessionId });
  return canWrite(CookControlEnum.EndCook, role) || isJoinedCook({ sessionId });
}
