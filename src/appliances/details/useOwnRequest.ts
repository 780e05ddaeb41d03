import { useState } from 'react';
import { type ApplianceRequest, ofAppliance } from '@/state/access/applianceRequest';

/**
 * A request of this appliance that runs, or has ended since the screen opened. The record it comes from also tells of
 * other appliances, and may do so while this one still waits.
 */
export function useOwnRequest(
  request: ApplianceRequest | undefined,
  deviceId: string,
): ApplianceRequest | undefined {
  const [earlier] = useState(request);
  const [own, setOwn] = useState(earlier?.loading ? ofAppliance(earlier, deviceId) : undefined);
  const next = request === earlier ? undefined : ofAppliance(request, deviceId);
  if (next && next !== own) setOwn(next);
  return next ?? own;
}
