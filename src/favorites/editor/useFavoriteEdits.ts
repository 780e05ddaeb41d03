/*
 * Holds the working copy of a favourite while it is edited. A change goes through the rules for
 * thermometers or for cookers, depending on the model, and replaces the copy; the original stays
 * as the reference for isTemperatureEdited.
 */
import { useState } from 'react';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { getStore } from '@/state/access/store';
import { notificationCategoriesSelector } from '@/state/device/selectors';
import type { EditorParams } from './editorParams';
import { changeCookerSetting, changeThermometerSetting } from './favoriteEdits';

/** Returns the settings of a favourite with the user's unsaved changes, and a function that changes a setting. */
export function useFavoriteEdits({ data: original, modelNumber }: EditorParams) {
  const isThermometer = thermometerTypes.includes(modelNumber);
  // The original is taken over on the first render only. Setting a temperature back to its
  // original value makes isTemperatureEdited false again.
  const [data, setData] = useState(original);
  return {
    data,
    isTemperatureEdited:
      isThermometer &&
      (data.target_temp !== original.target_temp || data.remove_temp !== original.remove_temp),
    // The updater works on the last state, so two changes in a row build on each other instead of
    // the second dropping the first.
    change: (field: string, value: string | number) =>
      setData((last) => {
        const notificationCategories = notificationCategoriesSelector(getStore().getState());
        return isThermometer
          ? changeThermometerSetting({ data: last, field, value, notificationCategories })
          : changeCookerSetting({ data: last, field, value });
      }),
  };
}
