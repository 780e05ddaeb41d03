import { useEffect, useEffectEvent } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';

interface ErrorToastOptions {
  /** Of a command to the appliance; each new one is told once. */
  error: unknown;
  deviceId: string;
  /** What it tells, unless that is that the appliance didn't do what it was told. */
  show?: typeof showCommandFailure;
}

export function useErrorToast({ error, deviceId, show = showCommandFailure }: ErrorToastOptions): void {
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  const showToast = useEffectEvent(() => show(deviceName));
  useEffect(() => {
    if (error) showToast();
  }, [error]);
}
