/*
 * Turns the stored state of the recipe's appliance into the look of its status and a pair of pause
 * and resume functions. A selector works out the look from the link and the latest reports. The
 * functions send a command and then have `useSwitching` watch `isPaused`, so the switch stays busy
 * until a report shows the change, an error is stored or the time limit passes.
 */
import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import {
  cookingMethodSelector,
  deviceDeviceStateSelector,
  operatingErrorSelector,
  operatingStateSelector,
  operatingWarningSelector,
} from '@/state/device/selectors';
import { selectError, selectIsDeviceConnected } from '@/state/guidedCookingV2/selectors';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import {
  busyStatus,
  disconnectedStatus,
  getCookerLook,
  getOvenLook,
  thermometerStatus,
} from './applianceStatus';
import {
  linkedApplianceStatusSelector,
  linkedDeviceIdSelector,
  recipeApplianceKindSelector,
} from './linkedAppliance';

/** Returns an icon and a short text for the state of the recipe's appliance, and functions that pause and resume it. */
export function useApplianceStatus() {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking' });
  const { pauseCooker, resumeCooker } = useSliceActions('GuidedCookingV2');
  const deviceId = useAppSelector(linkedDeviceIdSelector);
  const isConnected = useAppSelector(selectIsDeviceConnected);
  // The order of the cases matters. A thermometer has a fixed look, and a lost or busy appliance
  // must be ruled out before its reports are read as those of this cook. Most branches build a new
  // object, so `shallowEqual` is needed to avoid a render on every store change.
  const status = useAppSelector((state) => {
    const kind = recipeApplianceKindSelector(state);
    if (kind === 'thermometer') return thermometerStatus;
    const link = linkedApplianceStatusSelector(state);
    if (link === 'lost')
      return { ...disconnectedStatus, statusText: t('common:cookerProgress.disconnected') };
    if (link === 'others')
      return { ...busyStatus, icon: kind, statusText: t('components:applianceStatus.inUse') };
    const device = { deviceId };
    if (kind === 'oven') {
      const oven = {
        deviceState: deviceDeviceStateSelector(state, device),
        state: processByDeviceIdSelector(state, device)?.applianceSession?.state,
      };
      return getOvenLook(oven, t);
    }
    const cooker = {
      operatingState: operatingStateSelector(state, device),
      cookingMethod: Number(cookingMethodSelector(state, device) ?? 0),
      operatingWarning: operatingWarningSelector(state, device),
      operatingError: operatingErrorSelector(state, device),
    };
    return getCookerLook(cooker, t);
  }, shallowEqual);

  const { isSwitching, follow } = useSwitching(status.isPaused);
  // Ignores a press if no appliance is linked or its status doesn't allow pausing and resuming, so
  // that no wait begins without a command.
  const onCooker = (callback: () => unknown) => () => {
    if (!deviceId || !status.canPauseResume) return;
    callback();
    follow();
  };
  return {
    ...status,
    isConnected,
    isSwitching,
    onPause: onCooker(pauseCooker),
    onResume: onCooker(resumeCooker),
  };
}

/** Longest time that a cooker takes to pause or resume after it has accepted the command. */
const SWITCH_LIMIT_MS = 10_000;

/**
 * Returns whether the cooker hasn't yet carried out a command to pause or resume. Call the returned `follow` with each
 * command.
 */
function useSwitching(isPaused: boolean) {
  const hasFailed = useAppSelector((state) => !!selectError(state));
  // The value of `isPaused` when the last command was sent, or undefined if none is awaited.
  const [wasPaused, setWasPaused] = useState<boolean>();
  // After a pause command both values are false, so the switch is busy. Once the cooker reports
  // that it has stopped, `isPaused` is true and they differ.
  const isSwitching = wasPaused === isPaused && !hasFailed;
  // Forgets the command as soon as it is settled. Otherwise clearing the error, or a later return
  // to the old state, would make the switch busy again.
  if (wasPaused !== undefined && !isSwitching) setWasPaused(undefined);
  useEffect(() => {
    if (!isSwitching) return;
    // Calls `setWasPaused(undefined)` at the limit, so a cooker that never answers doesn't block
    // the switch. A second command during the wait doesn't extend it.
    const timer = setTimeout(setWasPaused, SWITCH_LIMIT_MS, undefined);
    return () => clearTimeout(timer);
  }, [isSwitching]);
  return { isSwitching, follow: () => setWasPaused(isPaused) };
}
