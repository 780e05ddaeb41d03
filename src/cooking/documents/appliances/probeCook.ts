import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getRemovalTemp, TRIGGER_START_ON_HEAT, TRIGGER_START_REST } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as CATEGORY } from '@/base/catalogue/notificationCategories';
import { workerLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { makeClosingRule } from '@/devices/protocol/closingRule';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { FlattenedStep, OvenProbeAlert, ProbeAlert } from '@/state/guidedCookingV2/document';
import type { ProbeCookOptions } from './ovenCook';
import { readTargetTemps } from './targets';

const categories = new Map<string, number>([
  ['remove_from_heat', CATEGORY.REMOVE_FROM_HEAT],
  ['flip_food', CATEGORY.FLIP_FOOD],
  ['transfer_food_to_oven', CATEGORY.TRANSFER_FOOD_TO_OVEN],
  ['transfer_food_to_indirect_heat', CATEGORY.TRANSFER_FOOD_TO_INDIRECT_HEAT],
  ['transfer_food', CATEGORY.TRANSFER_FOOD],
  ['wrap_food_in_foil', CATEGORY.WRAP_FOOD_IN_FOIL],
  ['remove_foil_from_food', CATEGORY.REMOVE_FOIL_FROM_FOOD],
  ['rotate_pan', CATEGORY.ROTATE_PAN],
  ['brush_food_with_sauce', CATEGORY.BRUSH_FOOD_WITH_SAUCE],
  ['baste_food', CATEGORY.BRUSH_FOOD_WITH_SAUCE],
  ['cover_pan', CATEGORY.COVER_PAN],
  ['adjust_cooking_temperature', CATEGORY.ADJUST_COOKING_TEMPERATURE],
  ['rest_time_complete', CATEGORY.REST_TIME_COMPLETE],
  ['ambient_rise', CATEGORY.AMBIENT_RISE],
  ['ambient_drop', CATEGORY.AMBIENT_DROP],
]);

/** Temperature in °F that counts as 0 % of the way to the target. */
const COLD = 70;

/** A cook with a hub's probe. Temperatures are in °F, times in seconds. */
export interface ProbeCookRequest {
  probeAddress: string;
  targetTemp: number;
  /** Temperature at which the food comes off the heat. 0 means the target temperature. */
  removeTemp: number;
  restTime?: number;
  cookingStateNotifications: readonly ProbeAlert[];
}

function toRule(
  { notification_category: name, percent }: ProbeAlert,
  index: number,
  { targetTemp, removeTemp }: Record<'targetTemp' | 'removeTemp', number>,
): CookingStateNotification[] {
  const notification_category = categories.get(name.toLowerCase().replace(/\s+/g, '_'));
  if (notification_category === undefined) {
    workerLog.warn('TV12Adapter: Unknown notification category, skipping', name);
    return [];
  }
  const rule = { notification_id: randomUuid(), notification_category };
  if (percent === undefined) return [rule];
  const reached = Math.round(COLD + ((targetTemp - COLD) * percent) / 100);
  // The alert to take the food off the heat comes before the target temperature, since food gets warmer while it rests.
  const gte = notification_category === CATEGORY.REMOVE_FROM_HEAT ? Math.min(reached, removeTemp) : reached;
  const start = index === 0 ? { trigger_start: TRIGGER_START_ON_HEAT } : {};
  return [{ ...rule, condition: { internal_temp: { gte } }, ...start }];
}

/** Returns the cook to send to a hub, with its alert rules. */
export function buildProbeCook(request: ProbeCookRequest) {
  const { probeAddress, targetTemp, restTime = 0, cookingStateNotifications } = request;
  const removeTemp = Math.min(
    getRemovalTemp({ removal: request.removeTemp, target: targetTemp }),
    targetTemp,
  );
  const temperatures = { targetTemp, removeTemp };
  const rules = cookingStateNotifications.flatMap((alert, index) => toRule(alert, index, temperatures));
  if (restTime > 0) {
    rules.push({
      notification_id: randomUuid(),
      notification_category: CATEGORY.REST_TIME_COMPLETE,
      trigger_start: TRIGGER_START_REST,
      timer: restTime,
    });
  }
  return {
    probe_address: probeAddress,
    target_temp: targetTemp,
    remove_temp: removeTemp,
    cooking_category: COOKING_CATEGORY.GUIDED_COOKING,
    auto_cancel: false,
    cooking_state_notifications: [...rules, makeClosingRule()],
  };
}

/** Converts the alerts of a recipe step to the app's alert rules, and numbers them. */
export const mapProbeNotifications = (alerts: readonly OvenProbeAlert[]): CookingStateNotification[] =>
  alerts.map(({ notification_category, trigger_temp_f }, index) => ({
    notification_id: `probe_notification_${index}`,
    notification_category,
    ...(trigger_temp_f && { condition: { internal_temp: { gte: trigger_temp_f } } }),
  }));

/**
 * Returns the probe settings for an oven's cook. Undefined if no probe is chosen or the step has no target temperature.
 */
export function buildOvenProbe(
  { probe_instruction }: Pick<FlattenedStep, 'probe_instruction'>,
  probeAddress: string | undefined,
): ProbeCookOptions | undefined {
  const { parameters } = probe_instruction ?? {};
  const targets = readTargetTemps(parameters);
  if (!probeAddress || !targets.targetTempF) return undefined;
  return { probeAddress, ...targets, notifications: mapProbeNotifications(parameters?.notifications ?? []) };
}
