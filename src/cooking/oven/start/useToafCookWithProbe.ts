import { useEffect, useEffectEvent, useState } from 'react';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { APP_ERROR, isErrorWithCode, MQTTCommandResponseStatus } from '@/base/errors';
import type { OvenCookPayload } from '@/cooking/oven/settings/types';
import { getRequestId } from '@/devices/protocol/requestId';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { useToafProbes } from '@/state/device/probeHooks';
import {
  deviceDeviceStateSelector,
  deviceNameSelector,
  deviceScannedProbesSelector,
} from '@/state/device/selectors';
import type { ProbeRecord } from '@/state/device/types';
import { hasProcessSelector } from '@/state/process/selectors';
import { showCommandFailure, showOvenInUse } from '@/ui/design/toast/showCommandFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { useProbeSearch } from './useProbeSearch';
import { useUsableProbes } from './useUsableProbes';

const FAILURE_MS = 5000;
/** How long an oven may take to report a cook that it has accepted, in ms. */
const REPORT_MS = 5000;

interface Options {
  deviceId: string;
  /** Delay before the search for probes, in ms, so that the screen can open first. */
  scanDelay?: number;
  analyticsComponentContent?: string;
  onProbeSelected?: (probe: ProbeRecord | undefined) => void;
}

interface Start {
  payload: OvenCookPayload;
  historyData?: Record<string, unknown>;
}

/**
 * Phase of a start. The oven either accepts the cook (`taken`) and reports it soon, or must search for the probe again
 * (`searching`).
 */
type Phase = 'idle' | 'starting' | 'taken' | 'searching';

/**
 * Returns a function that starts an oven's cook with the chosen probe. While the set-up screen is open, the oven
 * searches for probes.
 */
export function useToafCookWithProbe({
  deviceId,
  scanDelay = 0,
  analyticsComponentContent,
  onProbeSelected,
}: Options) {
  const { startCook: sendStart, startScanProbes } = useSliceActions('Device');
  const { isScanning, validScannedProbes, startScanning } = useProbeScan(deviceId, scanDelay);
  // Closes the drawer with its screen. Otherwise it could start a cook that is no longer being set up.
  const closeDialogWithView = useCloseDialogWithView();
  const [selectedProbe, choose] = useState<ProbeRecord>();
  const setSelectedProbe = useStableCallback((probe: ProbeRecord | undefined) => {
    choose(probe);
    onProbeSelected?.(probe);
  });

  const [phase, setPhase] = useState<Phase>('idle');
  const [start, setStart] = useState<Start & { requestId: string }>();
  const [searchId, setSearchId] = useState<string>();
  const startCookResponse = useCommandResponse({ requestId: start?.requestId, deviceId });
  const searchResponse = useCommandResponse({ requestId: searchId, deviceId });

  // Stay busy until the cook is reported. Otherwise another press on Start would send a second one.
  const hasCook = useAppSelector((state) => hasProcessSelector(state, { deviceId }));
  if (phase === 'taken' && hasCook) setPhase('idle');
  useEffect(() => {
    if (phase !== 'taken') return;
    const timer = setTimeout(setPhase, REPORT_MS, 'idle');
    return () => clearTimeout(timer);
  }, [phase]);

  const startCook = useStableCallback((payload: OvenCookPayload, historyData?: Record<string, unknown>) => {
    const requestId = getRequestId('v3');
    setStart({ payload, historyData, requestId });
    setPhase('starting');
    sendStart({ deviceId, requestId, data: { ...payload }, historyData });
  });

  const openScanProbesDrawer = useStableCallback(
    ({ hasInitialProbe = true, estimatedCookingTime }: ScanProbesOptions = {}) => {
      closeDialogWithView(
        modalPortal.show('ScanProbesDrawer', {
          deviceId,
          initialSelectedProbe: hasInitialProbe ? selectedProbe : undefined,
          estimatedCookingTime,
          analyticsComponentContent,
          onProbeSelected: setSelectedProbe,
          onProbeRemoved: () => setSelectedProbe(undefined),
        }),
      );
    },
  );

  const showFailure = (show: typeof showCommandFailure) =>
    show(deviceNameSelector(getStore().getState(), { deviceId }), FAILURE_MS);

  function handleStartResponse() {
    const { error } = startCookResponse;
    const isRefused = isErrorWithCode(error) && error.code === MQTTCommandResponseStatus.ERR_FAILED_EXECUTION;
    const ovenState = deviceDeviceStateSelector(getStore().getState(), { deviceId });
    if (isRefused && ovenState === DeviceState.COOKING_SESSION_RUNNING) {
      // Another phone has started a cook first, which may still wait for Start on the oven. Tell the user that the oven
      // is in use.
      setPhase('idle');
      return showFailure(showOvenInUse);
    }
    if (isRefused && start?.payload.probe?.probe_address) {
      const requestId = getRequestId('v3');
      setSearchId(requestId);
      setPhase('searching');
      startScanProbes({ deviceId, requestId, duration: 0 });
      return;
    }
    setPhase(error ? 'idle' : 'taken');
    // Show no error for a cancelled request: the user has already been told why.
    if (error && error.code !== APP_ERROR.REQUEST_CANCELED) showFailure(showCommandFailure);
  }

  function handleSearchResponse() {
    setPhase('idle');
    const address = start?.payload.probe?.probe_address;
    // Prefer the probes in the search's answer: the stored list may be older.
    const answer = searchResponse.data as { probes?: ProbeRecord[] } | undefined;
    const foundAddresses =
      answer?.probes?.map((probe) => probe.address) ??
      deviceScannedProbesSelector(getStore().getState(), { deviceId });
    if (!selectedProbe || selectedProbe.address !== address || foundAddresses?.includes(address)) {
      // The last search ended at once, so search again to find new probes.
      startScanning();
      return showFailure(showCommandFailure);
    }
    closeDialogWithView(
      modalPortal.show('LostProbeConnectionDrawer', {
        deviceId,
        probe: selectedProbe,
        onContinueWithProbe: () => start && startCook(start.payload, start.historyData),
        onSelectDifferentProbe() {
          setSelectedProbe(undefined);
          openScanProbesDrawer({ hasInitialProbe: false });
        },
        onContinueWithoutProbe: () => setSelectedProbe(undefined),
      }),
    );
  }

  const awaited = {
    idle: undefined,
    starting: startCookResponse,
    taken: undefined,
    searching: searchResponse,
  };
  // The phase whose command was answered. A boolean could stay true from one phase to the next, and the effect wouldn't
  // run.
  const answeredPhase = awaited[phase]?.loading === false ? phase : undefined;
  const handleResponse = useEffectEvent(() =>
    phase === 'starting' ? handleStartResponse() : handleSearchResponse(),
  );
  useEffect(() => {
    if (answeredPhase) handleResponse();
  }, [answeredPhase]);

  return {
    startCookLoading: phase !== 'idle',
    selectedProbe,
    validScannedProbes,
    isScanning,
    startCookResponse,
    setSelectedProbe,
    startCook,
    openScanProbesDrawer,
  };
}

interface ScanProbesOptions {
  hasInitialProbe?: boolean;
  /** Seconds. */
  estimatedCookingTime?: number;
}

/** Lets the oven search for probes while the screen is open. Returns the probes that a cook can use. */
function useProbeScan(deviceId: string, scanDelay: number) {
  const { scannedProbes, isScanning, startScanning, stopScanning } = useToafProbes({ deviceId });
  const { updateDevice } = useSliceActions('Device');
  useProbeSearch({ deviceId, delay: scanDelay, begin: startScanning });
  useEffect(
    () => () => {
      stopScanning();
      updateDevice({ deviceId, device: { scanned_probes: [] } });
    },
    [deviceId, stopScanning, updateDevice],
  );

  const validScannedProbes = useUsableProbes(scannedProbes);
  return { isScanning, validScannedProbes, startScanning };
}
