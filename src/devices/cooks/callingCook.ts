import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { FIRST_TEMPERATURE_START, getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import { omitUnset } from '@/base/omitUnset';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord } from '@/state/device/types';
import { isRemoval } from '@/state/process/hubCalls';
import { getInternalTemp } from '@/state/process/readAlertRules';
import { generateCookingStateNotifications } from './alertRules';

/*
 * Presets, recipes and past cooks may leave out what a cook needs to call somebody: its alerts, a temperature, a time. Appliances take it
 * all the same, and cook on unheard, or are done with raw food.
 */

type Rule = CookingStateNotification;
type Categories = readonly NotificationCategoryRecord[] | undefined;

/** As it is to begin. Temperatures are in °F. */
interface HubCook {
  target_temp?: number;
  /** 0 or none where the food comes off at its target. */
  remove_temp?: number;
  cooking_state_notifications?: readonly Rule[];
  /** Only the cooks of guided recipes have one. */
  guided_id?: unknown;
}

/** What comes once the food is off the heat: its rest, and the timer that closes the cook. */
const isAfterwards = ({ notification_category: category }: Rule) =>
  category == null || category === Category.REST_TIME_COMPLETE;

/** A hub would wait for ever at a rule that waits for nothing, and never come to the next. */
const comesToAnEnd = (rule: Rule) =>
  !!rule.timer || (!isAfterwards(rule) && !!(getInternalTemp(rule) ?? rule.condition?.ambient_temp));

/** Those at a temperature in the order of these. All others keep their places. */
function sortByTemperature(rules: readonly Rule[]): Rule[] {
  const isAtTemperature = (rule: Rule) => getInternalTemp(rule) !== undefined;
  const sorted = rules
    .filter(isAtTemperature)
    .sort(
      (a, b) =>
        (getInternalTemp(a) ?? 0) - (getInternalTemp(b) ?? 0) || Number(isRemoval(a)) - Number(isRemoval(b)),
    )
    .values();
  return rules.map((rule) => (isAtTemperature(rule) ? (sorted.next().value ?? rule) : rule));
}

/** The call that a cook lacks. Its list may have it without a temperature, but with words of its own and the step that it belongs to. */
function makeRemoval(removeAt: number, given: readonly Rule[], categories: Categories): Rule[] {
  const { condition: _, ...own } = given.find(isRemoval) ?? {};
  const step_index = given.findLast((rule) => rule.step_index !== undefined)?.step_index;
  const data = [{ notification_category: Category.REMOVE_FROM_HEAT, value: removeAt }];
  return generateCookingStateNotifications({ data, notificationCategories: categories }).map((rule) => ({
    ...rule,
    ...omitUnset({ step_index, ...own }),
    trigger_start: undefined,
  }));
}

/**
 * The alert rules of a hub's cook, so that they call somebody to take the food off the heat. A hub waits for one after the other, and what
 * would only come after that call is left out. Without any temperature the cook is by hand, and its rules stay as they are.
 */
export function makeCallingRules(cook: HubCook, categories: Categories): readonly Rule[] {
  const { target_temp: target = 0, remove_temp: removal = 0, cooking_state_notifications: given = [] } = cook;
  const sound = given.filter(comesToAnEnd);
  const removeAt = Math.min(getRemovalTemp({ removal, target }), target || removal);
  const isCalled = sound.some(isRemoval);
  if (!isCalled && !removeAt) return given;
  const rules = isCalled ? sound : [...sound, ...makeRemoval(removeAt, given, categories)];
  const alerts = sortByTemperature(rules.filter((rule) => !isAfterwards(rule)));
  const last = alerts.findLastIndex(isRemoval);
  const kept = alerts.filter((rule, index) => index <= last || getInternalTemp(rule) === undefined);

  // Whichever comes first waits until the food is on the heat. A guided recipe sees to that by itself.
  const opener = given.find((rule) => !isAfterwards(rule));
  const usual = sound.every(isAfterwards) && !cook.guided_id ? FIRST_TEMPERATURE_START : undefined;
  const opened = kept.map((rule, index) => {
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

/** Toast ends by its shade, and food that is kept warm needs nobody. */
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

interface Facts {
  modelNumber: string;
  notificationCategories: Categories;
}

/** A cook as its appliance gets it, which then calls somebody; nothing where it can't, as it has neither a time nor a target. */
export function makeCallingCook(
  cook: Record<string, unknown>,
  { modelNumber, notificationCategories }: Facts,
): Record<string, unknown> | undefined {
  if (thermometerTypes.includes(modelNumber)) {
    return { ...cook, cooking_state_notifications: makeCallingRules(cook, notificationCategories) };
  }
  const hasEnd = smartToafTypes.includes(modelNumber) ? endsInOven(cook) : endsInCooker(cook);
  return hasEnd ? cook : undefined;
}
