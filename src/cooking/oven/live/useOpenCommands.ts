import { useEffect, useEffectEvent, useState } from 'react';
import { getRequestId } from '@/devices/protocol/requestId';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useErrorToast } from '@/state/hooks/useErrorToast';
import type { RootState } from '@/state/slices';

/**
 * Follows several commands to an oven that are under way at once. `getId` makes the id of the next one. Each that the oven doesn't do is told to the person and to the owner.
 */
export function useOpenCommands(deviceId: string, onRefused: () => void) {
  const [open, setOpen] = useState<readonly string[]>([]);
  const getAnswer = (state: RootState, requestId: string) =>
    deviceCommandResponseSelector(state, { requestId, deviceId });
  const refused = useAppSelector((state) => open.find((id) => getAnswer(state, id)?.error));
  const { error } = useCommandResponse({ requestId: refused, deviceId });
  useErrorToast({ error, deviceId });
  const hearRefusal = useEffectEvent((requestId: string) => {
    onRefused();
    setOpen((ids) => ids.filter((id) => id !== requestId));
  });
  useEffect(() => {
    if (refused) hearRefusal(refused);
  }, [refused]);

  return {
    getId(): string {
      const next = getRequestId('v3');
      const state = getStore().getState();
      setOpen((ids) => [...ids.filter((id) => !getAnswer(state, id)?.data), next]);
      return next;
    },
  };
}
