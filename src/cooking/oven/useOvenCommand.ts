import { useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import type { ProtocolVersion, RequestId } from '@/devices/protocol/types';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorToast } from '@/state/hooks/useErrorToast';

/** Gives each command to an oven or a cooker its id, follows the latest one, and says when it wasn't done. */
export function useOvenCommand(deviceId: string) {
  const [requestId, setRequestId] = useState<RequestId>();
  const { loading, data, error } = useCommandResponse({ requestId, deviceId });
  useErrorToast({ error, deviceId });
  return {
    isLoading: !!loading,
    /** The latest command has an answer, whichever. */
    isAnswered: !loading && !!(data || error),
    error,
    getId(version: ProtocolVersion = 'v3') {
      const next = getRequestId(version);
      setRequestId(next);
      return next;
    },
  };
}
