import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getRemovalTemp, TRIGGER_START_ON_HEAT } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { omitUnset } from '@/base/omitUnset';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord } from '@/state/device/types';
import { isRemovalAlert } from '@/state/process/hubAlerts';
import { getAlertTemperature } from '@/state/process/readAlertRules';
import { generateCookingStateNotifications } from './alertRules';

/*
 * Presets, recipes and past cooks may lack alerts, a temperature or a time. Appliances accept such cooks anyway, and
 * then never alert the user, or finish while the food is raw. This file adds missing alerts and finds cooks that would
 * never end.
 */

type Rule = CookingStateNotification;
type Categories = readonly NotificationCategoryRecord[] | undefined;

/** A hub's cook before it is sent. Temperatures are in °F. */
interface HubCook {
  target_temp?: number;
  /** Temperature at which the food comes off the heat. 0 or undefined means: at the target. */
  remove_temp?: number;
  cooking_state_notifications?: readonly Rule[];
  /** Only set for cooks of guided recipes. */
  guided_id?: unknown;
}

/**
 * Whether a rule applies after the food has come off the heat. That is the resting time, or the last timer, after which
 * the hub ends the cook.
 */
const isAfterwards = ({ notification_category: category }: Rule) =>
  category == null || category === Category.REST_TIME_COMPLETE;

/**
 * Whether a rule has a timer or a temperature. A hub would wait forever at a rule that has neither, and never reach the
 * next.
 */
const canFinish = (rule: Rule) =>
  !!rule.timer || (!isAfterwards(rule) && !!(getAlertTemperature(rule) ?? rule.condition?.ambient_temp));

/** Sorts the rules that have a food temperature. All other rules keep their places. */
function sortByTemperature(rules: readonly Rule[]): Rule[] {
  const isAtTemperature = (rule: Rule) => getAlertTemperature(rule) !== undefined;
  const sorted = rules
    .filter(isAtTemperature)
    .sort(
      (a, b) =>
        (getAlertTemperature(a) ?? 0) - (getAlertTemperature(b) ?? 0) ||
        Number(isRemovalAlert(a)) - Number(isRemovalAlert(b)),
    )
    .values();
  return rules.map((rule) => (isAtTemperature(rule) ? (sorted.next().value ?? rule) : rule));
}

/**
 * Creates the missing alert to take the food off the heat. If the cook has such an alert without a temperature, its
 * texts are kept.
 */
function createRemovalAlert(
  removeAt: number,
  existingRules: readonly Rule[],
  categories: Categories,
): Rule[] {
  const { condition: _, ...own } = existingRules.find(isRemovalAlert) ?? {};
  const step_index = existingRules.findLast((rule) => rule.step_index !== undefined)?.step_index;
  const data = [{ notification_category: Category.REMOVE_FROM_HEAT, value: removeAt }];
  return generateCookingStateNotifications({ data, notificationCategories: categories }).map((rule) => ({
    ...rule,
    ...omitUnset({ step_index, ...own }),
    trigger_start: undefined,
  }));
}

/**
 * Returns the alert rules of a hub's cook, with an alert to take the food off the heat. Temperature alerts that would
 * come after it are left out, since a hub handles its rules in order. A cook without any temperature keeps its rules
 * unchanged.
 */
export function completeAlertRules(cook: HubCook, categories: Categories): readonly Rule[] {
  const {
    target_temp: target = 0,
    remove_temp: removal = 0,
    cooking_state_notifications: existingRules = [],
  } = cook;
  const validRules = existingRules.filter(canFinish);
  const removeAt = Math.min(getRemovalTemp({ removal, target }), target || removal);
  const hasRemovalAlert = validRules.some(isRemovalAlert);
  if (!hasRemovalAlert && !removeAt) return existingRules;
  const rules = hasRemovalAlert
    ? validRules
    : [...validRules, ...createRemovalAlert(removeAt, existingRules, categories)];
  const alerts = sortByTemperature(rules.filter((rule) => !isAfterwards(rule)));
  const last = alerts.findLastIndex(isRemovalAlert);
  const remainingAlerts = alerts.filter(
    (rule, index) => index <= last || getAlertTemperature(rule) === undefined,
  );

  // The original first alert may be gone. Move its start condition to the alert that is first now. A cook without any
  // alerts gets the usual condition: the food must be on the heat. Cooks of guided recipes don't need it, because the
  // recipe itself waits for that.
  const opener = existingRules.find((rule) => !isAfterwards(rule));
  const usual = validRules.every(isAfterwards) && !cook.guided_id ? TRIGGER_START_ON_HEAT : undefined;
  const opened = remainingAlerts.map((rule, index) => {
    const start = opener?.trigger_start ?? rule.trigger_start ?? usual;
    if (index === 0) return { ...rule, ...omitUnset({ trigger_start: start }) };
    return rule === opener ? { ...rule, trigger_start: undefined } : rule;
  });
  return [...opened, ...rules.filter(isAfterwards)];
}

interface OvenCook {
  cooking_methods?: readonly { cooking_method?: string; cooking_time?: number }[];
  probe?: { probe_address?: string; target_temp?: number; remove_temp?: number };
}

/**
 * An oven's cooking functions that need no time: toast ends by its shade, and food that is kept warm needs no alert.
 */
const ovenEndings: readonly unknown[] = [CookingMethod.Toast, CookingMethod.KeepWarm];

const endsInOven = ({ cooking_methods: methods = [], probe }: OvenCook): boolean =>
  (!!probe?.probe_address && !!getRemovalTemp({ removal: probe.remove_temp, target: probe.target_temp })) ||
  methods.every(({ cooking_method, cooking_time }) => !!cooking_time || ovenEndings.includes(cooking_method));

interface CookerCook {
  cooking_method?: number;
  cooking_time?: number;
}

const endsInCooker = ({ cooking_method, cooking_time }: CookerCook): boolean =>
  !!cooking_time || cooking_method === COOKING_METHOD.KEEP_WARM;

interface AlertContext {
  modelNumber: string;
  notificationCategories: Categories;
}

/**
 * Returns a cook with all the alerts that it needs. Returns undefined if an oven or a cooker would never end the cook,
 * because it has neither a cooking time nor a target temperature.
 */
export function addMissingAlerts(
  cook: Record<string, unknown>,
  { modelNumber, notificationCategories }: AlertContext,
): Record<string, unknown> | undefined {
  if (thermometerTypes.includes(modelNumber)) {
    return { ...cook, cooking_state_notifications: completeAlertRules(cook, notificationCategories) };
  }
  const hasEnd = smartToafTypes.includes(modelNumber) ? endsInOven(cook) : endsInCooker(cook);
  return hasEnd ? cook : undefined;
}
