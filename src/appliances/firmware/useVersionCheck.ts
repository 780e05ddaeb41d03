import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  checkForUpdateSelector,
  deviceManifestVersionSelector,
  deviceSelector,
  hasNewUpdateSelector,
} from '@/state/device/selectors';
import { useApplianceRequestState } from '@/state/hooks/useApplianceRequestState';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';

/** Minimum time that a check is shown, so that the user notices it. */
const LEAST_MS = 2000;

interface UpdateStatus {
  /** Whether the appliance is installing firmware, started by this phone or another one. */
  isInstalling: boolean;
  /** Whether this phone is updating the appliance. The app checks for further updates afterwards. */
  isRequested: boolean;
  /** Whether the appliance reports its update itself. Its state must not be requested or reset then. */
  reportsOwnUpdate: boolean;
}

/**
 * Requests the state of the last update and checks for new firmware. This happens in three cases:
 * - The screen opens.
 * - An update ends that another phone started.
 * - The appliance reports a different version.
 */
export function useVersionCheck(
  deviceId: string,
  { isInstalling, isRequested, reportsOwnUpdate }: UpdateStatus,
) {
  const { otaReset, getOtaStatus, checkForUpdate } = useSliceActions('Device');
  const version = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const hasFailed = useAppSelector((state) => Boolean(deviceSelector(state, { deviceId })?.ota_status));
  const { loading, data, error } = useApplianceRequestState(useAppSelector(checkForUpdateSelector), deviceId);
  const [checks, setChecks] = useState(0);
  const [seen, setSeen] = useState(-1);
  const isOpen = useRef(false);

  const check = () => {
    getOtaStatus(deviceId);
    checkForUpdate({ deviceId });
    setChecks((count) => count + 1);
  };
  const checkAgain = useEffectEvent(() => {
    if (isOpen.current && !isRequested && !reportsOwnUpdate) check();
  });
  useEffect(() => {
    if (!isInstalling) checkAgain();
  }, [isInstalling]);
  useEffect(() => {
    if (hasFailed) checkAgain();
  }, [hasFailed]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: an appliance reports its new version after the restart that follows an update
  useEffect(() => checkAgain(), [version]);

  const open = useEffectEvent(() => {
    isOpen.current = true;
    if (reportsOwnUpdate) return;
    // The reset marks an update as running. Check the firmware right afterwards, because the response to the check
    // clears this mark.
    otaReset({ deviceId });
    check();
  });
  useEffect(() => open(), []);

  useEffect(() => {
    const timer = setTimeout(() => setSeen(checks), LEAST_MS);
    return () => clearTimeout(timer);
  }, [checks]);

  const isCheckShown = !isRequested && !reportsOwnUpdate;
  // If a new version is already known, keep its button instead of reporting the failed check.
  const isOffered = useAppSelector((state) => Boolean(hasNewUpdateSelector(state, { deviceId })));
  const failure = useRetryOnFailure({
    isLoading: loading,
    hasFailed: !!error && isCheckShown && !isOffered,
    load: check,
  });
  // Whether no check has ended since the screen opened. `loading` isn't sufficient: it leaves out a check that was
  // already running then.
  const isUnknown = !data && !error;
  return {
    isChecking: (loading || isUnknown || seen !== checks) && isCheckShown,
    error,
    /** Checks again after a failure, without waiting for the automatic retry. */
    onRetry: failure?.onRetry,
  };
}
