import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { HubCookChange } from '@/state/device/hubCookChange';
import { pendingCookChangeSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { LiveCook } from './liveCook';
import { useSettingsData } from './useSettingsData';

/**
 * Returns the settings of a running cook, and functions that change them. The settings include changes that the hub
 * hasn't received yet.
 */
export function useCookSettings(cook: LiveCook) {
  const { deviceId, sessionId, isFinished } = cook;
  const live = useSettingsData(cook);
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  const pendingChange = useAppSelector((state) => pendingCookChangeSelector(state, { sessionId }));
  const { changeHubCook } = useSliceActions('Device');
  const final = isFinished ? detail : undefined;

  const target = pendingChange?.targetTemp ?? final?.targetTemp ?? cook.targetTemp;
  const removal = pendingChange?.removeTemp ?? final?.removeTemp ?? live.removeTemp;
  const rest = (pendingChange?.restSec ?? final?.restTime ?? live.restTime) || undefined;
  const rise = (pendingChange?.ambientRise ?? live.ambientRise) || undefined;
  const drop = (pendingChange?.ambientDrop ?? live.ambientDrop) || undefined;
  const isRemovalBeingSet = pendingChange?.removeTemp !== undefined && pendingChange.targetTemp === undefined;

  function change(next: HubCookChange) {
    // After the end, send only a new target, because the food then goes back to the heat. The other settings belong to
    // past alerts.
    if (!isFinished || 'targetTemp' in next) changeHubCook({ deviceId, sessionId, change: next });
  }
  return {
    target,
    removal,
    /** Whether the removal temperature is a separate setting, and not just the target. */
    isRemovalShown: !!final?.removeTemp || removal !== target || isRemovalBeingSet || !!live.isRemoveTempSet,
    rest,
    rise,
    drop,
    minTemperature: live.minTemperature,
    isAdjustChecked: live.isRemoveTempAdjustedChecked ?? true,
    // A dialog may stay open for a long time. With stable functions it always changes the cook's current settings.
    changeTarget: useStableCallback((targetTemp: number | undefined, isRemovalAdjusted: boolean) => {
      if (targetTemp) change({ targetTemp, isRemovalAdjusted });
    }),
    changeRemoval: useStableCallback((removeTemp: number | undefined) => {
      if (removeTemp && removeTemp !== removal) change({ removeTemp });
    }),
    changeRest: useStableCallback((restSec: number | undefined = 0) => {
      if (restSec !== (rest ?? 0)) change({ restSec });
    }),
    changeAmbientAlerts: useStableCallback(({ top = 0, bottom = 0 }: RangeSelectorModalValue) => {
      if (top !== (rise ?? 0) || bottom !== (drop ?? 0)) change({ ambientRise: top, ambientDrop: bottom });
    }),
  };
}
