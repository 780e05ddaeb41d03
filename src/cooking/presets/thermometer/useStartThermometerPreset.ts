/*
 * Starts one cook for each food in a single batch and decides what happens afterwards. A press
 * passes the hub battery checks in startCook, then start turns the foods into attempts, send
 * submits them and sorts out the failures, and the page either closes or keeps the failed foods
 * for another try. The list of foods belongs to the caller and is shrunk through its setters,
 * together with the number of foods. Failed attempts stay with useLateStarts, which can report
 * them as started later on.
 */
import { useState } from 'react';
import { LOW_BATTERY_THRESHOLD } from '@/base/catalogue/probes';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { systemLog } from '@/base/log';
import { type StartAttempt, useLateStarts } from '@/cooking/setup/useLateStarts';
import { useLeaveSetup } from '@/cooking/setup/useLeaveSetup';
import { warnOfHubBattery } from '@/cooking/setup/warnOfHubBattery';
import { logEvent } from '@/platform/analytics';
import { notificationError, notificationSuccess } from '@/platform/haptics';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { deviceActionCreators } from '@/state/device/actions';
import { probeInternalTempSelector } from '@/state/device/probeSelectors';
import {
  deviceBatterySelector,
  modelNumberSelector,
  notificationCategoriesSelector,
} from '@/state/device/selectors';
import { useWorkerMutationAll } from '@/state/hooks/useWorkerMutationAll';
import { useIsMounted } from '@/ui/shared/useIsMounted';
import type { MultiPresetResult } from '../multiPresets';
import { logPresetResultAnalytics } from '../resultAnalytics';
import type { PresetsSelectionActions } from '../selection';
import { showCookStarted } from '../showCookStarted';
import { showStartFailures } from '../showStartFailures';
import { getCookingPayload, hubHasEnoughBattery } from './cookingPayload';

type Foods = readonly MultiPresetResult[];

const getAddresses = (foods: Foods) => foods.map(({ probe }) => probe?.address ?? '');

interface Options extends Pick<PresetsSelectionActions, 'setMultiPresetResults' | 'setHowMany'> {
  /** Id of the hub. */
  deviceId: string;
  multiPresetResults: Foods;
  /** The choices that led to the preset. */
  selectedNodes: readonly CalculatorAppTree[];
}

/**
 * Starts a preset's cooks, one for each food and its probe. Foods that fail stay in the list, and only these are
 * retried.
 */
export function useStartThermometerPreset({
  deviceId,
  multiPresetResults,
  selectedNodes,
  setMultiPresetResults,
  setHowMany,
}: Options) {
  const { mutate } = useWorkerMutationAll(deviceActionCreators.startCookPromise);
  const { addProcessInstructions } = useSliceActions('Process');
  const leaveSetup = useLeaveSetup();
  const [isStartingCook, setStarting] = useState(false);
  const [failure, setFailure] = useState<'all' | 'some'>();

  // Returns whether the page is still open. If the user has left it, only show a message: the foods that failed must
  // not replace the new choices.
  const isShown = useIsMounted();

  // Reads the store on each call instead of subscribing, so that the payload has the temperature
  // and categories of the moment when it is built.
  function describe(multiPresetResult: MultiPresetResult) {
    const state = getStore().getState();
    return getCookingPayload({
      deviceId,
      multiPresetResult,
      initialTemp: probeInternalTempSelector(state, { probeAddress: multiPresetResult.probe?.address }),
      notificationCategories: notificationCategoriesSelector(state),
      selectedNodes,
    });
  }

  function storeInstructions(food: MultiPresetResult, sessionId: string) {
    const { preset } = describe(food).historyData;
    addProcessInstructions({ sessionId, processInstructions: { preset } });
  }

  /** Starts the cooks and returns the foods that failed. */
  async function send(starts: readonly StartAttempt<MultiPresetResult>[]): Promise<Foods> {
    // The session id and insteadOf come after the payload, so that the attempt's values win over
    // fields of the same name.
    const requests = await mutate(
      starts.map(({ food, sessionId, insteadOf }) => ({ ...describe(food), sessionId, insteadOf })),
    );
    // Results are matched to attempts by index, so both must keep the same order. A rejected or
    // missing result counts as failed. The filter also stores the instructions of each success,
    // under the session id from the answer. With one success among three foods, two attempts are
    // left.
    const failed = starts.filter(({ food }, index) => {
      const result = requests[index]?.result;
      if (result?.status === 'fulfilled') {
        storeInstructions(food, result.value.sessionId);
        return false;
      }
      systemLog.error('Failed to start a preset:', result);
      return true;
    });
    attempts.fail(failed);
    return failed.map(({ food }) => food);
  }

  const navigateToCookControl = (continueWithout = false) =>
    leaveSetup({
      deviceId,
      probeAddress:
        multiPresetResults.length === 1 && !continueWithout
          ? multiPresetResults[0]?.probe?.address
          : undefined,
    });

  const attempts = useLateStarts({
    foods: multiPresetResults,
    // An empty nickname counts as none, so both give the same description.
    describe: ({ probe, probeNickname, resultNode, donenessNode, additionalSettings }) => [
      probe?.address,
      probeNickname || undefined,
      resultNode,
      donenessNode,
      additionalSettings,
    ],
    isStarting: isStartingCook,
    // Foods reported as started are removed from the list by identity, so lateStarts must hold the
    // same objects as multiPresetResults. With two failed foods and one late start, one food is
    // left to retry. Once none is left, the page closes.
    onLateStart(lateStarts) {
      for (const { food, sessionId } of lateStarts) storeInstructions(food, sessionId);
      const remainingFoods = multiPresetResults.filter(
        (food) => !lateStarts.some((start) => start.food === food),
      );
      if (remainingFoods.length === 0) return navigateToCookControl();
      setMultiPresetResults(remainingFoods);
      setHowMany(remainingFoods.length);
    },
  });

  function showFailure(foods: Foods, failed: Foods) {
    // The event and the haptic signal come before the check for an open page, so they also happen
    // after the user has left.
    logEvent('device.cooking_session.start_failed', {
      device_id: deviceId,
      failed_probe_ids: getAddresses(failed),
      successful_probe_ids: getAddresses(foods.filter((food) => !failed.includes(food))),
    });
    notificationError();
    if (!isShown()) return showStartFailures(failed.length);
    // The failure is measured against this attempt, not the first one. One failure among three
    // foods gives 'some' and leaves one food. If its retry fails too, that is one of one and gives
    // 'all'.
    setFailure(failed.length === foods.length ? 'all' : 'some');
    setMultiPresetResults(failed);
    setHowMany(failed.length);
    setStarting(false);
  }

  async function start(foods: Foods) {
    setFailure(undefined);
    setStarting(true);
    // If the batch itself throws, there are no results for single foods, so all of them count as
    // failed.
    const failed = await send(attempts.begin(foods)).catch((error) => {
      systemLog.error('Failed to start presets:', error);
      return foods;
    });
    if (failed.length > 0) return showFailure(foods, failed);
    logPresetResultAnalytics({
      eventName: 'times_temps.result.set_cook',
      multiPresetResults: foods,
      selectedNodes,
      modelNumber: modelNumberSelector(getStore().getState(), { deviceId }),
    });
    notificationSuccess();
    if (!isShown()) return showCookStarted();
    // Don't enable the page again while it closes, so that nothing can be started twice.
    navigateToCookControl();
  }

  function startCook(foods = multiPresetResults) {
    if (foods.length === 0) return;
    // A hub without battery data has no status and starts at once. For a discharging hub, a
    // missing level counts as 0.
    const { battery_level = 0, battery_status } =
      deviceBatterySelector(getStore().getState(), { deviceId }) ?? {};
    const startCooks = () => void start(foods);
    if (battery_status !== BatteryStatus.Discharging) return startCooks();
    // The fixed limit is checked before the estimate for these foods, and each warning returns, so
    // at most one is shown. The start is handed over as a callback and doesn't run here.
    if (battery_level <= LOW_BATTERY_THRESHOLD) return warnOfHubBattery('hubLowBattery', startCooks);
    if (!hubHasEnoughBattery(foods, battery_level))
      return warnOfHubBattery('hubInsufficientBattery', startCooks);
    startCooks();
  }

  return {
    startCook,
    /**
     * Leaves the presets and opens the cook of the only food, or all cooks if there were several foods. With
     * `continueWithout`, always opens all cooks, because the foods that are left have failed to start.
     */
    navigateToCookControl,
    isStartingCook,
    allSessionsFailed: failure === 'all',
    someSessionFailed: failure === 'some',
  };
}
