import { getRemovalTemp, TRIGGER_START_REST } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { completeAlertRules } from '@/devices/cooks/addMissingAlerts';
import { formatPercent } from '@/i18n/formatPercent';
import type {
  AlertRuleTemplate,
  CalculatorAppTree,
  ThermometerPresetSettings,
} from '@/state/calculator/types';
import { evaluateAlertRules } from '@/state/device/alertFormulas';
import type { ProbeRecord } from '@/state/device/types';
import type { ThemeType } from '@/ui/design/tokens/names';
import { getPresetStepImageUrl, getThermometerResults } from './presetResults';

/** One of the foods that are cooked with a thermometer. Each food has its own probe. */
export interface MultiPresetResult {
  /** The probe as it was when it was chosen. Undefined if it was removed, or if none was free. */
  probe?: ProbeRecord;
  /** Name that the user has given the probe for this cook only. */
  probeNickname?: string;
  /** The preset, possibly with changed settings. */
  resultNode?: CalculatorAppTree;
  /** Undefined for foods without a choice of doneness. */
  donenessNode?: CalculatorAppTree;
  /** Air temperatures above or below which the user wants an alert, in °F. */
  additionalSettings?: { ambientAlerts?: { above?: number; below?: number } };
}

export interface CookingPrepStep {
  title: string;
  description: string;
  image?: { uri: string };
}

/** Alert rules of several foods for the same moment of their cooks. */
export interface NotificationGroup {
  category: AlertRuleTemplate['notification_category'];
  values: AlertRuleTemplate[];
}

const getSettings = ({ resultNode }: MultiPresetResult) => getThermometerResults(resultNode).cook_settings;

export function getCookingPrepSteps({
  multiPresetResult: { resultNode, probe },
  theme,
}: {
  multiPresetResult: MultiPresetResult;
  theme: ThemeType;
}): CookingPrepStep[] {
  const { pre_cook_instructions: steps = [] } = getThermometerResults(resultNode);
  return steps.map(({ title = '', description = '', image }) => ({
    title,
    description,
    ...(image && {
      image: { uri: getPresetStepImageUrl({ image, theme, probeVariant: probe?.model_variant }) },
    }),
  }));
}

/**
 * Returns a food's alert rules as the hub will get them. They are sorted by temperature. Rules above the removal
 * temperature are dropped, and a missing alert for the removal is added. Formulas aren't replaced by numbers.
 */
function listRules(settings: ThermometerPresetSettings): readonly AlertRuleTemplate[] {
  const { cooking_state_notifications: templates = [], target_temp: targetTemp, remove_temp } = settings;
  const byId = new Map(templates.map((rule, index) => [String(index), rule]));
  // Leave out rules with an empty timer, which are disabled.
  const rules = [...byId].flatMap(([notification_id, rule]) =>
    'timer' in rule && !rule.timer ? [] : { ...rule, notification_id },
  );
  const removeTemp = getRemovalTemp({ removal: remove_temp, target: targetTemp });
  // Without a target temperature, return the rules unchanged. Such a preset can't be started.
  if (!removeTemp) return rules;
  const cooking_state_notifications = evaluateAlertRules(rules, { targetTemp, removeTemp });
  return completeAlertRules({ ...settings, cooking_state_notifications }, undefined).map(
    (rule) => byId.get(rule.notification_id) ?? rule,
  );
}

/** Groups the alert rules of all foods by their category and their position among the food's rules. */
export function combineNotifications(results: readonly MultiPresetResult[]): NotificationGroup[] {
  const groups = new Map<string, NotificationGroup>();
  for (const result of results) {
    for (const [index, rule] of listRules(getSettings(result)).entries()) {
      const category = rule.notification_category;
      const key = `${category}-${index}`;
      const group = groups.get(key) ?? { category, values: [] };
      group.values.push(rule);
      groups.set(key, group);
    }
  }
  return [...groups.values()];
}

const getThreshold = (rule: AlertRuleTemplate | undefined) => rule?.condition?.internal_temp?.gte;

export function areAllResultsEqual({ values }: NotificationGroup): boolean {
  const [first] = values;
  return values.every((rule) =>
    first?.timer ? rule.timer === first.timer : getThreshold(rule) === getThreshold(first),
  );
}

/**
 * Returns how far the food is on its way to the target when a rule's formula applies: "45%" if the formula begins with
 * 0.45. Empty if the formula has no number.
 */
export function getPercentFromPercentExpr(expression: string): string {
  const share = Number(/[-+]?\d*\.?\d+/.exec(expression)?.[0] ?? 0);
  return share ? formatPercent(Number((share * 100).toFixed(2))) : '';
}

/**
 * Returns the food whose preparation steps are shown for all foods. It has the most common doneness. If they all
 * differ, it is the one with the highest target temperature.
 */
export function getPresetResultsForSteps(
  results: readonly MultiPresetResult[],
): MultiPresetResult | undefined {
  const [first] = results;
  if (results.length <= 1 || !first?.donenessNode) return first;
  const targets = results.map(({ donenessNode }) => donenessNode?.data?.target_temp ?? 0);
  const counts: Record<string, number> = {};
  for (const target of targets) counts[target] = (counts[target] ?? 0) + 1;
  const highest = Math.max(...Object.values(counts));
  if (highest === 1) return results[targets.indexOf(Math.max(...targets))];
  // `Object.entries` lists integer keys in ascending order, so the lowest of equally common temperatures is used.
  const [common] = Object.entries(counts).find(([, count]) => count === highest) ?? [];
  return results.find(({ donenessNode }) => String(donenessNode?.data?.target_temp) === common);
}

/** Settings that the user can change on a food's card. */
export type PresetSettingKey = 'target_temp' | 'remove_temp' | 'rest_time';

interface SettingChange {
  key: PresetSettingKey;
  value: number;
  multiPresetResult: MultiPresetResult;
}

const hasOwnRemoval = ({ target_temp, remove_temp }: ThermometerPresetSettings) =>
  !!remove_temp && remove_temp !== target_temp;

/** Returns the food with a changed setting, and with the alert rule that depends on this setting. */
export function updateResultsSettings({ key, value, multiPresetResult }: SettingChange): MultiPresetResult {
  const { resultNode } = multiPresetResult;
  if (!resultNode) return multiPresetResult;
  const old = getSettings(multiPresetResult);
  const rules = adjustRules(old.cooking_state_notifications ?? [], old, { key, value });
  const cook_settings = {
    ...old,
    ...(key === 'target_temp' && old.remove_temp && !hasOwnRemoval(old) && { remove_temp: value }),
    [key]: value,
    ...(rules.length > 0 && { cooking_state_notifications: rules }),
  };
  const results = { ...resultNode.data?.results, cook_settings };
  return { ...multiPresetResult, resultNode: { ...resultNode, data: { ...resultNode.data, results } } };
}

function adjustRules(
  rules: readonly AlertRuleTemplate[],
  old: ThermometerPresetSettings,
  { key, value }: Pick<SettingChange, 'key' | 'value'>,
): AlertRuleTemplate[] {
  const change = (category: number, apply: (rule: AlertRuleTemplate) => AlertRuleTemplate) => {
    const index = rules.findIndex((rule) => rule.notification_category === category);
    return rules.map((rule, at) => (at === index ? apply(rule) : rule));
  };
  if (key === 'rest_time') {
    const notification_category = Category.REST_TIME_COMPLETE;
    const hasRest = rules.some((rule) => rule.notification_category === notification_category);
    if (hasRest) return change(notification_category, (rule) => ({ ...rule, timer: value }));
    // The preset has no rule for a rest, so add one.
    return value
      ? [...rules, { notification_category, timer: value, trigger_start: TRIGGER_START_REST }]
      : [...rules];
  }
  if (key === 'target_temp' && hasOwnRemoval(old)) return [...rules];
  const gte =
    key === 'remove_temp' ? getRemovalTemp({ removal: value, target: old.target_temp ?? 0 }) : value;
  return change(Category.REMOVE_FROM_HEAT, (rule) => ({
    ...rule,
    condition: { ...rule.condition, internal_temp: { ...rule.condition?.internal_temp, gte } },
  }));
}
