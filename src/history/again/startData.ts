import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import {
  type FeatureCheck,
  FeatureCompatibilityNameEnum,
  isFeatureSupported,
} from '@/base/catalogue/features';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { omitUnset } from '@/base/omitUnset';
import { randomNumber, randomText, randomUuid } from '@/base/randomIds';
import { convertIosSmartPunctuation } from '@/base/text';
import { type MultiPresetResult, updateResultsSettings } from '@/cooking/presets/multiPresets';
import { getCookingPayload } from '@/cooking/presets/thermometer/cookingPayload';
import { adjustRemovalTemp } from '@/devices/cooks/adjustRemovalTemp';
import { withNewIds } from '@/devices/cooks/alertRules';
import { handlePreheat, pickCookerSettings } from '@/devices/cooks/cookerCook';
import type { CookRecord, HistoryData } from '@/history/records/historyData';
import { getRuleTemplates } from '@/history/records/ruleTemplates';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { evaluateAlertRules } from '@/state/device/alertFormulas';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord, ProbeRecord } from '@/state/device/types';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';

/**
 * Returns only these fields of a past cook, without undefined ones. The record also contains data that must not be sent
 * to an appliance, such as the past cook's session ID.
 */
const pick = (data: HistoryData, fields: readonly string[]) =>
  omitUnset(Object.fromEntries(fields.map((field) => [field, data[field]])));

/**
 * Returns the reference to the preset that a past cook was started from. The new cook's record gets the same reference.
 */
export const getPresetReference = ({ preset, result_node_id, selected_node_ids }: HistoryData) =>
  preset ? { preset } : omitUnset({ result_node_id, selected_node_ids });

interface CookerContext extends Omit<FeatureCheck, 'feature'> {
  /** Tells the cloud which user gets the cook's notifications. */
  notification: string;
}

/**
 * Returns the data that starts a cook on a cooker. The past cook's delay is left out. `command` is also the ID of the
 * request.
 */
export function getCookerStartData({ type, data }: CookRecord, { notification, ...facts }: CookerContext) {
  const hasUuid = isFeatureSupported({ feature: FeatureCompatibilityNameEnum.SessionUuid, ...facts });
  return {
    ...handlePreheat(pickCookerSettings(data), facts),
    name: convertIosSmartPunctuation(data.name ?? ''),
    delay_time: 0,
    category: type ?? COOKING_CATEGORY.MANUAL,
    id: randomText(20),
    session_id: hasUuid ? randomUuid() : randomNumber(),
    command: randomNumber(),
    notification,
  };
}

/**
 * Fields that are copied from the past cook. The hub ignores some of them, but the new cook's record needs them, so
 * that the new cook can be repeated, too.
 */
const thermometerFields = [
  'name',
  'icon',
  'description',
  'probe_nickname',
  'estimated_cooking_time',
  'remove_temp',
  'rest_time',
];

interface Food {
  deviceId: string;
  probe: ProbeRecord & { address: string };
  /** Current temperature of the food, in °F. */
  initialTemp: number | undefined;
  notificationCategories: readonly NotificationCategoryRecord[] | undefined;
  hasAmbientAlerts: boolean;
  /** The cook's preset. Undefined if it isn't available. */
  presetNode: CalculatorAppTree | undefined;
}

/** Returns the preset's alert rules, adapted to the temperatures that were chosen for the cook. */
function getPresetRules({ data }: CookRecord, { presetNode: resultNode, ...food }: Food) {
  const removeTemp = data.remove_temp as number | undefined;
  const chosen = { target_temp: data.target_temp, remove_temp: removeTemp, rest_time: data.rest_time };
  const preset = Object.entries(omitUnset(chosen)).reduce<MultiPresetResult>(
    (multiPresetResult, [key, value]) =>
      updateResultsSettings({ key: key as keyof typeof chosen, value, multiPresetResult }),
    { resultNode, probe: food.probe },
  );
  const payload = getCookingPayload({ ...food, multiPresetResult: preset, selectedNodes: [] });
  return payload.data.cooking_state_notifications;
}

function getRules(record: CookRecord, food: Food): readonly Partial<CookingStateNotification>[] {
  if (food.presetNode) return getPresetRules(record, food) ?? [];
  const targetTemp = record.data.target_temp;
  return evaluateAlertRules(getRuleTemplates(record.data), { initialTemp: food.initialTemp, targetTemp });
}

const ambientRules: readonly unknown[] = [Category.AMBIENT_RISE, Category.AMBIENT_DROP];

/**
 * Returns the past cook with another target temperature. The food comes off the heat as many degrees below the target
 * as before.
 */
export function withTarget({ data, ...record }: CookRecord, newTarget: number): CookRecord {
  const { target_temp: target = newTarget, cooking_state_notifications: rules = [] } = data;
  const removal = parseCookingStateNotifications(rules).removeTemp ?? target;
  const gte = adjustRemovalTemp({ target, newTarget, removal, isAdjusted: true }) ?? newTarget;
  const moved = rules.map((rule) =>
    rule.notification_category === Category.REMOVE_FROM_HEAT
      ? { ...rule, condition: { internal_temp: { gte } } }
      : rule,
  );
  const changes = { target_temp: newTarget, remove_temp: gte, cooking_state_notifications: moved };
  return { ...record, data: { ...data, ...changes } };
}

export function getThermometerStartData(record: CookRecord, food: Food) {
  const { data } = record;
  const sessionRules = (data.session_notifications ?? []).filter(
    (rule) => food.hasAmbientAlerts || !ambientRules.includes(rule.notification_category),
  );
  return {
    deviceId: food.deviceId,
    requestId: randomNumber(),
    historyData: { ...getPresetReference(data), ...pick(data, historyFields) },
    data: {
      ...pick(data, thermometerFields),
      cooking_category: record.type ?? COOKING_CATEGORY.MANUAL,
      target_temp: data.target_temp,
      probe_address: food.probe.address,
      cooking_state_notifications: withNewIds(getRules(record, food)),
      session_notifications: withNewIds(sessionRules),
    },
  };
}

/** Fields for the history's record of a cook that was started from a preset. They aren't sent to the appliance. */
const historyFields = ['cooking_appliance_name', 'cooking_appliance_icon', 'cooking_time', 'total_time'];
