import { useEffect, useEffectEvent, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorToast } from '@/state/hooks/useErrorToast';

/** Gives each command to a cooker its id, and says when the cooker didn't do the latest one. */
export function useCookCommand(deviceId: string, onFailed?: () => void) {
  const [requestId, setRequestId] = useState<number>();
  const { error } = useCommandResponse({ requestId, deviceId });
  useErrorToast({ error, deviceId });
  const fail = useEffectEvent(() => onFailed?.());
  useEffect(() => {
    if (error) fail();
  }, [error]);
  return () => {
    const next = getRequestId('v1');
    setRequestId(next);
    return next;
  };
}
