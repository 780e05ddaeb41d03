import { useState } from 'react';
import { type ApplianceRequestState, getApplianceRequestState } from '@/state/access/applianceRequestState';
import { usePromise } from './usePromise';

/**
 * Returns the state of an appliance's request since the screen opened. All appliances share `request`, but requests of
 * other appliances don't change the result.
 */
export function useApplianceRequestState<Data, Failure>(
  request: ApplianceRequestState<Data, Failure> | undefined,
  deviceId: string,
) {
  const own = getApplianceRequestState(request, deviceId);
  const [latest, setLatest] = useState(own);
  if (own && own !== latest) setLatest(own);
  return usePromise(own ?? latest);
}
