import { cookingFunctions, type LimitsWithDefault } from '@/base/catalogue/cookingFunctions';
import { getCookerRange } from '@/base/catalogue/cookingRanges';
import type { CookingMethod } from '@/base/catalogue/ovenCodes';
import { makeCallingCook } from '@/devices/cooks/callingCook';
import { modelNumberSelector, notificationCategoriesSelector } from '@/state/device/selectors';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import {
  selectConnectedDevice,
  selectCurrentStep,
  selectSelectedProbe,
} from '@/state/guidedCookingV2/selectors';
import type { RootState } from '@/state/slices';
import { canSendStep, getDeviceAdapter } from '../appliances/deviceAdapters';
import { readOvenProbe } from '../appliances/probeCook';
import { readTargets } from '../appliances/targets';

interface MissingEnd {
  /** The food is to say when it is done, and no probe is chosen for that. */
  wantsProbe: boolean;
  /** What the appliance can be set to, in seconds. */
  time: LimitsWithDefault | undefined;
}

function getTimeRange({ cooking_methods, cooking_method }: Record<string, unknown>): MissingEnd['time'] {
  const [ofOven] = (cooking_methods ?? []) as { cooking_method: CookingMethod }[];
  return ofOven
    ? cookingFunctions[ofOven.cooking_method].settings.cooking_time
    : getCookerRange(Number(cooking_method)).cookingTime;
}

/** What the current step's cook lacks to come to an end, at which somebody is called to the food; nothing where it has one. */
export function selectMissingEnd(state: RootState): MissingEnd | undefined {
  const step = selectCurrentStep(state);
  const instruction = step?.appliance_instruction;
  const adapter = getDeviceAdapter(getDeviceCategory(instruction?.device_category));
  if (!instruction || !adapter || !canSendStep(step)) return undefined;
  const probe = readOvenProbe(step, selectSelectedProbe(state)?.address);
  const cook = adapter(instruction, '', probe);
  const modelNumber = modelNumberSelector(state, { deviceId: selectConnectedDevice(state)?.deviceId });
  const notificationCategories = notificationCategoriesSelector(state);
  if (makeCallingCook(cook, { modelNumber, notificationCategories })) return undefined;
  const wantsProbe =
    'cooking_methods' in cook && !!readTargets(step.probe_instruction?.parameters).targetTempF;
  return { wantsProbe, time: getTimeRange(cook) };
}
