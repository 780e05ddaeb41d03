import { useEffect, useRef, useState } from 'react';
import { useFastReports } from '@/cooking/thermometer/page/useFastReports';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasNewUpdateSelector } from '@/state/device/selectors';

interface Hub {
  deviceId: string;
  /** Whether the hub itself runs a cook. Cooks that belong to a recipe don't count. */
  isCooking: boolean;
}

/**
 * Runs while a hub's card is shown: requests frequent reports, checks for updates, and keeps the phone awake during a
 * cook.
 */
export function useHubCardEffects({ deviceId, isCooking }: Hub): void {
  useFastReports({ deviceId, hasSession: isCooking });
  useAwake(deviceId, isCooking);
  useUpdateCheck(deviceId);
}

function useAwake(deviceId: string, isAwake: boolean): void {
  const [keepAwake] = useState(() => createKeepAwake(`hub ${deviceId}`));
  useEffect(() => {
    if (!isAwake) return;
    keepAwake(true);
    return () => keepAwake(false);
  }, [keepAwake, isAwake]);
}

/**
 * Checks for a firmware update when the card appears, and again when an available update has disappeared, for example
 * because it was installed.
 */
function useUpdateCheck(deviceId: string): void {
  const { checkForUpdate } = useSliceActions('Device');
  const hasNewUpdate = useAppSelector((state) => !!hasNewUpdateSelector(state, { deviceId }));
  const checkedDeviceId = useRef<string>(undefined);
  useEffect(() => {
    if (hasNewUpdate && checkedDeviceId.current === deviceId) return;
    checkedDeviceId.current = deviceId;
    checkForUpdate({ deviceId });
  }, [checkForUpdate, deviceId, hasNewUpdate]);
}
