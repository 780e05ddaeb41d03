import { useMemo } from 'react';
import { getLeastTarget } from '@/base/catalogue/thermometerRanges';
import { useAppSelector } from '@/state/access/hooks';
import {
  recordedIsRemoveTempAdjustedCheckedSelector,
  recordedIsRemoveTempSetSelector,
} from '@/state/device/selectors';
import { parseCookingStateNotifications, parseSessionNotifications } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { LiveCook } from './liveCook';

/** The settings of a cook as its rules say them. Temperatures are in °F, the rest is in seconds. */
export function useSettingsData({ sessionId, cookingStateNotifications, sessionNotifications }: LiveCook) {
  const recorded = { recordedDataId: sessionId };
  // Asked here, so that not every report draws the settings.
  const minTemperature = useAppSelector((state) =>
    getLeastTarget(uniqueProcessSelector(state, { processId: sessionId })?.internal_temp),
  );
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
