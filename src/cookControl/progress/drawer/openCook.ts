/*
 * Picks the page by model number: the live cook for thermometers, otherwise the controls of an
 * oven or a cooker.
 */
import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { resetToLiveCook, returnToControl } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import type { CookProcess } from '@/state/process/types';

/** Opens the page that controls the cook's appliance. */
export function openCook({ deviceId, model_number = '', probe_address = '' }: CookProcess): void {
  if (!deviceId) return;
  if (thermometerTypes.includes(model_number)) {
    resetToLiveCook({ deviceId, probeAddress: probe_address });
    return;
  }
  // The cooker's page is the fallback, so a missing or unlisted model number leads there as well.
  const control = smartToafTypes.includes(model_number) ? SCREENS.OVEN_CONTROL : SCREENS.COOKER_CONTROL;
  returnToControl(control, { deviceId, modelNumber: model_number });
}
