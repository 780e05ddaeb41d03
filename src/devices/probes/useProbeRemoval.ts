import { useCallback } from 'react';
import type { RequestId } from '@/devices/protocol/types';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useDevice } from '@/state/device/useDevice';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';

/** Gives the function that takes a probe from its hub and the account. Its cook ends with it. */
export function useProbeRemoval(deviceId: string) {
  const { endCook } = useSliceActions('Process');
  const { deregisterProbe } = useDevice({ deviceId }).deviceFunctions;
  return useCallback(
    (address: string, requestId: RequestId) => {
      const cook = getProbeSession(uniqueProcessesSelector(getStore().getState()), address);
      // An oven can cook by a hub's probe.
      if (cook?.sessionId) endCook({ deviceId: cook.deviceId || deviceId, sessionId: cook.sessionId });
      deregisterProbe({ address, requestId });
    },
    [deviceId, endCook, deregisterProbe],
  );
}
