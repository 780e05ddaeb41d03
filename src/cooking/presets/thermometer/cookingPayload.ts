/*
 * Turns a food that was configured from a preset into the request that starts its cook on a hub.
 * getCookingPayload merges the preset's settings with the user's choices, and takes the alert
 * rules and the history entry from two helpers that read the same food. Formulas in the preset's
 * rules are evaluated here, with the temperatures at the time of the call, so the payload has to
 * be built anew for each start. A separate check compares the battery level with the longest of
 * several cooks.
 */
import { hasEnoughBattery } from '@/base/catalogue/battery';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { omitUnset } from '@/base/omitUnset';
import { randomNumber } from '@/base/randomIds';
import { generateSessionNotifications } from '@/devices/cooks/alertRules';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { evaluateAlertRules } from '@/state/device/alertFormulas';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord } from '@/state/device/types';
import type { ProcessInstructions } from '@/state/process/types';
import type { MultiPresetResult } from '../multiPresets';
import { getFullNotificationData } from '../presetAlertRules';
import { getThermometerResults } from '../presetResults';
import { selectedNodesFoodPath } from '../treePaths';

/**
 * Everything that getRules and getHistoryData need, so that getCookingPayload can hand its
 * argument on unchanged.
 */
interface Food {
  deviceId: string;
  multiPresetResult: MultiPresetResult;
  /** Current temperature of the probe, in °F. */
  initialTemp: number | undefined;
  /**
   * Supplies the texts and audio clips of the alerts. Rules whose category isn't listed are still
   * sent, without these texts.
   */
  notificationCategories: readonly NotificationCategoryRecord[] | undefined;
  /** The choices that led to the preset. */
  selectedNodes: readonly CalculatorAppTree[];
}

/** Returns the hub's alert rules for a food. The preset's formulas are replaced by numbers. */
function getRules({
  multiPresetResult: { resultNode, probe },
  initialTemp,
  notificationCategories,
}: Food): CookingStateNotification[] {
  const settings = getThermometerResults(resultNode).cook_settings;
  const { cooking_state_notifications: templates = [], target_temp, remove_temp } = settings;
  // Use the target if the preset has no removal temperature. Formulas would otherwise calculate with 0, and their
  // alerts would fire at once.
  const removeTemp = getRemovalTemp({ removal: remove_temp, target: target_temp });
  // For example, a start at 40, a target of 140 and no removal temperature give 40, 140 and 140. A
  // formula for halfway to the removal temperature then yields 90.
  const temperatures = { initialTemp, targetTemp: target_temp, removeTemp };
  const rules = getFullNotificationData({
    // Leave out rules with an empty timer, which are disabled.
    notifications: templates.filter((rule) => !('timer' in rule) || rule.timer),
    notificationCategories,
    probeNumber: probe?.number,
    isThermometer: true,
  });
  // The id is kept apart from omitUnset, so that each rule has this key whatever happens to its
  // optional fields.
  return evaluateAlertRules(rules, temperatures).map(({ notification_id, ...rule }) => ({
    notification_id,
    ...omitUnset(rule),
  }));
}

/**
 * Missing times count as 0, so the total stays a number: 1200 seconds of cooking without a rest
 * give 1200, and with a rest of 300 they give 1500.
 */
function getHistoryData({ multiPresetResult: { resultNode }, selectedNodes }: Food) {
  const { estimated_cooking_time: cookingTime = 0, rest_time: restTime = 0 } =
    getThermometerResults(resultNode).cook_settings;
  // A food may have no result node. Its history entry then has empty strings instead of missing
  // fields.
  const { path = '', version = '', calculator_type = '' } = resultNode ?? {};
  // Without an appliance among the choices, the spread below adds neither of its two keys.
  const appliance = selectedNodes.find(({ section_key }) => section_key === 'cooking_appliance');
  const food_path = selectedNodesFoodPath(selectedNodes);
  const preset: ProcessInstructions['preset'] = { path, food_path, version, calculator_type };
  return {
    preset,
    ...(appliance && {
      cooking_appliance_name: appliance.name,
      cooking_appliance_icon: appliance.icon,
    }),
    cooking_time: cookingTime,
    total_time: cookingTime + restTime,
  };
}

/** Returns the data that starts a food's cook with its probe. */
export function getCookingPayload(food: Food) {
  const { deviceId, multiPresetResult, notificationCategories } = food;
  const { resultNode, donenessNode, probe, probeNickname, additionalSettings } = multiPresetResult;
  const { name, icon, cook_settings } = getThermometerResults(resultNode);
  // The templates still contain formulas. They are taken out here, and getRules delivers the
  // evaluated list under the same key.
  const { cooking_state_notifications: _, ...settings } = cook_settings;
  // A limit that isn't set becomes 0, which creates no alert: with only `above: 400`, there is a
  // single rule for temperatures over 400.
  const { above = 0, below = 0 } = additionalSettings?.ambientAlerts ?? {};
  // The order of the spreads matters: the doneness comes after the settings, so its name wins over
  // the preset's description. An empty nickname is treated as unset.
  return {
    deviceId,
    requestId: randomNumber(),
    historyData: getHistoryData(food),
    data: omitUnset({
      name,
      icon,
      ...settings,
      ...(donenessNode && { description: donenessNode.name }),
      probe_address: probe?.address,
      probe_nickname: probeNickname || undefined,
      cooking_category: COOKING_CATEGORY.CALCULATOR,
      cooking_state_notifications: getRules(food),
      session_notifications: generateSessionNotifications({
        setTempData: { ambientRise: above, ambientDrop: below },
        notificationCategories,
      }),
    }),
  };
}

/** Whether the hub's battery lasts for the longest cook. */
export function hubHasEnoughBattery(results: readonly MultiPresetResult[], batteryLevel: number): boolean {
  const times = results.map(
    ({ resultNode }) => getThermometerResults(resultNode).cook_settings.estimated_cooking_time ?? 0,
  );
  // The 0 covers an empty list, for which Math.max would return -Infinity. For cooks of 1200 and
  // 28800 seconds, 28800 is checked.
  return hasEnoughBattery({ batteryLevel, cookingTime: Math.max(0, ...times), type: 'hub' });
}
