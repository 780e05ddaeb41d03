/*
 * Turns the parameters of a manual cook into a favourite and returns the button that saves it. The
 * parameters and the notification categories from the store are combined into one memoised
 * settings object, which goes to the shared save hook and, once saving has succeeded, to
 * analytics. The food's description supplies the suggested name and icon.
 */
import { useMemo } from 'react';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { omitUnset } from '@/base/omitUnset';
import { useCookingSettingsSave } from '@/cooking/setup/useCookingSettingsSave';
import { useTranslation } from '@/i18n/useTranslation';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { modelNumberSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import { type CookingParams, createAlertRules, describeFood } from './cookingParams';

interface Setup {
  deviceId: string;
  cookingParams: CookingParams;
}

/**
 * Returns a button that saves the settings of a manual cook as a favourite. Alerts about the temperature around the
 * food aren't saved.
 */
export function useManualSaveSettings({ deviceId, cookingParams }: Setup) {
  const { t } = useTranslation('screens', { keyPrefix: 'manualSetup' });
  const { toDisplayValue } = useTemperatureConverter();
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const categories = useAppSelector(notificationCategoriesSelector);
  // Rebuilt only when the parameters or categories change, so the object keeps its identity across
  // other renders. A rest time of 5 minutes becomes 300 seconds, while an unset one stays
  // undefined.
  const settings = useMemo(() => {
    const { targetTemp, removeTemp, restTime } = cookingParams;
    return omitUnset({
      target_temp: targetTemp,
      remove_temp: removeTemp,
      // In seconds, like all times in saved settings.
      rest_time: restTime && restTime * 60,
      notifications: createAlertRules(cookingParams, categories).cooking_state_notifications,
      category: COOKING_CATEGORY.MANUAL,
    });
  }, [cookingParams, categories]);

  const { icon, name, description } = describeFood(cookingParams);
  // Stays undefined if the food has neither name nor description. The suggested name below then
  // falls back to a text with the target temperature.
  const foodName = description ? `${name} (${description})` : name;
  const { button } = useCookingSettingsSave({
    deviceId,
    defaultName: foodName ?? t('manualDefaultName', { temp: toDisplayValue(cookingParams.targetTemp) }),
    defaultIcon: icon,
    settings,
    onSaveSuccess: () =>
      logEvent('quick_set.favorite.saved', { model_number: modelNumber, configurations: settings }),
  });
  return { favoriteButton: button };
}
