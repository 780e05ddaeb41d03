import { useMemo } from 'react';
import { THERMOMETER_TEMPERATURE_RANGE } from '@/base/catalogue/thermometerRanges';
import { parseCookingStateNotifications, parseSessionNotifications } from '@/devices/cooks/readAlertRules';
import { useAppSelector } from '@/state/access/hooks';
import {
  recordedIsRemoveTempAdjustedCheckedSelector,
  recordedIsRemoveTempSetSelector,
} from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { LiveCook } from './liveCook';

/** The settings of a cook as its rules say them. Temperatures are in °F, the rest is in seconds. */
export function useSettingsData({ sessionId, cookingStateNotifications, sessionNotifications }: LiveCook) {
  const recorded = { recordedDataId: sessionId };
  // Food can't be cooked to less than it has. Rounded here, so that not every report draws the settings.
  const minTemperature = useAppSelector((state) => {
    const internalTemp = uniqueProcessSelector(state, { processId: sessionId })?.internal_temp;
    return internalTemp ? Math.round(internalTemp) : THERMOMETER_TEMPERATURE_RANGE.min;
  });
  const isRemoveTempAdjustedChecked = useAppSelector((state) =>
    recordedIsRemoveTempAdjustedCheckedSelector(state, recorded),
  );
  const isRemoveTempSet = useAppSelector((state) => recordedIsRemoveTempSetSelector(state, recorded));
  const { removeTemp, restTime } = useMemo(
    () => parseCookingStateNotifications(cookingStateNotifications),
    [cookingStateNotifications],
  );
  const { ambientRise, ambientDrop } = useMemo(
    () => parseSessionNotifications(sessionNotifications),
    [sessionNotifications],
  );
  return {
    isRemoveTempAdjustedChecked,
    isRemoveTempSet,
    minTemperature,
    removeTemp,
    restTime,
    ambientRise,
    ambientDrop,
  };
}
