import { useEffect, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isCloudReachable } from '@/state/device/reachability';
import { deviceSelector, dtIntervalSelector } from '@/state/device/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { useStable } from '@/ui/shared/useStable';
import { chooseInterval } from './reportInterval';

interface Screen {
  deviceId: string | undefined;
  /** The screen shows a cook. */
  hasSession: boolean;
}

/**
 * Lets a hub report quickly while somebody looks at a cook of it. The screen says when it is in view: in focus, and the
 * app in the foreground.
 */
export function useActiveCookDtInterval({ deviceId, hasSession }: Screen) {
  const { updateSystem } = useSliceActions('Device');
  const reported = useAppSelector((state) =>
    isCloudReachable(deviceSelector(state, { deviceId }) ?? {}, clientStatusSelector(state))
      ? dtIntervalSelector(state, { deviceId })
      : undefined,
  );
  const screen = useRef({ isInView: false });

  const settle = useStable((hub: string | undefined, isWanted: boolean) => {
    if (!hub) return;
    const interval = chooseInterval({ deviceId: hub, reader: screen, isWanted, reported });
    if (interval === undefined) return;
    updateSystem({ deviceId: hub, payload: { dt_update_interval: interval }, command: 'developer' });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a hub that has come back or changed is asked anew
  useEffect(() => settle(deviceId, screen.current.isInView && hasSession), [deviceId, hasSession, reported]);
  useEffect(() => () => settle(deviceId, false), [deviceId, settle]);

  const show = (isInView: boolean) => {
    screen.current.isInView = isInView;
    settle(deviceId, isInView && hasSession);
  };
  return {
    handleFocusDtInterval: useStable(() => show(true)),
    handleUnFocusDtInterval: useStable(() => show(false)),
  };
}
