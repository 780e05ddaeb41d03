import { useState } from 'react';
import { type ApplianceRequest, ofAppliance } from '@/state/access/applianceRequest';
import { usePromise } from './usePromise';

/**
 * What became of an appliance's request that ran since the screen opened. The record tells of all appliances: what
 * happens to another one changes nothing here.
 */
export function useApplianceRequest<Data, Failure>(
  request: ApplianceRequest<Data, Failure> | undefined,
  deviceId: string,
) {
  const own = ofAppliance(request, deviceId);
  const [latest, setLatest] = useState(own);
  if (own && own !== latest) setLatest(own);
  return usePromise(own ?? latest);
}
