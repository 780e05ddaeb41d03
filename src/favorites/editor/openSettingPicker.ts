/*
 * Opens the modal in which the user edits one setting of a favourite. The row's key selects a
 * function from a table, that function shows a modal with the current value, and the modal's
 * callback hands the new value to change under the favourite's field name. Nothing is stored here.
 */
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { FavoriteData } from './editorParams';
import { type FavoriteSelectionKey, FavoriteSelectionKey as Key } from './favoriteRows';

interface Options {
  data: FavoriteData;
  modelNumber: string;
  change: (field: string, value: string | number) => void;
}

export function openSettingPicker(key: FavoriteSelectionKey, { data, modelNumber, change }: Options): void {
  const { cooking_method: cookingMethod } = data;
  const openTimePicker = (field: string, variant: 'cookingTime' | 'delayTime') =>
    modalPortal.show('TimePickerModal', {
      variant,
      cookingMethod,
      initialTime: data[field] ?? 0,
      // The picker reports minutes but the favourite keeps seconds, so 90 is passed on as 5400.
      onSet: (minutes) => change(field, minutes * 60),
    });
  const openTemperaturePicker = (field: string, maxTemperature?: number) =>
    modalPortal.show('TempPickerModal', {
      modelNumber,
      cookingMethod,
      initialTemperature: data[field] || maxTemperature || 0,
      maxTemperature,
      onSet: (temperature) => change(field, temperature),
    });
  const dialogs: Partial<Record<FavoriteSelectionKey, () => unknown>> = {
    [Key.FavoriteName]: () =>
      modalPortal.show('FavoriteNameModal', {
        initialName: data.name ?? '',
        onSet: (name) => change('name', name),
      }),
    [Key.CookTime]: () => openTimePicker('cooking_time', 'cookingTime'),
    [Key.Delay]: () => openTimePicker('delay_time', 'delayTime'),
    [Key.TargetTemperature]: () => openTemperaturePicker('target_temp'),
    // The target is passed as the maximum and is also the fallback start value: with a target of
    // 63 and no remove_temp, the picker opens at 63. A missing or zero target sets no maximum.
    [Key.RemoveFromHeat]: () => openTemperaturePicker('remove_temp', data.target_temp || undefined),
    [Key.AutoRelease]: () =>
      modalPortal.show('PressureReleaseModal', {
        initialPressureRelease: data.pres_release ?? 0,
        onSuccess: (mode) => change('pres_release', mode),
      }),
  };
  // Keys without an entry, such as keepWarm, open nothing.
  dialogs[key]?.();
}
