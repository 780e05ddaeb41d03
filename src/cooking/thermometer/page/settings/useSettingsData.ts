import { useMemo } from 'react';
import { getMinimumTarget } from '@/base/catalogue/thermometerRanges';
import { useAppSelector } from '@/state/access/hooks';
import {
  recordedIsRemoveTempAdjustedCheckedSelector,
  recordedIsRemoveTempSetSelector,
} from '@/state/device/selectors';
import { parseCookingStateNotifications, parseSessionNotifications } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { LiveCook } from './liveCook';

/**
 * Returns the settings of a cook, read from its alert rules. Temperatures are in °F, the resting time is in seconds.
 */
export function useSettingsData({ sessionId, cookingStateNotifications, sessionNotifications }: LiveCook) {
  const recorded = { recordedDataId: sessionId };
  // Select only this value, so that the settings don't render with every report.
  const minTemperature = useAppSelector((state) =>
    getMinimumTarget(uniqueProcessSelector(state, { processId: sessionId })?.internal_temp),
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
