import { useEffect, useState } from 'react';
import { QUERY_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { useSliceActions } from '@/state/access/hooks';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';

/**
 * Returns a function that ends an oven's cook, and whether the cook is ending. If the oven is offline, the cook counts
 * as ending until the command has failed.
 */
export function useEndOvenCook(cook: { deviceId: string; sessionId: string }) {
  const { endCook } = useSliceActions('Process');
  const [requestId, setRequestId] = useState<RequestId>();
  const { loading } = useCommandResponse({ requestId, deviceId: cook.deviceId });
  useEffect(() => {
    if (!loading) return;
    // Stop waiting after a while. The command may still succeed, but the user must be able to control a hot oven.
    const timer = setTimeout(setRequestId, QUERY_LIMIT_MS.v3, undefined);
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
