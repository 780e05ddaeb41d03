import { getRemovalTemp, REST_START } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { makeCallingRules } from '@/devices/cooks/callingCook';
import { formatPercent } from '@/i18n/formatPercent';
import type {
  AlertRuleTemplate,
  CalculatorAppTree,
  ThermometerPresetSettings,
} from '@/state/calculator/types';
import { workOutRules } from '@/state/device/alertFormulas';
import type { ProbeRecord } from '@/state/device/types';
import type { ThemeType } from '@/ui/design/tokens/names';
import { getPresetStepImageUrl, getThermometerResults } from './presetResults';

/** One food of a thermometer's preset cook: each has a probe of its own. */
export interface MultiPresetResult {
  /** As it was when it was chosen; none is left, or none was free. */
  probe?: ProbeRecord;
  /** For this cook only. */
  probeNickname?: string;
  /** The preset, perhaps with changed settings. */
  resultNode?: CalculatorAppTree;
  /** Some foods have no choice of it. */
  donenessNode?: CalculatorAppTree;
  /** In °F. */
  additionalSettings?: { ambientAlerts?: { above?: number; below?: number } };
}

/** A step before the cook. */
export interface CookingPrepStep {
  title: string;
  description: string;
  image?: { uri: string };
}

/** The rules of several foods that stand for the same moment of the cook. */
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
 * A food's rules as the hub will get them, which may say more or less than the preset: in the order of their temperatures, and up to the
 * call to take it off the heat. Formulas stay as they are.
 */
function listRules(settings: ThermometerPresetSettings): readonly AlertRuleTemplate[] {
  const { cooking_state_notifications: templates = [], target_temp: targetTemp, remove_temp } = settings;
  const byId = new Map(templates.map((rule, index) => [String(index), rule]));
  // A preset switches a rule off by a timer without a time.
  const rules = [...byId].flatMap(([notification_id, rule]) =>
    'timer' in rule && !rule.timer ? [] : { ...rule, notification_id },
  );
  const removeTemp = getRemovalTemp({ removal: remove_temp, target: targetTemp });
  // Such a preset can't be started.
  if (!removeTemp) return rules;
  const cooking_state_notifications = workOutRules(rules, { targetTemp, removeTemp });
  return makeCallingRules({ ...settings, cooking_state_notifications }, undefined).map(
    (rule) => byId.get(rule.notification_id) ?? rule,
  );
}

/** Groups the rules of all foods by what they say and by their place among the rules of their food. */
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

/** How far on the way to the target a formula lies: "45%" for one that begins with 0.45. Empty when it doesn't say. */
export function getPercentFromPercentExpr(expression: string): string {
  const share = Number(/[-+]?\d*\.?\d+/.exec(expression)?.[0] ?? 0);
  return share ? formatPercent(Number((share * 100).toFixed(2))) : '';
}

/** The food whose steps before the cook stand for all: of the most common doneness, else the one cooked the longest. */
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
  // A record lists whole numbers in their order: of equally common temperatures the lowest counts.
  const [common] = Object.entries(counts).find(([, count]) => count === highest) ?? [];
  return results.find(({ donenessNode }) => String(donenessNode?.data?.target_temp) === common);
}

/** The settings that a person changes on the card of a food. */
export type PresetSettingKey = 'target_temp' | 'remove_temp' | 'rest_time';

interface SettingChange {
  key: PresetSettingKey;
  value: number;
  multiPresetResult: MultiPresetResult;
}

const hasOwnRemoval = ({ target_temp, remove_temp }: ThermometerPresetSettings) =>
  !!remove_temp && remove_temp !== target_temp;

/** The food with a changed setting. The appliance's rule that depends on it follows. */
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
    // Food that needs no rest gets one because somebody wants it.
    return value
      ? [...rules, { notification_category, timer: value, trigger_start: REST_START }]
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
