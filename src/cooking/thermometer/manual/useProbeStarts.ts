import { useMemo, useState } from 'react';
import { wait } from '@/base/wait';
import { useLeaveSetup } from '@/cooking/setup/useLeaveSetup';
import { useMultiCookDisconnected } from '@/cooking/setup/useMultiCookDisconnected';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { notificationError, notificationSuccess } from '@/platform/haptics';
import { useStable } from '@/ui/shared/useStable';
import type { CookingParams } from './cookingParams';
import type { ProbeEntry } from './probeEntry';
import { canStart, getStartLabel, getWayAround } from './startButtons';
import { type StartResult, useStartManualCook } from './useStartManualCook';

interface Setup {
  deviceId: string;
  cookingParams: CookingParams;
}

/** The phone feels the success after the button has been felt. */
const HAPTIC_GAP_MS = 50;
const addressesOf = (probes: readonly ProbeEntry[]) => probes.map(({ address }) => address);

const logPress = (component_name: string, probes: readonly ProbeEntry[]) =>
  logClick(SCREENS.THERMOMETER_MANUAL, {
    feature_code: 'cook_control_manual',
    component_name,
    extra_attributes: { probe_ids: addressesOf(probes) },
  });

/**
 * Starts a cook on each chosen probe, and leaves the screen when all have begun. Probes that fail stay chosen: they are
 * tried again or left out.
 */
export function useProbeStarts({ deviceId, cookingParams }: Setup) {
  const leaveSetup = useLeaveSetup();
  const [selectedProbes, setSelectedProbes] = useState<ProbeEntry[]>([]);
  const [startedProbes, setStartedProbes] = useState<ProbeEntry[]>([]);
  const [failure, setFailure] = useState<'allProbesFailed' | 'someProbesFailed'>('allProbesFailed');
  const failedProbes = selectedProbes.filter(({ hasFailed }) => hasFailed);
  const hasFailures = failedProbes.length > 0;

  async function leave(started: readonly ProbeEntry[]) {
    await wait(HAPTIC_GAP_MS);
    notificationSuccess();
    leaveSetup({ deviceId, probeAddress: started.length === 1 ? started[0]?.address : undefined });
  }
  function finishStart({ successfulProbes, failedProbes: failed, allProbesFailed }: StartResult) {
    const started = [...startedProbes, ...successfulProbes];
    setStartedProbes(started);
    if (failed.length === 0) return void leave(started);
    logEvent('device.cooking_session.start_failed', {
      device_id: deviceId,
      successful_probe_ids: addressesOf(successfulProbes),
      failed_probe_ids: addressesOf(failed),
    });
    notificationError();
    setSelectedProbes(failed);
    setFailure(allProbesFailed ? 'allProbesFailed' : 'someProbesFailed');
  }
  const { startCook, isStartingCook } = useStartManualCook({
    deviceId,
    selectedProbes,
    cookingParams,
    onComplete: useStable(finishStart),
    onBegun(begun) {
      const started = [...startedProbes, ...begun];
      setStartedProbes(started);
      const left = selectedProbes.filter((probe) => !begun.includes(probe));
      if (left.length > 0) setSelectedProbes(left);
      else leave(started);
    },
  });

  const probeAddresses = useMemo(() => addressesOf(selectedProbes), [selectedProbes]);
  const { disconnectedStatus, disconnectedProbeAddresses, connectedProbeAddresses } =
    useMultiCookDisconnected({ deviceId, probeAddresses });
  const situation = { disconnectedStatus, hasFailures };
  const wayAround = getWayAround(situation);

  return {
    selectedProbes,
    setSelectedProbes,
    probeAddresses,
    isStartingCook,
    hasFailures,
    /** Choose the text about the failures. */
    failureOptions: { context: failure, count: failedProbes.length },
    startButton: {
      label: getStartLabel(situation),
      count: disconnectedProbeAddresses.length,
      isDisabled: isStartingCook || selectedProbes.length === 0 || !canStart(situation),
      press() {
        if (hasFailures) logPress('manual_retry_button', selectedProbes);
        startCook();
      },
    },
    /** The way on without the probes that can't be used. */
    wayAround: wayAround && {
      label: wayAround,
      count: connectedProbeAddresses.length,
      press() {
        if (wayAround === 'startConnectedProbe') {
          startCook(selectedProbes.filter(({ address }) => connectedProbeAddresses.includes(address)));
          return;
        }
        logPress('manual_continue_without_button', failedProbes);
        leave(startedProbes);
      },
    },
  };
}
