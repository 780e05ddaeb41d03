/*
 * Connects the drawer for saving favourites to a calculator preset. `useFavoriteSaving` does the
 * saving and calls back for the favourite's content and for analytics, while this hook supplies
 * those callbacks, clears errors through `useErrorTimeout` and logs the press that opens the
 * drawer.
 */
import { thermometerTypes } from '@/base/catalogue/appliances';
import { getFavoriteDescription, type ResultValues } from '@/cooking/presets/calculatorResults';
import { setResultAnalytics } from '@/cooking/presets/resultAnalytics';
import { useErrorTimeout } from '@/cooking/setup/useErrorTimeout';
import { useFavoriteSaving } from '@/cooking/setup/useFavoriteSaving';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { useAppSelector } from '@/state/access/hooks';
import type { AlertRuleTemplate, CalculatorAppTree } from '@/state/calculator/types';
import { modelNumberSelector } from '@/state/device/selectors';

interface Preset {
  deviceId: string;
  selectedNodes: readonly CalculatorAppTree[];
  values: ResultValues & { name?: string };
  notifications: readonly AlertRuleTemplate[];
}

/** Returns the drawer that saves a preset as a favourite, and a function that opens it. */
export function usePresetSaving({ deviceId, selectedNodes, values, notifications }: Preset) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const { open, drawer, clearError } = useFavoriteSaving({
    deviceId,
    // The description is set after the spread, so it replaces one in `values`. Notifications are
    // added only for thermometers.
    getFavorite: () => ({
      ...values,
      description: getFavoriteDescription(selectedNodes),
      ...(thermometerTypes.includes(modelNumber) && { notifications }),
    }),
    onSaved: () =>
      setResultAnalytics({
        eventName: 'times_temps.result.saved',
        result: values,
        selectedNodes,
        modelNumber,
      }),
    // With no nodes, the selections are logged as a list holding one empty string, not as an empty
    // list.
    onDownloaded: () =>
      logEvent('device.favorite.saved', {
        device_id: deviceId,
        model_number: modelNumber,
        selections: selectedNodes.length > 0 ? selectedNodes.map(({ name }) => name ?? '') : [''],
      }),
  });

  useErrorTimeout(drawer.error, clearError);

  return {
    drawer: { ...drawer, modelNumber },
    open() {
      // Calls the `open` from `useFavoriteSaving`, not itself: a shorthand method's name isn't in
      // scope inside its body. Renaming the destructured function needs a change here too.
      open();
      logClick(SCREENS.COOKER_CONTROL, {
        screen_context: 'set_cook_drawer',
        component_name: ComponentNames.save_results_button,
        feature_code: 'times_temps',
        model_number: modelNumber,
      });
    },
  };
}
