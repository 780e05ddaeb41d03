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
import { getCookerLook, getOvenLook, lostStatus, thermometerStatus, usedStatus } from './applianceStatus';
import { applianceLinkSelector, linkedDeviceIdSelector, recipeKindSelector } from './linkedAppliance';

/** What the recipe's appliance does, in an icon and a word or two. */
export function useApplianceStatus() {
  const { t } = useTranslation('portal', { keyPrefix: 'guidedCooking' });
  const { pauseCooker, resumeCooker } = useSliceActions('GuidedCookingV2');
  const deviceId = useAppSelector(linkedDeviceIdSelector);
  const isConnected = useAppSelector(selectIsDeviceConnected);
  const status = useAppSelector((state) => {
    const kind = recipeKindSelector(state);
    if (kind === 'thermometer') return thermometerStatus;
    const link = applianceLinkSelector(state);
    if (link === 'lost') return { ...lostStatus, statusText: t('common:cookerProgress.disconnected') };
    if (link === 'others')
      return { ...usedStatus, icon: kind, statusText: t('components:applianceStatus.inUse') };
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
  const onCooker = (act: () => unknown) => () => {
    if (!deviceId || !status.canPauseResume) return;
    act();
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

/** A cooker that has agreed does it by then, or not at all. */
const SWITCH_LIMIT_MS = 10_000;

/** Whether the cooker was told to pause or go on, and has neither done it nor refused. */
function useSwitching(isPaused: boolean) {
  const hasFailed = useAppSelector((state) => !!selectError(state));
  const [wasPaused, setWasPaused] = useState<boolean>();
  const isSwitching = wasPaused === isPaused && !hasFailed;
  if (wasPaused !== undefined && !isSwitching) setWasPaused(undefined);
  useEffect(() => {
    if (!isSwitching) return;
    const timer = setTimeout(setWasPaused, SWITCH_LIMIT_MS, undefined);
    return () => clearTimeout(timer);
  }, [isSwitching]);
  return { isSwitching, follow: () => setWasPaused(isPaused) };
}
