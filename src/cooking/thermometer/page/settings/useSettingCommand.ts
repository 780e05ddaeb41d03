import { useEffect, useEffectEvent, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorToast } from '@/state/hooks/useErrorToast';

interface Options<Value> {
  deviceId: string;
  /** What the hub has, as far as it has said. */
  recordedValue: Value;
  onFailed?: () => void;
}

/**
 * One setting of a running cook: what the user has made of it until the hub has it too, and the command that tells the
 * hub. When that fails the user is told, and the hub's value is back.
 */
export function useSettingCommand<Value>({ deviceId, recordedValue, onFailed }: Options<Value>) {
  const [change, setChange] = useState<{ value: Value }>();
  const [requestId, setRequestId] = useState<number>();
  const { data, error, loading } = useCommandResponse({ requestId, deviceId });

  // From here on the hub's reports are followed again, and with them what is changed on other phones. The first of them
  // may have that already.
  const isSettled = requestId === undefined || !!data || !!error;
  const [lastRecorded, setLastRecorded] = useState(recordedValue);
  const isReported = !Object.is(lastRecorded, recordedValue);
  if (isReported) setLastRecorded(recordedValue);
  if (change && isSettled && (isReported || Object.is(change.value, recordedValue))) setChange(undefined);

  useErrorToast({ error, deviceId });
  const goBack = useEffectEvent(() => {
    setChange(undefined);
    onFailed?.();
  });
  useEffect(() => {
    if (error) goBack();
  }, [error]);

  return {
    localValue: change ? change.value : recordedValue,
    setLocalValue: (value: Value) => setChange({ value }),
    /** Follows the recorded value again. */
    reset: () => setChange(undefined),
    /** Only the latest request counts. */
    generateRequestId() {
      const next = getRequestId('v2');
      setRequestId(next);
      return next;
    },
    requestId,
    data,
    error,
    loading,
  };
}
