import { cookingFunctions, type LimitsWithDefault } from '@/base/catalogue/cookingFunctions';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { addMissingAlerts } from '@/devices/cooks/addMissingAlerts';
import { modelNumberSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import {
  selectConnectedDevice,
  selectCurrentStep,
  selectSelectedProbe,
} from '@/state/guidedCookingV2/selectors';
import type { RootState } from '@/state/slices';
import { canSendStep, getDeviceAdapter } from '../appliances/deviceAdapters';
import { buildOvenProbe } from '../appliances/probeCook';
import { readTargetTemps } from '../appliances/targets';

interface MissingEnd {
  /** Whether the recipe has a target temperature for the food, but no probe is chosen. */
  needsProbe: boolean;
  /** Cooking times that the appliance accepts, in seconds. */
  time: LimitsWithDefault | undefined;
}

function getTimeRange({ cooking_methods, cooking_method }: Record<string, unknown>): MissingEnd['time'] {
  const [ofOven] = (cooking_methods ?? []) as { cooking_method: CookingMethod }[];
  return ofOven
    ? cookingFunctions[ofOven.cooking_method].settings.cooking_time
    : getCookerRange(Number(cooking_method)).cookingTime;
}

/**
 * Returns what is missing for the current step's cook to end with an alert: a time or a probe. Undefined if nothing is
 * missing.
 */
export function selectMissingEndCondition(state: RootState): MissingEnd | undefined {
  const step = selectCurrentStep(state);
  const instruction = step?.appliance_instruction;
  const adapter = getDeviceAdapter(getDeviceCategory(instruction?.device_category));
  if (!instruction || !adapter || !canSendStep(step)) return undefined;
  const probe = buildOvenProbe(step, selectSelectedProbe(state)?.address);
  const cook = adapter(instruction, '', probe);
  const modelNumber = modelNumberSelector(state, { deviceId: selectConnectedDevice(state)?.deviceId });
  const notificationCategories = notificationCategoriesSelector(state);
  if (addMissingAlerts(cook, { modelNumber, notificationCategories })) return undefined;
  const needsProbe =
    'cooking_methods' in cook && !!readTargetTemps(step.probe_instruction?.parameters).targetTempF;
  return { needsProbe, time: getTimeRange(cook) };
}
