import { useEffect, useState } from 'react';
import { PATIENCE_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { useSliceActions } from '@/state/access/hooks';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';

/** Ends an oven's cook. One that is out of reach stays in sight, and says that it is being ended, until that has failed. */
export function useEndOvenCook(cook: { deviceId: string; sessionId: string }) {
  const { endCook } = useSliceActions('Process');
  const [requestId, setRequestId] = useState<RequestId>();
  const { loading } = useCommandResponse({ requestId, deviceId: cook.deviceId });
  useEffect(() => {
    if (!loading) return;
    // The order may still be answered, and people have to be able to do something about the heat.
    const timer = setTimeout(setRequestId, PATIENCE_MS.v3, undefined);
    return () => clearTimeout(timer);
  }, [loading]);
  return {
    isEnding: !!loading,
    endCook() {
      const next = getRequestId('v3');
      setRequestId(next);
      endCook({ ...cook, requestId: next });
    },
  };
}
