import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  smartCookerTypes,
  smartToafTypes,
} from '@/base/catalogue/appliances';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { hasOtherCook } from '@/state/guidedCookingV2/reservedCooker';
import {
  selectApplianceCategory,
  selectConnectedDevice,
  selectIsTV12OnlyRecipe,
  selectSelectedProbe,
  selectSession,
} from '@/state/guidedCookingV2/selectors';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

export const linkedDeviceIdSelector = (state: RootState): string =>
  selectConnectedDevice(state)?.deviceId ?? '';

/**
 * Returns `connected` if the linked appliance's reports are current and about the recipe, `others` if it cooks
 * something else, and `lost` if it is disconnected.
 */
export function linkedApplianceStatusSelector(state: RootState): 'connected' | 'lost' | 'others' {
  const deviceId = linkedDeviceIdSelector(state);
  if (hasOtherCook(state, { deviceId, sessionId: selectSession(state)?.id ?? '' })) return 'others';
  return !deviceId || isCookConnectedSelector(state, { deviceId }) ? 'connected' : 'lost';
}

/**
 * Whether the linked oven's cook is finished. The oven reports a finished cook until the food is out or the next cook
 * starts.
 */
export function isOvenDoneSelector(state: RootState): boolean {
  const cook = processByDeviceIdSelector(state, { deviceId: linkedDeviceIdSelector(state) });
  return cook?.applianceSession?.state === ApplianceSessionState.DONE;
}

export type ApplianceKind = 'thermometer' | 'cooker' | 'oven';

export function getApplianceKind(model: string): ApplianceKind {
  if (smartToafTypes.includes(model)) return 'oven';
  return smartCookerTypes.includes(model) ? 'cooker' : 'thermometer';
}

/** Returns the kind of the linked appliance, or else of the first one that the recipe needs. */
export function recipeApplianceKindSelector(state: RootState): ApplianceKind {
  const category = selectApplianceCategory(state);
  if (selectIsTV12OnlyRecipe(state) || category === SMART_THERMOMETER_CATEGORY) return 'thermometer';
  return category === SMART_COOKER_CATEGORY ? 'cooker' : 'oven';
}

export function isFoodTempCurrentSelector(state: RootState): boolean {
  const isOfHub = recipeApplianceKindSelector(state) === 'thermometer';
  const probeAddress = isOfHub ? selectSelectedProbe(state)?.address : undefined;
  return isCookConnectedSelector(state, { deviceId: linkedDeviceIdSelector(state), probeAddress });
}
