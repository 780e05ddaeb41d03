/*
 * Holds the state of starting a cook on one or more probes and derives the buttons from it.
 * Pressing start sends the chosen probes through the start hook, whose result comes back to
 * finishStart: successes join the started list, and failures become the new selection. Late
 * successes also move from the selection to the started list. Once nothing is left to start, the
 * screen is left with that list.
 */
import { useMemo, useState } from 'react';
import { wait } from '@/base/wait';
import { useLeaveSetup } from '@/cooking/setup/useLeaveSetup';
import { useMultiCookDisconnected } from '@/cooking/setup/useMultiCookDisconnected';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { notificationError, notificationSuccess } from '@/platform/haptics';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { CookingParams } from './cookingParams';
import type { ProbeEntry } from './probeEntry';
import { canStart, getPartialStartLabel, getStartLabel } from './startButtons';
import { type StartResult, useStartManualCook } from './useStartManualCook';

interface Setup {
  deviceId: string;
  cookingParams: CookingParams;
}

/** Time between the vibration for the press and the vibration for the success. */
const HAPTIC_GAP_MS = 50;
const addressesOf = (probes: readonly ProbeEntry[]) => probes.map(({ address }) => address);

const logPress = (component_name: string, probes: readonly ProbeEntry[]) =>
  logClick(SCREENS.THERMOMETER_MANUAL, {
    feature_code: 'cook_control_manual',
    component_name,
    extra_attributes: { probe_ids: addressesOf(probes) },
  });

/**
 * Returns the chosen probes, and the buttons that start a cook on each of them. The screen closes when all cooks have
 * started. Probes that fail stay chosen, so that the user can retry or continue without them.
 */
export function useProbeStarts({ deviceId, cookingParams }: Setup) {
  const leaveSetup = useLeaveSetup();
  const [selectedProbes, setSelectedProbes] = useState<ProbeEntry[]>([]);
  // Grows across attempts, so that leaving after a retry also counts the probes that started
  // earlier.
  const [startedProbes, setStartedProbes] = useState<ProbeEntry[]>([]);
  // Set only by an attempt with failures. Until then the initial value has no meaning.
  const [failure, setFailure] = useState<'allProbesFailed' | 'someProbesFailed'>('allProbesFailed');
  const failedProbes = selectedProbes.filter(({ hasFailed }) => hasFailed);
  const hasFailures = failedProbes.length > 0;

  async function leave(started: readonly ProbeEntry[]) {
    await wait(HAPTIC_GAP_MS);
    notificationSuccess();
    // The address is passed on only if exactly one probe has started. Otherwise it is undefined.
    leaveSetup({ deviceId, probeAddress: started.length === 1 ? started[0]?.address : undefined });
  }
  function finishStart({ successfulProbes, failedProbes: failed, allProbesFailed }: StartResult) {
    // Kept in a variable because the state setter takes effect only at a later render, while leave
    // needs the full list now.
    const started = [...startedProbes, ...successfulProbes];
    setStartedProbes(started);
    if (failed.length === 0) return void leave(started);
    logEvent('device.cooking_session.start_failed', {
      device_id: deviceId,
      successful_probe_ids: addressesOf(successfulProbes),
      failed_probe_ids: addressesOf(failed),
    });
    notificationError();
    // These entries come back with hasFailed set, so selecting them is also what turns hasFailures
    // on. If A, B and C were chosen and only C failed, A and B are now in the started list and a
    // retry sends just C.
    setSelectedProbes(failed);
    setFailure(allProbesFailed ? 'allProbesFailed' : 'someProbesFailed');
  }
  const { startCook, isStartingCook } = useStartManualCook({
    deviceId,
    selectedProbes,
    cookingParams,
    onComplete: useStableCallback(finishStart),
    onLateStart(lateProbes) {
      const started = [...startedProbes, ...lateProbes];
      setStartedProbes(started);
      const left = selectedProbes.filter((probe) => !lateProbes.includes(probe));
      // Probes that still haven't started stay chosen for another attempt. If the late ones were
      // the last, the screen closes as after a full success.
      if (left.length > 0) setSelectedProbes(left);
      else leave(started);
    },
  });

  const probeAddresses = useMemo(() => addressesOf(selectedProbes), [selectedProbes]);
  const { disconnectedStatus, disconnectedProbeAddresses, connectedProbeAddresses } =
    useMultiCookDisconnected({ deviceId, probeAddresses });
  const situation = { disconnectedStatus, hasFailures };
  const partialStartLabel = getPartialStartLabel(situation);

  return {
    selectedProbes,
    setSelectedProbes,
    probeAddresses,
    isStartingCook,
    hasFailures,
    /** Translation options for the text about failed starts. */
    failureOptions: { context: failure, count: failedProbes.length },
    startButton: {
      label: getStartLabel(situation),
      count: disconnectedProbeAddresses.length,
      isDisabled: isStartingCook || selectedProbes.length === 0 || !canStart(situation),
      press() {
        // A retry gets this event in addition to the one that the start hook logs for each
        // sending.
        if (hasFailures) logPress('manual_retry_button', selectedProbes);
        startCook();
      },
    },
    /** Button for continuing without the probes that can't be used. */
    partialStart: partialStartLabel && {
      label: partialStartLabel,
      count: connectedProbeAddresses.length,
      // The label decides the action. If some probes are disconnected, cooks start on the
      // connected ones. Otherwise nothing is sent, and the screen closes with the probes that have
      // started so far.
      press() {
        if (partialStartLabel === 'startConnectedProbe') {
          startCook(selectedProbes.filter(({ address }) => connectedProbeAddresses.includes(address)));
          return;
        }
        logPress('manual_continue_without_button', failedProbes);
        leave(startedProbes);
      },
    },
  };
}
