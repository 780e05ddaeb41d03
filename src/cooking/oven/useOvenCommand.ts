import { useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorToast } from '@/state/hooks/useErrorToast';

/** Gives each command to an oven its id, follows the latest one, and says when the oven didn't do it. */
export function useOvenCommand(deviceId: string) {
  const [requestId, setRequestId] = useState<string>();
  const { loading, data, error } = useCommandResponse({ requestId, deviceId });
  useErrorToast({ error, deviceId });
  return {
    isLoading: !!loading,
    /** The latest command has an answer, whichever. */
    isAnswered: !loading && !!(data || error),
    error,
    getId() {
      const next = getRequestId('v3');
      setRequestId(next);
      return next;
    },
  };
}
