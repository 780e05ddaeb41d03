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
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { useStable } from '@/ui/shared/useStable';
import { useProbeSearch } from './useProbeSearch';
import { useUsableProbes } from './useUsableProbes';

const FAILURE_MS = 5000;
/** The oven tells a moment later than it agrees that it has a cook. */
const REPORT_MS = 5000;

interface Options {
  deviceId: string;
  /** In ms; a screen that slides in first has the oven look for probes a little later. */
  scanDelay?: number;
  analyticsComponentContent?: string;
  onProbeSelected?: (probe: ProbeRecord | undefined) => void;
}

interface Start {
  payload: OvenCookPayload;
  historyData?: Record<string, unknown>;
}

/** After a start the oven either takes the cook and reports it, or is asked once more which probes it hears. */
type Phase = 'idle' | 'starting' | 'taken' | 'searching';

/** Starts an oven's cook for a set-up screen, by the probe that is chosen there. The oven looks for probes meanwhile. */
export function useToafCookWithProbe({
  deviceId,
  scanDelay = 0,
  analyticsComponentContent,
  onProbeSelected,
}: Options) {
  const { startCook: sendStart, startScanProbes } = useSliceActions('Device');
  const { isScanning, validScannedProbes, startScanning } = useProbeScan(deviceId, scanDelay);
  // A drawer that outlives its screen would start a cook that nobody sets up any more.
  const own = useOwnDialog();
  const [selectedProbe, choose] = useState<ProbeRecord>();
  const setSelectedProbe = useStable((probe: ProbeRecord | undefined) => {
    choose(probe);
    onProbeSelected?.(probe);
  });

  const [phase, setPhase] = useState<Phase>('idle');
  const [start, setStart] = useState<Start & { requestId: string }>();
  const [searchId, setSearchId] = useState<string>();
  const startCookResponse = useCommandResponse({ requestId: start?.requestId, deviceId });
  const searchResponse = useCommandResponse({ requestId: searchId, deviceId });

  // Until the cook is seen, another press on Start would send a second one.
  const hasCook = useAppSelector((state) => hasProcessSelector(state, { deviceId }));
  if (phase === 'taken' && hasCook) setPhase('idle');
  useEffect(() => {
    if (phase !== 'taken') return;
    const timer = setTimeout(setPhase, REPORT_MS, 'idle');
    return () => clearTimeout(timer);
  }, [phase]);

  const startCook = useStable((payload: OvenCookPayload, historyData?: Record<string, unknown>) => {
    const requestId = getRequestId('v3');
    setStart({ payload, historyData, requestId });
    setPhase('starting');
    sendStart({ deviceId, requestId, data: { ...payload }, historyData });
  });

  const openScanProbesDrawer = useStable(
    ({ hasInitialProbe = true, estimatedCookingTime }: ScanProbesOptions = {}) => {
      own(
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

  const tell = (show: typeof showCommandFailure) =>
    show(deviceNameSelector(getStore().getState(), { deviceId }), FAILURE_MS);

  function settleStart() {
    const { error } = startCookResponse;
    const isRefused = isErrorWithCode(error) && error.code === MQTTCommandResponseStatus.ERR_FAILED_EXECUTION;
    const ovenState = deviceDeviceStateSelector(getStore().getState(), { deviceId });
    if (isRefused && ovenState === DeviceState.COOKING_SESSION_RUNNING) {
      // Another phone was quicker, and its cook may still wait for somebody to press Start on the oven.
      setPhase('idle');
      return tell(showOvenInUse);
    }
    if (isRefused && start?.payload.probe?.probe_address) {
      const requestId = getRequestId('v3');
      setSearchId(requestId);
      setPhase('searching');
      startScanProbes({ deviceId, requestId, duration: 0 });
      return;
    }
    setPhase(error ? 'idle' : 'taken');
    // Else the person has been told why.
    if (error && error.code !== APP_ERROR.REQUEST_CANCELED) tell(showCommandFailure);
  }

  function settleSearch() {
    setPhase('idle');
    const address = start?.payload.probe?.probe_address;
    // The stored list may still be the one from before.
    const answer = searchResponse.data as { probes?: ProbeRecord[] } | undefined;
    const heard =
      answer?.probes?.map((probe) => probe.address) ??
      deviceScannedProbesSelector(getStore().getState(), { deviceId });
    if (!selectedProbe || selectedProbe.address !== address || heard?.includes(address)) {
      // That search was over at once, and new probes would go unnoticed.
      startScanning();
      return tell(showCommandFailure);
    }
    own(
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
  // An answer that comes before the search is drawn would look like the one to the start.
  const answered = awaited[phase]?.loading === false ? phase : undefined;
  const settle = useEffectEvent(() => (phase === 'starting' ? settleStart() : settleSearch()));
  useEffect(() => {
    if (answered) settle();
  }, [answered]);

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

/** The probes near the oven that a cook can have. */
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
