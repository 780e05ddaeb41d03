import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { OtaStatus } from '@/base/catalogue/statusCodes';
import { ACTIVE_APP_STATE } from '@/platform/appState/changes';
import { useAppStateChanged } from '@/platform/appState/useAppStateChanged';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  deviceDeviceStateSelector,
  deviceOtaSessionSelector,
  deviceOtaStateSelector,
  isRebootingSelector,
} from '@/state/device/selectors';
import type { FirmwareManifest } from '@/state/device/types';
import { usePromise } from '@/state/hooks/usePromise';
import type { RootState } from '@/state/slices';
import { getUpdateOutcome, type UpdateAttempt } from './updateAttempt';

/**
 * Refreshes the status of an update when the user returns to the page or the app. The update continues in the meantime.
 */
export function useFirmwareUpdateStatus(deviceId: string): void {
  const { getOtaStatus } = useSliceActions('Device');
  const isFocused = useIsFocused();
  const wasFocused = useRef(false);
  const refresh = useEffectEvent(() => getOtaStatus(deviceId));
  useEffect(() => {
    if (isFocused && wasFocused.current) refresh();
    wasFocused.current ||= isFocused;
  }, [isFocused]);
  useAppStateChanged(
    (change) => {
      if (isFocused && ACTIVE_APP_STATE.includes(change)) getOtaStatus(deviceId);
    },
    [isFocused, getOtaStatus, deviceId],
  );
}

/**
 * Returns a function that starts a firmware update of an appliance, and the status of the latest update that this view
 * has started.
 */
export function useFirmwareUpdate(deviceId: string) {
  const { getState } = useStore<RootState>();
  const { otaReset, ota } = useSliceActions('Device');
  const [attempt, setAttempt] = useState<UpdateAttempt>();
  const request = usePromise(useAppSelector((state) => deviceOtaStateSelector(state, { deviceId })));
  const session = useAppSelector((state) => deviceOtaSessionSelector(state, { deviceId }));
  const deviceState = useAppSelector((state) => deviceDeviceStateSelector(state, { deviceId }));
  const isRebooting = useAppSelector((state) => Boolean(isRebootingSelector(state, { deviceId })));

  /** Without a manifest, installs the newest firmware that the devices service has. */
  function start(manifest?: FirmwareManifest) {
    const startedBefore = deviceOtaSessionSelector(getState(), { deviceId })?.started_at;
    setAttempt({ begunAt: Date.now(), startedBefore });
    otaReset({ deviceId });
    ota({ deviceId, manifest });
  }

  return {
    start,
    end: getUpdateOutcome({ request, session, attempt }),
    error: request.error,
    hasStarted: attempt !== undefined,
    /** Whether the app has requested an update and waits for its end. Updates from elsewhere don't count. */
    isRequested: request.loading,
    isUpdating:
      request.loading ||
      deviceState === DeviceState.OTA_IN_PROGRESS ||
      session?.ota_status === OtaStatus.LOADING,
    /** Progress of the update in percent, as reported by the appliance. */
    progress: session?.progress_percent,
    isRebooting,
  };
}
