/*
 * Sends the start requests of a manual cook, one per probe, and sorts the probes into started and
 * failed. A call first checks the hub's battery, then registers the attempts, sends the requests
 * together and reports the outcome through onComplete. Failed attempts are passed to the
 * late-start hook, whose callback hands over the probes that turn out to have started anyway.
 */
import { useState } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { LOW_BATTERY_THRESHOLD } from '@/base/catalogue/probes';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { systemLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { useLateStarts } from '@/cooking/setup/useLateStarts';
import { warnOfHubBattery } from '@/cooking/setup/warnOfHubBattery';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { deviceActionCreators } from '@/state/device/actions';
import {
  deviceBatterySelector,
  modelNumberSelector,
  notificationCategoriesSelector,
} from '@/state/device/selectors';
import { useWorkerMutationAll } from '@/state/hooks/useWorkerMutationAll';
import { type CookingParams, createAlertRules, describeFood } from './cookingParams';
import type { ProbeEntry } from './probeEntry';

export interface StartResult {
  successfulProbes: ProbeEntry[];
  failedProbes: ProbeEntry[];
  allProbesFailed: boolean;
}

interface Setup {
  deviceId: string;
  selectedProbes: readonly ProbeEntry[];
  cookingParams: CookingParams;
  onComplete: (result: StartResult) => void;
  /** Called with failed probes whose cooks have started after all. */
  onLateStart: (probes: readonly ProbeEntry[]) => void;
}

/**
 * Returns a function that starts a cook for each probe. `onComplete` is called when all of them have started or failed.
 */
export function useStartManualCook({
  deviceId,
  selectedProbes,
  cookingParams,
  onComplete,
  onLateStart,
}: Setup) {
  const { mutate } = useWorkerMutationAll(deviceActionCreators.startCookPromise);
  const [isStartingCook, setStarting] = useState(false);
  const attempts = useLateStarts({
    foods: selectedProbes,
    describe: ({ address, nickname }) => ({ ...cookingParams, address, nickname: nickname || undefined }),
    isStarting: isStartingCook,
    onLateStart: (lateStarts) => onLateStart(lateStarts.map(({ food }) => food)),
  });

  // Reads the store when it is called instead of through selector hooks, so a start that was
  // delayed by the battery warning uses the categories of that moment. The result has one entry
  // per probe, in the given order.
  async function send(probes: readonly ProbeEntry[]): Promise<ProbeEntry[]> {
    const state = getStore().getState();
    const categories = notificationCategoriesSelector(state);
    logClick(SCREENS.THERMOMETER_MANUAL, {
      component_name: 'manual_start_button',
      feature_code: 'cook_control_manual',
      component_content: 'Manual',
      model_number: modelNumberSelector(state, { deviceId }),
      extra_attributes: { number_of_sessions: probes.length },
    });
    // Must come before the requests, because it supplies the session ID and the insteadOf value
    // that each of them carries.
    const starts = attempts.begin(probes);
    const requests = await mutate(
      starts.map(({ food: { address, nickname }, sessionId, insteadOf }) => ({
        deviceId,
        sessionId,
        insteadOf,
        data: omitUnset({
          probe_nickname: nickname,
          probe_address: address,
          cooking_category: COOKING_CATEGORY.MANUAL,
          target_temp: cookingParams.targetTemp,
          ...createAlertRules(cookingParams, categories),
          ...describeFood(cookingParams),
        }),
      })),
    );
    // Results are matched to probes by position, so the order must stay the same from probes
    // through starts to requests. A missing result counts as a failure too.
    const failures = probes.map((_, index) => {
      const { payload, result } = requests[index] ?? {};
      if (result?.status === 'fulfilled') return false;
      systemLog.error('Failed to start cook for probe:', payload, result);
      return true;
    });
    attempts.fail(starts.filter((_, index) => failures[index]));
    // Copies each entry and overwrites hasFailed, which also clears the flag of an earlier attempt
    // when a retry succeeds.
    return probes.map((probe, index) => ({ ...probe, hasFailed: failures[index] }));
  }

  // An empty list ends here without a call of onComplete. If one of three probes fails, the result
  // holds two successes and one failure, and allProbesFailed is false.
  async function start(probes: readonly ProbeEntry[]) {
    if (probes.length === 0) return;
    setStarting(true);
    // If sending throws as a whole, all probes are marked as failed, so the steps below still run
    // and the buttons can be used again.
    const entries = await send(probes).catch((error) => {
      systemLog.error('Failed to start cooks:', error);
      return probes.map((probe) => ({ ...probe, hasFailed: true }));
    });
    const failedProbes = entries.filter(({ hasFailed }) => hasFailed);
    // After a full success, keep `isStartingCook`: the screen is closing, and the user must not start the cooks again.
    if (failedProbes.length > 0) setStarting(false);
    onComplete({
      successfulProbes: entries.filter(({ hasFailed }) => !hasFailed),
      failedProbes,
      allProbesFailed: failedProbes.length === probes.length,
    });
  }

  function startCook(probes = selectedProbes) {
    const { battery_level = 0, battery_status } =
      deviceBatterySelector(getStore().getState(), { deviceId }) ?? {};
    // The warning appears only if the hub is discharging and its level is at or below the
    // threshold. Without battery data the level counts as 0, but the undefined status still lets
    // the cook start directly.
    if (battery_level > LOW_BATTERY_THRESHOLD || battery_status !== BatteryStatus.Discharging) {
      start(probes);
      return;
    }
    warnOfHubBattery('hubLowBattery', () => start(probes));
  }
  return { startCook, isStartingCook };
}
