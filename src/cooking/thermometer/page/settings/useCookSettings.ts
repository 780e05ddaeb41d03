import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import type { HubCookChange } from '@/state/device/hubCookChange';
import { cookWishSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import { useStable } from '@/ui/shared/useStable';
import type { LiveCook } from './liveCook';
import { useSettingsData } from './useSettingsData';

/** The settings of a running cook, with what people have changed and the hub doesn't have yet, and how each is changed. */
export function useCookSettings(cook: LiveCook) {
  const { deviceId, sessionId, isFinished } = cook;
  const live = useSettingsData(cook);
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  const wish = useAppSelector((state) => cookWishSelector(state, { sessionId }));
  const { changeHubCook } = useSliceActions('Device');
  const final = isFinished ? detail : undefined;

  const target = wish?.targetTemp ?? final?.targetTemp ?? cook.targetTemp;
  const removal = wish?.removeTemp ?? final?.removeTemp ?? live.removeTemp;
  const rest = (wish?.restSec ?? final?.restTime ?? live.restTime) || undefined;
  const rise = (wish?.ambientRise ?? live.ambientRise) || undefined;
  const drop = (wish?.ambientDrop ?? live.ambientDrop) || undefined;
  const isRemovalBeingSet = wish?.removeTemp !== undefined && wish.targetTemp === undefined;

  function change(next: HubCookChange) {
    // With a higher target the food goes back to the heat. Everything else is about alerts that are past.
    if (!isFinished || 'targetTemp' in next) changeHubCook({ deviceId, sessionId, change: next });
  }
  return {
    target,
    removal,
    /** The removal is a setting of its own, and not just the target. */
    isRemovalShown: !!final?.removeTemp || removal !== target || isRemovalBeingSet || !!live.isRemoveTempSet,
    rest,
    rise,
    drop,
    minTemperature: live.minTemperature,
    isAdjustChecked: live.isRemoveTempAdjustedChecked ?? true,
    // A dialog may stay open for long: what it gives is for the cook as it is by then.
    changeTarget: useStable((targetTemp: number | undefined, isRemovalAdjusted: boolean) => {
      if (targetTemp) change({ targetTemp, isRemovalAdjusted });
    }),
    changeRemoval: useStable((removeTemp: number | undefined) => {
      if (removeTemp && removeTemp !== removal) change({ removeTemp });
    }),
    changeRest: useStable((restSec: number | undefined = 0) => {
      if (restSec !== (rest ?? 0)) change({ restSec });
    }),
    changeAmbientAlerts: useStable(({ top = 0, bottom = 0 }: RangeSelectorModalValue) => {
      if (top !== (rise ?? 0) || bottom !== (drop ?? 0)) change({ ambientRise: top, ambientDrop: bottom });
    }),
  };
}
