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
import { getUpdateEnd, type UpdateAttempt } from './updateAttempt';

/** An update goes on while nobody looks: a person who comes back to the screen or the app sees how it stands. */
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

/** Begins firmware updates of an appliance, and follows the latest that began here. */
export function useFirmwareUpdate(deviceId: string) {
  const { getState } = useStore<RootState>();
  const { otaReset, ota } = useSliceActions('Device');
  const [attempt, setAttempt] = useState<UpdateAttempt>();
  const request = usePromise(useAppSelector((state) => deviceOtaStateSelector(state, { deviceId })));
  const session = useAppSelector((state) => deviceOtaSessionSelector(state, { deviceId }));
  const deviceState = useAppSelector((state) => deviceDeviceStateSelector(state, { deviceId }));
  const isRebooting = useAppSelector((state) => Boolean(isRebootingSelector(state, { deviceId })));

  /** Without a manifest the devices service is asked for the newest firmware. */
  function start(manifest?: FirmwareManifest) {
    const startedBefore = deviceOtaSessionSelector(getState(), { deviceId })?.started_at;
    setAttempt({ begunAt: Date.now(), startedBefore });
    // The progress of the last attempt isn't this one's.
    otaReset({ deviceId });
    ota({ deviceId, manifest });
  }

  return {
    start,
    end: getUpdateEnd({ request, session, attempt }),
    error: request.error,
    hasStarted: attempt !== undefined,
    /** The app asked for an update and waits for its end; whatever else updates the appliance doesn't count. */
    isRequested: request.loading,
    isUpdating:
      request.loading ||
      deviceState === DeviceState.OTA_IN_PROGRESS ||
      session?.ota_status === OtaStatus.LOADING,
    /** In percent, as the appliance tells it. */
    progress: session?.progress_percent,
    isRebooting,
  };
}
