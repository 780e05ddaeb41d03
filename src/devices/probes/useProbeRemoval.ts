import { useCallback } from 'react';
import type { RequestId } from '@/devices/protocol/types';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useDevice } from '@/state/device/useDevice';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** Returns a function that removes a probe from its hub and the account, and ends its cook. */
export function useProbeRemoval(deviceId: string) {
  const { endCook } = useSliceActions('Process');
  const { deregisterProbe } = useDevice({ deviceId }).deviceFunctions;
  return useCallback(
    (address: string, requestId: RequestId) => {
      const cook = getProbeSession(uniqueProcessesSelector(getStore().getState()), address);
      // Send the command to the cook's own appliance: an oven may be cooking with the hub's probe.
      if (cook?.sessionId) endCook({ deviceId: cook.deviceId || deviceId, sessionId: cook.sessionId });
      deregisterProbe({ address, requestId });
    },
    [deviceId, endCook, deregisterProbe],
  );
}
