import { useState } from 'react';
import { type ApplianceRequestState, getApplianceRequestState } from '@/state/access/applianceRequestState';

/**
 * Returns the request to remove or reset this appliance, if it is running or has ended since the screen opened. The
 * state only contains the latest request, which may be about another appliance. The request for this one is therefore
 * remembered here.
 */
export function useRemovalRequest(
  request: ApplianceRequestState | undefined,
  deviceId: string,
): ApplianceRequestState | undefined {
  const [earlier] = useState(request);
  const [own, setOwn] = useState(earlier?.loading ? getApplianceRequestState(earlier, deviceId) : undefined);
  const next = request === earlier ? undefined : getApplianceRequestState(request, deviceId);
  if (next && next !== own) setOwn(next);
  return next ?? own;
}
