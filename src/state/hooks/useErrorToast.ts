import { useEffect, useEffectEvent } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

interface ErrorToastOptions {
  /** Error of a command to the appliance. The toast appears once for each new error. */
  error: unknown;
  deviceId: string;
  /** Function that shows the toast. The default toast says that the command failed. */
  show?: typeof showCommandFailure;
}

export function useErrorToast({ error, deviceId, show = showCommandFailure }: ErrorToastOptions): void {
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const showToast = useEffectEvent(() => show(deviceName));
  useEffect(() => {
    if (error) showToast();
  }, [error]);
}
