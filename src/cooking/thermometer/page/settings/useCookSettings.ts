import { useEffect, useRef, useState } from 'react';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { adjustRemoval } from '@/cooking/thermometer/state/adjustRemoval';
import { makeClosingRule } from '@/devices/protocol/closingRule';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useDevice } from '@/state/device/useDevice';
import { sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import { useStable } from '@/ui/shared/useStable';
import type { LiveCook } from './liveCook';
import { useAmbientAlerts } from './useAmbientAlerts';
import { useCookRules } from './useCookRules';
import { useSettingCommand } from './useSettingCommand';
import { useSettingsData } from './useSettingsData';

/** The settings of a running cook, as they are shown, and how each is changed at the hub. */
export function useCookSettings(cook: LiveCook) {
  const { deviceId, sessionId, isFinished } = cook;
  const live = useSettingsData(cook);
  const detail = useAppSelector((state) => sessionDetailBySessionIdSelector(state, { sessionId }));
  const rules = useCookRules(cook);
  const ambient = useAmbientAlerts({ cook, live, rules });
  const { registerRecordedData, updateCook, addRest } = useSliceActions('Device');
  const { deviceFunctions: hub } = useDevice({ deviceId });
  const final = isFinished ? detail : undefined;

  const removal = useSettingCommand({ deviceId, recordedValue: final?.removeTemp ?? live.removeTemp });
  const target = useSettingCommand({
    deviceId,
    recordedValue: final?.targetTemp ?? cook.targetTemp,
    onFailed: () => takeRemovalBack(),
  });
  const rest = useSettingCommand({
    deviceId,
    recordedValue: (final?.restTime ?? live.restTime) || undefined,
  });

  function moveRemoval(temperature: number) {
    removal.setLocalValue(temperature);
    hub.updateCookingStateNotification({
      sessionId,
      notificationId: rules.getRuleId(Category.REMOVE_FROM_HEAT),
      requestId: removal.generateRequestId(),
      update: { condition: { internal_temp: { gte: temperature } } },
    });
  }

  /** From before the target that is being changed took it along. */
  const earlierRemoval = useRef<number>(undefined);
  /** What belongs to the target. A hub that has refused it calls the food off the heat at the wrong time. */
  const fittingRemoval = useRef<number>(undefined);
  const owedRemoval = () => (removal.error ? fittingRemoval.current : undefined);

  function takeRemovalBack() {
    const earlier = earlierRemoval.current;
    earlierRemoval.current = undefined;
    fittingRemoval.current = earlier;
    // The hub keeps the target, but has moved its alert or is about to.
    if (earlier && !removal.error) moveRemoval(earlier);
  }

  function changeTarget(newTarget: number | undefined, isAdjusted: boolean) {
    const current = target.localValue;
    if (isFinished || !newTarget) return;
    const owed = isAdjusted ? owedRemoval() : undefined;
    if (newTarget === current) {
      if (owed && owed !== removal.localValue) moveRemoval(owed);
      return;
    }
    const requestId = target.generateRequestId();
    earlierRemoval.current = undefined;
    let hasGivenWay = false;
    if (current && removal.localValue) {
      const newRemoval = adjustRemoval({
        target: current,
        newTarget,
        removal: owed ?? removal.localValue,
        // Where nobody has set a removal, the hub calls when the food has its target, whatever that is.
        isAdjusted: isAdjusted || !isRemovalShown,
      });
      if (newRemoval) {
        earlierRemoval.current = owed ?? removal.localValue;
        fittingRemoval.current = newRemoval;
        moveRemoval(newRemoval);
        hasGivenWay = newRemoval === newTarget;
      }
    }
    // What somebody had set is gone, and a higher target later on doesn't bring it back.
    if (hasGivenWay) setRemovalTouched(false);
    target.setLocalValue(newTarget);
    updateCook({ deviceId, sessionId, requestId, data: { target_temp: newTarget } });
    const recorded = {
      isRemoveTempAdjustedChecked: isAdjusted,
      ...(hasGivenWay && { isRemoveTempSet: false }),
    };
    registerRecordedData({ id: sessionId, data: recorded });
  }

  // Also when the hub refuses: the user cares for it.
  const [isRemovalTouched, setRemovalTouched] = useState(false);
  function changeRemoval(temperature: number | undefined) {
    if (isFinished || !temperature || temperature === removal.localValue) return;
    setRemovalTouched(true);
    earlierRemoval.current = undefined;
    fittingRemoval.current = undefined;
    moveRemoval(temperature);
  }
  const isRemovalTaken = isRemovalTouched && !!removal.data && !live.isRemoveTempSet;
  useEffect(() => {
    if (isRemovalTaken) registerRecordedData({ id: sessionId, data: { isRemoveTempSet: true } });
  }, [isRemovalTaken, sessionId, registerRecordedData]);

  function changeRest(seconds: number | undefined) {
    const timer = seconds || undefined;
    const before = rest.localValue;
    if (isFinished || timer === before) return;
    rest.setLocalValue(timer);
    const requestId = rest.generateRequestId();
    const rule = { sessionId, notificationId: rules.getRuleId(Category.REST_TIME_COMPLETE), requestId };
    if (before && timer) hub.updateCookingStateNotification({ ...rule, update: { timer } });
    else if (before) {
      hub.deleteCookingStateNotification(rule);
      registerRecordedData({ id: sessionId, data: { resting_time: undefined } });
    } else {
      const alerts = rules.makeRules([{ notification_category: Category.REST_TIME_COMPLETE, value: timer }]);
      addRest({ deviceId, sessionId, requestId, notifications: [...alerts, makeClosingRule()] });
    }
  }

  const isRemovalShown =
    !!final?.removeTemp ||
    removal.localValue !== target.localValue ||
    isRemovalTouched ||
    !!live.isRemoveTempSet;
  return {
    target: target.localValue,
    removal: removal.localValue,
    /** The removal is a setting of its own, and not just the target. */
    isRemovalShown,
    rest: rest.localValue,
    rise: ambient.rise,
    drop: ambient.drop,
    minTemperature: live.minTemperature,
    isAdjustChecked: live.isRemoveTempAdjustedChecked ?? true,
    // A dialog may stay open for long: what it gives is for the cook as it is by then.
    changeTarget: useStable(changeTarget),
    changeRemoval: useStable(changeRemoval),
    changeRest: useStable(changeRest),
    changeAmbientAlerts: useStable(ambient.changeAmbientAlerts),
  };
}
