/*
 * Collects what a favourite needs from the preset on screen and hands it to the shared save hook,
 * which supplies the button. The settings are derived from the result node, the selected nodes and
 * the notification categories, and are rebuilt only when one of these changes.
 */
import { useMemo } from 'react';
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { useCookingSettingsSave } from '@/cooking/setup/useCookingSettingsSave';
import { useAppSelector } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { modelNumberSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import { getFavoriteDescription } from './calculatorResults';
import { getFullNotificationData } from './presetAlertRules';
import { getThermometerResults } from './presetResults';
import { setResultAnalytics } from './resultAnalytics';

interface ShownPreset {
  deviceId: string;
  resultNode: CalculatorAppTree | undefined;
  selectedNodes: readonly CalculatorAppTree[];
}

/** Returns the button that saves the preset on screen as a favourite, with its current settings. */
export function usePresetSaveSettings({ deviceId, resultNode, selectedNodes }: ShownPreset) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const notificationCategories = useAppSelector(notificationCategoriesSelector);
  const result = getThermometerResults(resultNode);

  const settings = useMemo(() => {
    // The notifications are taken out of the other values because their full form replaces them
    // below.
    const { cooking_state_notifications: notifications = [], ...values } =
      getThermometerResults(resultNode).cook_settings;
    // Missing times count as 0. A cooking time of 40 with a rest of 10 gives a `total_time` of 50,
    // while `cooking_time` stays 40.
    const { estimated_cooking_time: cookingTime = 0, rest_time: restTime = 0 } = values;
    return {
      ...values,
      total_time: cookingTime + restTime,
      cooking_time: cookingTime,
      description: getFavoriteDescription(selectedNodes),
      notifications: getFullNotificationData({
        notifications,
        notificationCategories,
        isThermometer: true,
      }),
    };
  }, [resultNode, notificationCategories, selectedNodes]);

  const { button } = useCookingSettingsSave({
    deviceId,
    defaultName: result.name ?? '',
    defaultIcon: result.icon && `${PRESET_ICON_BASE_URL}/${result.icon}`,
    settings,
    // Runs on success only, so a cancelled or failed save isn't counted as a saved result.
    onSaveSuccess: () =>
      setResultAnalytics({ eventName: 'times_temps.result.saved', result, selectedNodes, modelNumber }),
  });
  return { favoriteButton: button };
}
