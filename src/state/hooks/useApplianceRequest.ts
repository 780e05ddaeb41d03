import { useState } from 'react';
import { type ApplianceRequest, getApplianceRequest } from '@/state/access/applianceRequest';
import { usePromise } from './usePromise';

/**
 * Returns the state of an appliance's request since the screen opened. All appliances share `request`, but requests of
 * other appliances don't change the result.
 */
export function useApplianceRequest<Data, Failure>(
  request: ApplianceRequest<Data, Failure> | undefined,
  deviceId: string,
) {
  const own = getApplianceRequest(request, deviceId);
  const [latest, setLatest] = useState(own);
  if (own && own !== latest) setLatest(own);
  return usePromise(own ?? latest);
}
