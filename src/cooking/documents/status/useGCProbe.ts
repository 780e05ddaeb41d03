import { useCallback, useEffect, useRef, useState } from 'react';
import { readTargetTemps } from '@/cooking/documents/appliances/targets';
import { useProbeSearch } from '@/cooking/oven/start/useProbeSearch';
import { useUsableProbes } from '@/cooking/oven/start/useUsableProbes';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useToafProbes } from '@/state/device/probeHooks';
import type { ProbeRecord } from '@/state/device/types';
import { selectSelectedProbe, selectViewedStepProbeInstruction } from '@/state/guidedCookingV2/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Options {
  /** The recipe's oven. Undefined if none is linked. */
  deviceId: string | undefined;
  /** Whether the step on screen needs a probe in the food. */
  hasProbeInstruction: boolean;
  isDeviceConnected: boolean;
  isViewingPastStepOrCooking?: boolean;
}

/** Delay before the search for probes, in ms, so that the page can open first. */
const SCAN_DELAY_MS = 1000;
/** Time within which an oven reports the probes near it. */
const SCAN_WAIT_MS = 3000;

/**
 * Returns the probe for the oven's cook, and functions for choosing it. When a step needs a probe, the user is offered
 * the probes near the oven.
 */
export function useGCProbe({
  deviceId = '',
  hasProbeInstruction,
  isDeviceConnected,
  isViewingPastStepOrCooking = false,
}: Options) {
  const actions = useSliceActions('GuidedCookingV2');
  const closeDialogWithView = useCloseDialogWithView();
  const selectedProbe = useAppSelector(selectSelectedProbe);
  const isScanNeeded = isDeviceConnected && hasProbeInstruction && deviceId !== '';
  const { scannedProbes, isScanning } = useScan(deviceId, isScanNeeded);
  const validScannedProbes = useUsableProbes(scannedProbes);
  const [isWaitingForProbeScan, setWaiting] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another oven restarts the wait
  useEffect(() => {
    if (!isScanNeeded) return;
    setWaiting(true);
    const timer = setTimeout(setWaiting, SCAN_WAIT_MS, false);
    return () => {
      clearTimeout(timer);
      setWaiting(false);
    };
  }, [isScanNeeded, deviceId]);

  const [isProbeCardOpen, setCardOpen] = useState(false);
  const hasProbes = validScannedProbes.length > 0;
  const isOffered = isScanNeeded && hasProbes && !selectedProbe && !isViewingPastStepOrCooking;
  /** Whether probes were already offered for this step. If the user has closed the card, it stays closed. */
  const wasOffered = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for each new probe
  useEffect(() => {
    if (!isOffered || wasOffered.current) return;
    wasOffered.current = true;
    setCardOpen(true);
    setWaiting(false);
  }, [isOffered, validScannedProbes.length]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again for the next step that needs a probe
  useEffect(() => {
    wasOffered.current = false;
  }, [hasProbeInstruction]);
  const isCardObsolete = !hasProbes || isViewingPastStepOrCooking;
  if (isProbeCardOpen && isCardObsolete) setCardOpen(false);

  const closeProbeCard = useStableCallback(() => setCardOpen(false));
  const clearProbe = useStableCallback(() => {
    actions.clearProbe();
  });
  const selectProbe = useStableCallback(({ address = '', name = '' }: ProbeRecord) => {
    actions.setSelectedProbe({ address, name });
    const { parameters } = selectViewedStepProbeInstruction(getStore().getState()) ?? {};
    if (parameters)
      actions.setProbeSettings({ ...readTargetTemps(parameters), doneness: parameters.doneness });
    setCardOpen(false);
  });
  const openScanProbesDrawer = useStableCallback(() => {
    if (!deviceId) return;
    closeDialogWithView(
      modalPortal.show('ScanProbesDrawer', {
        deviceId,
        // Pass the chosen probe, so that the user can remove it in the drawer.
        initialSelectedProbe: selectedProbe && { ...selectedProbe },
        onProbeSelected: selectProbe,
        onProbeRemoved: clearProbe,
      }),
    );
  });
  return {
    isScanning,
    validScannedProbes,
    isWaitingForProbeScan,
    selectedProbe,
    selectProbe,
    clearProbe,
    isProbeCardOpen,
    closeProbeCard,
    openScanProbesDrawer,
  };
}

/** Makes the oven search for probes, from the first step that needs a probe until the user leaves the recipe. */
function useScan(deviceId: string, isScanNeeded: boolean) {
  const { scannedProbes, isScanning, startScanning, stopScanning } = useToafProbes({ deviceId });
  const { updateDevice } = useSliceActions('Device');
  /** Whether a search was started, even if the oven hasn't confirmed it yet. */
  const isOn = useRef(false);
  const begin = useCallback(() => {
    isOn.current = true;
    startScanning();
  }, [startScanning]);
  useProbeSearch({ deviceId, delay: SCAN_DELAY_MS, isEnabled: isScanNeeded && !isScanning, begin });
  useEffect(() => {
    isOn.current = isScanning;
    if (!isScanning) return;
    // Forget the probes that were found. They may no longer be near the oven at its next search.
    return () => void updateDevice({ deviceId, device: { scanned_probes: [] } });
  }, [isScanning, deviceId, updateDevice]);
  useEffect(
    () => () => {
      if (isOn.current) stopScanning();
    },
    [stopScanning],
  );
  return { scannedProbes, isScanning };
}
