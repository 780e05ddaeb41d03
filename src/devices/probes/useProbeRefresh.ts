/*
 * Gives a view a `refresh` function and a flag for its progress. A refresh either sends a request,
 * whose response is followed by its ID, or only runs a short timer. The flag covers both paths, so
 * callers needn't know which one was taken.
 */
import { useEffect, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { isBtConnectedSelector } from '@/state/device/selectors';
import { hasProcessSelector } from '@/state/process/selectors';

const SHORT_WAIT_MS = 1000;

export function useProbeRefresh(deviceId: string) {
  const { getLatestProbeData } = useSliceActions('Device');
  const isOnBluetooth = useAppSelector((state) => !!isBtConnectedSelector(state, { deviceId }));
  const isCooking = useAppSelector((state) => hasProcessSelector(state, { deviceId }));
  const [requestId, setRequestId] = useState<number>();
  const { loading = false } = useCommandResponse({ requestId, deviceId });
  const [isWaiting, setWaiting] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    // Another refresh during the wait doesn't prolong it, because `isWaiting` is already true and
    // the effect doesn't run again. The cleanup stops the timer on unmount.
    const timer = setTimeout(() => setWaiting(false), SHORT_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting]);

  function refresh() {
    // Over Bluetooth, and during a cook, the hub sends its readings by itself. Don't request them, just wait for a
    // moment.
    if (isOnBluetooth || isCooking) return setWaiting(true);
    const next = getRequestId('v2');
    setRequestId(next);
    getLatestProbeData({ deviceId, requestId: next });
  }
  return { isRefreshing: loading || isWaiting, refresh };
}
