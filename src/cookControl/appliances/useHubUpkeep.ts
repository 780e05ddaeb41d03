import { useEffect, useRef, useState } from 'react';
import { useLiveReports } from '@/cooking/thermometer/page/useLiveReports';
import { createKeepAwake } from '@/platform/keepAwake';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasNewUpdateSelector } from '@/state/device/selectors';

interface Hub {
  deviceId: string;
  /** It has a cook of its own. */
  isCooking: boolean;
}

/** What a hub needs while its card is there: quick reports and a phone that stays awake during a cook, and updates. */
export function useHubUpkeep({ deviceId, isCooking }: Hub): void {
  useLiveReports({ deviceId, hasSession: isCooking });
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

/** Asks when the card comes, and again when the hub has had its update. "None" and "not known" are the same answer. */
function useUpdateCheck(deviceId: string): void {
  const { checkForUpdate } = useSliceActions('Device');
  const hasNewUpdate = useAppSelector((state) => !!hasNewUpdateSelector(state, { deviceId }));
  const asked = useRef<string>(undefined);
  useEffect(() => {
    if (hasNewUpdate && asked.current === deviceId) return;
    asked.current = deviceId;
    checkForUpdate({ deviceId });
  }, [checkForUpdate, deviceId, hasNewUpdate]);
}
