import { useCallback, useEffect, useRef, useState } from 'react';
import { readTargets } from '@/cooking/documents/appliances/targets';
import { useProbeSearch } from '@/cooking/oven/start/useProbeSearch';
import { useUsableProbes } from '@/cooking/oven/start/useUsableProbes';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useToafProbes } from '@/state/device/probeHooks';
import type { ProbeRecord } from '@/state/device/types';
import { selectSelectedProbe, selectViewedStepProbeInstruction } from '@/state/guidedCookingV2/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import { useStable } from '@/ui/shared/useStable';

interface Options {
  /** The recipe's oven, once there is one. */
  deviceId: string | undefined;
  /** The step on screen wants a probe in the food. */
  hasProbeInstruction: boolean;
  isDeviceConnected: boolean;
  isViewingPastStepOrCooking?: boolean;
}

/** The page slides in first. */
const SCAN_DELAY_MS = 1000;
/** By then an oven has told of the probes that lie beside it. */
const SCAN_WAIT_MS = 3000;

/** The probe by which the recipe's oven cooks. One that lies near the oven is offered when a step wants it. */
export function useGCProbe({
  deviceId = '',
  hasProbeInstruction,
  isDeviceConnected,
  isViewingPastStepOrCooking = false,
}: Options) {
  const actions = useSliceActions('GuidedCookingV2');
  const own = useOwnDialog();
  const selectedProbe = useAppSelector(selectSelectedProbe);
  const isWanted = isDeviceConnected && hasProbeInstruction && deviceId !== '';
  const { scannedProbes, isScanning } = useScan(deviceId, isWanted);
  const validScannedProbes = useUsableProbes(scannedProbes);
  const [isWaitingForProbeScan, setWaiting] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another oven has to be waited for anew
  useEffect(() => {
    if (!isWanted) return;
    setWaiting(true);
    const timer = setTimeout(setWaiting, SCAN_WAIT_MS, false);
    return () => {
      clearTimeout(timer);
      setWaiting(false);
    };
  }, [isWanted, deviceId]);

  const [isProbeCardOpen, setCardOpen] = useState(false);
  const hasProbes = validScannedProbes.length > 0;
  const isOffered = isWanted && hasProbes && !selectedProbe && !isViewingPastStepOrCooking;
  /** A person who has closed the card isn't asked again for the same step. */
  const wasOffered = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: one more probe may be the right one
  useEffect(() => {
    if (!isOffered || wasOffered.current) return;
    wasOffered.current = true;
    setCardOpen(true);
    setWaiting(false);
  }, [isOffered, validScannedProbes.length]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next step that wants a probe asks anew
  useEffect(() => {
    wasOffered.current = false;
  }, [hasProbeInstruction]);
  const isPointless = !hasProbes || isViewingPastStepOrCooking;
  if (isProbeCardOpen && isPointless) setCardOpen(false);

  const closeProbeCard = useStable(() => setCardOpen(false));
  const clearProbe = useStable(() => {
    actions.clearProbe();
  });
  const selectProbe = useStable(({ address = '', name = '' }: ProbeRecord) => {
    actions.setSelectedProbe({ address, name });
    const { parameters } = selectViewedStepProbeInstruction(getStore().getState()) ?? {};
    if (parameters) actions.setProbeSettings({ ...readTargets(parameters), doneness: parameters.doneness });
    setCardOpen(false);
  });
  const openScanProbesDrawer = useStable(() => {
    if (!deviceId) return;
    own(
      modalPortal.show('ScanProbesDrawer', {
        deviceId,
        // Only a probe that the drawer knows can be dropped there.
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

/** Has the oven look for probes from the first step that wants one until the recipe is left. */
function useScan(deviceId: string, isWanted: boolean) {
  const { scannedProbes, isScanning, startScanning, stopScanning } = useToafProbes({ deviceId });
  const { updateDevice } = useSliceActions('Device');
  /** Also while the oven hasn't said yet that it looks. */
  const isOn = useRef(false);
  const begin = useCallback(() => {
    isOn.current = true;
    startScanning();
  }, [startScanning]);
  useProbeSearch({ deviceId, delay: SCAN_DELAY_MS, isDue: isWanted && !isScanning, begin });
  useEffect(() => {
    isOn.current = isScanning;
    if (!isScanning) return;
    // What was near may be gone when the oven looks again.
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
