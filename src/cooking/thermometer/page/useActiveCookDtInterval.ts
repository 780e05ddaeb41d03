import { useEffect, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isCloudReachable } from '@/state/device/reachability';
import { deviceSelector, dtIntervalSelector } from '@/state/device/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { chooseReportInterval } from './reportInterval';

interface Screen {
  deviceId: string | undefined;
  hasSession: boolean;
}

/**
 * Returns two functions that make a hub report often while the user looks at one of its cooks, and rarely after that.
 * The screen must call the first when it comes into view, and the second when it leaves. A screen is in view if it has
 * the focus and the app is in the foreground.
 */
export function useActiveCookDtInterval({ deviceId, hasSession }: Screen) {
  const { updateSystem } = useSliceActions('Device');
  const reported = useAppSelector((state) =>
    isCloudReachable(deviceSelector(state, { deviceId }) ?? {}, clientStatusSelector(state))
      ? dtIntervalSelector(state, { deviceId })
      : undefined,
  );
  const screen = useRef({ isInView: false });

  const updateInterval = useStableCallback((hub: string | undefined, needsFastReports: boolean) => {
    if (!hub) return;
    const interval = chooseReportInterval({ deviceId: hub, reader: screen, needsFastReports, reported });
    if (interval === undefined) return;
    updateSystem({ deviceId: hub, payload: { dt_update_interval: interval }, command: 'developer' });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: queries the hub again after it has reconnected or changed
  useEffect(
    () => updateInterval(deviceId, screen.current.isInView && hasSession),
    [deviceId, hasSession, reported],
  );
  useEffect(() => () => updateInterval(deviceId, false), [deviceId, updateInterval]);

  const handleViewChange = (isInView: boolean) => {
    screen.current.isInView = isInView;
    updateInterval(deviceId, isInView && hasSession);
  };
  return {
    handleFocusDtInterval: useStableCallback(() => handleViewChange(true)),
    handleUnFocusDtInterval: useStableCallback(() => handleViewChange(false)),
  };
}
