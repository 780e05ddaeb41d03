import {
  type ByCategory,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import { getDeviceCategory } from '@/state/guidedCookingV2/categories';
import type { ApplianceInstruction, FlattenedStep } from '@/state/guidedCookingV2/document';
import { START_COOK } from '@/state/guidedCookingV2/sessionEnd';
import { buildCookerCook } from './cookerCook';
import { buildOvenCook, type ProbeCookOptions } from './ovenCook';
import { isValidProbeTarget, readTargetTemps } from './targets';

/** Converts a step's instruction to a cook for an appliance. Throws if the instruction is invalid. */
type DeviceAdapter = (
  instruction: ApplianceInstruction,
  sessionId: string,
  probe?: ProbeCookOptions,
) => Record<string, unknown>;

const adapters: ByCategory<DeviceAdapter | undefined> = {
  [SMART_TOAF_CATEGORY]: buildOvenCook,
  [SMART_COOKER_CATEGORY]: buildCookerCook,
  // Undefined for hubs: `buildProbeCook` creates their cooks, from a step's `probe_instruction`.
  [SMART_THERMOMETER_CATEGORY]: undefined,
};

export const getDeviceAdapter = (category: string | undefined): DeviceAdapter | undefined =>
  adapters[category ?? ''];

/** Returns the instruction with another cooking time, in seconds. Undefined keeps the recipe's time. */
export const withCookingTime = (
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
 * Whether an appliance can cook a step. Otherwise the step is treated like one without a cook: it may only light up a
 * rack position, or an AI assistant may have written a cook that no appliance supports.
 */
export function canSendStep({ appliance_instruction, probe_instruction }: FlattenedStep): boolean {
  const { instruction_type, parameters } = probe_instruction ?? {};
  const { targetTempF } = readTargetTemps(parameters);
  if (!appliance_instruction) return instruction_type === START_COOK && isValidProbeTarget(targetTempF);
  return isUnderstood(appliance_instruction) && (!targetTempF || isValidProbeTarget(targetTempF));
}
