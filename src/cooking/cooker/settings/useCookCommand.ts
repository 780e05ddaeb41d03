import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { getStore } from '@/state/access/store';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceNameSelector } from '@/state/device/selectors';
import type { CookState } from '@/state/device/types';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

interface Command {
  requestId?: number;
  /** Whether a cooker that does this has carried the command out. */
  isDone?(cook: CookState): boolean;
}

/** Gives each command to a cooker its id, and says when the cooker didn't do the latest one. */
export function useCookCommand(deviceId: string, onFailed?: () => void) {
  const [{ requestId, isDone }, setCommand] = useState<Command>({});
  const { error } = useCommandResponse({ requestId, deviceId });
  const latest = useRef<number>(undefined);

  const judge = useEffectEvent(async () => {
    // Only its word for it may have got lost, or another phone was faster.
    const cook = await getStore().dispatch(deviceActionCreators.readCookerPromise({ deviceId }));
    if (cook && isDone?.(cook)) return;
    // What was changed since is its own command's affair.
    if (latest.current === requestId) onFailed?.();
    showCommandFailure(deviceNameSelector(getStore().getState(), { deviceId }));
  });
  useEffect(() => {
    if (error) judge();
  }, [error]);

  return (hasWorked: Command['isDone']) => {
    const next = getRequestId('v1');
    latest.current = next;
    setCommand({ requestId: next, isDone: hasWorked });
    return next;
  };
}
