import { useMemo, useState } from 'react';
import { THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import type { CookingParams } from './cookingParams';

type GuideChoice = Parameters<DialogProps['TempGuideDrawer']['onSelect']>[0];

/** Temperature at which the food is removed from the heat, if it isn't the target. */
interface Removal {
  temp?: number | undefined;
  isFromGuide?: boolean;
}

/**
 * Returns the settings of a manual cook before its start, and functions that change them. Temperatures are in °F, the
 * resting time is in seconds.
 */
export function useManualSetup() {
  const closeDialogWithView = useCloseDialogWithView();
  const [targetTemp, setTargetTemp] = useState<number>(range.default);
  const [removal, setRemoval] = useState<Removal>({});
  const [restTime, setRestTime] = useState<number>();
  const [ambientAlertsTemp, setAmbientAlertsTemp] = useState<RangeSelectorModalValue>();
  const [hasFlipNotification, setFlipNotification] = useState(false);
  const [food, setFood] = useState<Pick<GuideChoice, 'icon' | 'name' | 'description'>>();

  // Never above the target, even if the target was lowered later.
  const removeTemp = removal.temp && Math.min(removal.temp, targetTemp);
  const cookingParams = useMemo<CookingParams>(
    () => ({
      targetTemp,
      removeTemp,
      restTime: restTime && Math.floor(restTime / 60),
      ambientAlertsTemp,
      hasFlipNotification,
      ...food,
    }),
    [targetTemp, removeTemp, restTime, ambientAlertsTemp, hasFlipNotification, food],
  );

  const suggestedValueColor = 'textPrimary';
  return {
    cookingParams,
    targetTemp,
    removeTemp,
    restTime,
    ambientAlertsTemp,
    hasFlipNotification,
    food,
    typeTarget(target: number) {
      // Drop the guide's removal temperature. The new target may be for other food, which would still be raw at that
      // temperature.
      if (removal.isFromGuide && target !== targetTemp) setRemoval({});
      setTargetTemp(target);
      setFood(undefined);
    },
    takeFromGuide({ targetTemp: target, removeTemp: temp, ...choice }: GuideChoice) {
      setTargetTemp(target);
      setRemoval({ temp, isFromGuide: true });
      setFood(choice);
    },
    toggleFlip: () => setFlipNotification((isOn) => !isOn),
    selectRemoval: () =>
      closeDialogWithView(
        modalPortal.show('RemoveFromHeatSelectorModal', {
          suggestedValue: removeTemp,
          suggestedValueColor,
          min: range.min,
          max: range.max,
          targetTemp,
          onValueSet: (temp) => setRemoval({ temp }),
        }),
      ),
    selectRest: () =>
      closeDialogWithView(
        modalPortal.show('RestTimeSelectorModal', {
          suggestedValue: restTime,
          suggestedValueColor,
          onValueSet: (seconds) => setRestTime(seconds || undefined),
        }),
      ),
    selectAmbientAlerts: () =>
      closeDialogWithView(
        modalPortal.show('AmbientAlertsSelectorModal', {
          initialBottomValue: ambientAlertsTemp?.bottom,
          initialTopValue: ambientAlertsTemp?.top,
          onValueSet: setAmbientAlertsTemp,
        }),
      ),
  };
}
