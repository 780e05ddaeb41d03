import {
  type ByCategory,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import type { ApplianceInstruction, FlattenedStep } from '@/state/guidedCookingV2/document';
import { START_COOK } from '@/state/guidedCookingV2/sessionEnd';
import { readCookerCook } from './cookerCook';
import { type ProbeCookOptions, readOvenCook } from './ovenCook';
import { isProbeTarget, readTargets } from './targets';

/** Turns a recipe's instruction into an appliance's cook. Throws what is wrong with it. */
type DeviceAdapter = (
  instruction: ApplianceInstruction,
  sessionId: string,
  probe?: ProbeCookOptions,
) => Record<string, unknown>;

const adapters: ByCategory<DeviceAdapter | undefined> = {
  [SMART_TOAF_CATEGORY]: readOvenCook,
  [SMART_COOKER_CATEGORY]: readCookerCook,
  // A recipe asks hubs by its probe's instructions.
  [SMART_THERMOMETER_CATEGORY]: undefined,
};

export const getDeviceAdapter = (category: string | undefined): DeviceAdapter | undefined =>
  adapters[category ?? ''];

/** The instruction with a time, in seconds, that the recipe doesn't have. */
export const withTime = (
  { parameters, ...instruction }: ApplianceInstruction,
  cookingTime: number | undefined,
): ApplianceInstruction => ({
  ...instruction,
  parameters: cookingTime
    ? { ...parameters, cooking_time: cookingTime, duration_minutes: cookingTime / 60 }
    : parameters,
});

function isUnderstood(instruction: ApplianceInstruction): boolean {
  const adapter = getDeviceAdapter(getDeviceCategory(instruction.device_category));
  try {
    return !!adapter?.(instruction, '');
  } catch {
    return false;
  }
}

/**
 * Whether a step has a cook that an appliance can be told. Some steps only light a rack, and an assistant may write what no
 * appliance understands: then the step goes on as if it had none.
 */
export function canSendStep({ appliance_instruction, probe_instruction }: FlattenedStep): boolean {
  const { instruction_type, parameters } = probe_instruction ?? {};
  const { targetTempF } = readTargets(parameters);
  if (!appliance_instruction) return instruction_type === START_COOK && isProbeTarget(targetTempF);
  return isUnderstood(appliance_instruction) && (!targetTempF || isProbeTarget(targetTempF));
}
