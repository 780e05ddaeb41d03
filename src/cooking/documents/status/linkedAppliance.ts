import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  smartCookerTypes,
  smartToafTypes,
} from '@/base/catalogue/appliances';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { hasOtherCook } from '@/state/guidedCookingV2/heldCooker';
import {
  selectApplianceCategory,
  selectConnectedDevice,
  selectIsTV12OnlyRecipe,
  selectSelectedProbe,
  selectSession,
} from '@/state/guidedCookingV2/selectors';
import { isCookHeardSelector } from '@/state/process/heard';
import { processByDeviceIdSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

export const linkedDeviceIdSelector = (state: RootState): string =>
  selectConnectedDevice(state)?.deviceId ?? '';

/** Whether what the linked appliance says is about the recipe, and of now: it may cook for somebody else, or be out of reach. */
export function applianceLinkSelector(state: RootState): 'heard' | 'lost' | 'others' {
  const deviceId = linkedDeviceIdSelector(state);
  if (hasOtherCook(state, { deviceId, sessionId: selectSession(state)?.id ?? '' })) return 'others';
  return !deviceId || isCookHeardSelector(state, { deviceId }) ? 'heard' : 'lost';
}

/** An oven that is done keeps its cook until the food is out or the next one begins. */
export function isOvenDoneSelector(state: RootState): boolean {
  const cook = processByDeviceIdSelector(state, { deviceId: linkedDeviceIdSelector(state) });
  return cook?.applianceSession?.state === ApplianceSessionState.DONE;
}

export type ApplianceKind = 'thermometer' | 'cooker' | 'oven';

export function getApplianceKind(model: string): ApplianceKind {
  if (smartToafTypes.includes(model)) return 'oven';
  return smartCookerTypes.includes(model) ? 'cooker' : 'thermometer';
}

/** By the linked appliance, or the one that the recipe names first. */
export function recipeKindSelector(state: RootState): ApplianceKind {
  const category = selectApplianceCategory(state);
  if (selectIsTV12OnlyRecipe(state) || category === SMART_THERMOMETER_CATEGORY) return 'thermometer';
  return category === SMART_COOKER_CATEGORY ? 'cooker' : 'oven';
}

/** Whether the food's temperature is one of now. */
export function isFoodHeardSelector(state: RootState): boolean {
  const isOfHub = recipeKindSelector(state) === 'thermometer';
  const probeAddress = isOfHub ? selectSelectedProbe(state)?.address : undefined;
  return isCookHeardSelector(state, { deviceId: linkedDeviceIdSelector(state), probeAddress });
}
