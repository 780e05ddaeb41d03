import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  checkForUpdateSelector,
  deviceManifestVersionSelector,
  deviceSelector,
  hasNewUpdateSelector,
} from '@/state/device/selectors';
import { useApplianceRequest } from '@/state/hooks/useApplianceRequest';
import { useFailure } from '@/ui/shared/fetch/useFailure';

/** People see what is being done, also when the answer comes at once. */
const LEAST_MS = 2000;

interface Situation {
  /** The appliance gets a new firmware, be it from this phone or another. */
  isInstalling: boolean;
  /** The app itself updates the appliance, and looks for the next firmware when it is done. */
  isRequested: boolean;
  /** What the appliance does now is known from itself, so that nothing must be asked or reset. */
  isLeftAlone: boolean;
}

/**
 * Asks how the last update stands and whether there is a newer firmware: when the screen opens, when an update ends
 * that somebody else began, and when the appliance turns out to have another version.
 */
export function useVersionCheck(deviceId: string, { isInstalling, isRequested, isLeftAlone }: Situation) {
  const { otaReset, getOtaStatus, checkForUpdate } = useSliceActions('Device');
  const version = useAppSelector((state) => deviceManifestVersionSelector(state, { deviceId }));
  const hasFailed = useAppSelector((state) => Boolean(deviceSelector(state, { deviceId })?.ota_status));
  const { loading, data, error } = useApplianceRequest(useAppSelector(checkForUpdateSelector), deviceId);
  const [checks, setChecks] = useState(0);
  const [seen, setSeen] = useState(-1);
  const isOpen = useRef(false);

  const check = () => {
    getOtaStatus(deviceId);
    checkForUpdate({ deviceId });
    setChecks((count) => count + 1);
  };
  const checkAgain = useEffectEvent(() => {
    if (isOpen.current && !isRequested && !isLeftAlone) check();
  });
  useEffect(() => {
    if (!isInstalling) checkAgain();
  }, [isInstalling]);
  useEffect(() => {
    if (hasFailed) checkAgain();
  }, [hasFailed]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: after its success an appliance restarts, and tells it then
  useEffect(() => checkAgain(), [version]);

  const open = useEffectEvent(() => {
    isOpen.current = true;
    if (isLeftAlone) return;
    // The reset says that an update is about to begin; the answer that follows says what is true.
    otaReset({ deviceId });
    check();
  });
  useEffect(() => open(), []);

  useEffect(() => {
    const timer = setTimeout(() => setSeen(checks), LEAST_MS);
    return () => clearTimeout(timer);
  }, [checks]);

  const isMeant = !isRequested && !isLeftAlone;
  // An offer that is known still holds, and its button stays.
  const isOffered = useAppSelector((state) => Boolean(hasNewUpdateSelector(state, { deviceId })));
  const failure = useFailure({
    isLoading: loading,
    hasFailed: !!error && isMeant && !isOffered,
    load: check,
  });
  // One that ran when the screen opened isn't told as loading, and nothing is known before it has ended.
  const isUnknown = !data && !error;
  return {
    isChecking: (loading || isUnknown || seen !== checks) && isMeant,
    error,
    /** Checks again after a failure, which is also done without it. */
    onRetry: failure?.onRetry,
  };
}
