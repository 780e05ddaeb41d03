import { useMemo, useState } from 'react';
import { THERMOMETER_TEMPERATURE_RANGE as range } from '@/base/catalogue/thermometerRanges';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import type { CookingParams } from './cookingParams';

type GuideChoice = Parameters<DialogProps['TempGuideDrawer']['onSelect']>[0];

/** When the food leaves the heat, if not at its target. */
interface Removal {
  temp?: number | undefined;
  isFromGuide?: boolean;
}

/** What is set of a cook before it starts. Temperatures are in °F, the rest in seconds. */
export function useManualSetup() {
  const own = useOwnDialog();
  const [targetTemp, setTargetTemp] = useState<number>(range.default);
  const [removal, setRemoval] = useState<Removal>({});
  const [restTime, setRestTime] = useState<number>();
  const [ambientAlertsTemp, setAmbientAlertsTemp] = useState<RangeSelectorModalValue>();
  const [hasFlipNotification, setFlipNotification] = useState(false);
  const [food, setFood] = useState<Pick<GuideChoice, 'icon' | 'name' | 'description'>>();

  // Food that is done comes off the heat, also where a lower target was set since.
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
      // Where a steak leaves the heat, chicken is raw.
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
      own(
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
      own(
        modalPortal.show('RestTimeSelectorModal', {
          suggestedValue: restTime,
          suggestedValueColor,
          onValueSet: (seconds) => setRestTime(seconds || undefined),
        }),
      ),
    selectAmbientAlerts: () =>
      own(
        modalPortal.show('AmbientAlertsSelectorModal', {
          initialBottomValue: ambientAlertsTemp?.bottom,
          initialTopValue: ambientAlertsTemp?.top,
          onValueSet: setAmbientAlertsTemp,
        }),
      ),
  };
}
