import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { BatterySystemAlerts, ProbeSystemAlerts, SystemComponents } from '@/base/catalogue/statusCodes';
import { i18n } from '@/i18n/i18n';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { probeHubNameSelector } from '@/state/device/docks';
import { probeSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import type { ApplianceAlert } from '@/state/globalError/types';
import type { RootState } from '@/state/slices';

export interface NoticeText {
  title: string;
  body: string;
}

/**
 * Returns a probe's name for notifications. It contains the number because names may repeat, and the hub's name if
 * there are several hubs:
 * - named probe: "Brisket (Probe 2)" or "Brisket (Probe 2, Smoker)"
 * - unnamed probe: "Probe 2" or "Probe 2 (Smoker)"
 */
export function getProbeTitle(probe: ProbeRecord | undefined, hubName?: string): string | undefined {
  if (!probe) return undefined;
  const { number } = probe;
  const shortName = i18n.t('common:deviceShortName.ST');
  const name = probe.name || shortName;
  const numbered = `${shortName} ${number}`;
  // Compare with the English default name, too: probes keep it on a phone in another language.
  const isUnnamed = name === numbered || name === `Probe ${number}`;
  const details = [isUnnamed || number === undefined ? undefined : numbered, hubName].filter(Boolean);
  const title = isUnnamed ? numbered : name;
  return details.length > 0 ? `${title} (${details.join(', ')})` : title;
}

export const probeTitleSelector = (
  state: RootState,
  props: Parameters<typeof probeHubNameSelector>[1],
): string | undefined => getProbeTitle(probeSelector(state, props), probeHubNameSelector(state, props));

const describedWarnings: readonly (number | undefined)[] = [
  OPERATING_WARNING.SENSOR_ERROR,
  OPERATING_WARNING.SENSOR_OVERHEAT,
  OPERATING_WARNING.LOW_PROBE_BATTERY,
  OPERATING_WARNING.IMPROPER_PROBE_INSERTION,
];

/** Returns the text for a probe's warning. Undefined for any other warning. */
export function getWarningNotificationContent(
  probeTitle: string | undefined,
  operatingWarning: number | undefined,
): NoticeText | undefined {
  if (!probeTitle) return undefined;
  const t = i18n.bind('components', 'thermometer');
  const title = () => t('operatingWarningTitle', { operatingWarning });
  if (operatingWarning === OPERATING_WARNING.SENSOR_LOST_COMM) {
    return { title: title(), body: t('probeDisconnectedDescription', { probeTitle }) };
  }
  if (!describedWarnings.includes(operatingWarning)) return undefined;
  return { title: title(), body: t('operatingWarningDescription', { operatingWarning, probeTitle }) };
}

const warningOfProbeAlert: Readonly<Record<number, number | undefined>> = {
  [ProbeSystemAlerts.PROBE_OVERHEAT]: OPERATING_WARNING.SENSOR_OVERHEAT,
  [ProbeSystemAlerts.PROBE_SENSOR_ERROR]: OPERATING_WARNING.SENSOR_ERROR,
};

/** Returns the text for a hub's alert about its battery, or about a probe without a cook. */
export function getSystemAlertNotificationContent(
  { system_component, system_alert = 0, battery, probe }: ApplianceAlert,
  { hubTitle, probeTitle }: { hubTitle: string | undefined; probeTitle: string | undefined },
): NoticeText | undefined {
  if (system_component === SystemComponents.PROBE && probe) {
    return getWarningNotificationContent(probeTitle, warningOfProbeAlert[system_alert]);
  }
  const isBatteryLow =
    system_component === SystemComponents.BATTERY && system_alert === BatterySystemAlerts.BATTERY_LOW;
  if (!isBatteryLow || !battery || !hubTitle) return undefined;
  const t = i18n.bind('components', 'thermometer');
  return { title: t('hubBatteryLowTitle'), body: t('hubBatteryLowDescription', { hubTitle }) };
}

const AMBIENT: readonly unknown[] = [Category.AMBIENT_RISE, Category.AMBIENT_DROP];

/** Returns the text of the alert for air around the food that is too hot or too cold. */
export function getSessionNotificationContent(
  { notification_category, description = '' }: CookingStateNotification,
  probeTitle: string | undefined,
): NoticeText | undefined {
  if (!probeTitle || !AMBIENT.includes(notification_category)) return undefined;
  const t = i18n.bind('components', 'thermometer');
  return { title: t('ambientAlertTitle'), body: t('ambientAlertDescription', { probeTitle, description }) };
}

/** Group of texts for the steps of a cook, keyed by the cook's origin. */
const templates: Readonly<Record<CookingCategory, 'cook' | 'recipe'>> = {
  [COOKING_CATEGORY.PRESET]: 'cook',
  [COOKING_CATEGORY.FAVORITE]: 'cook',
  [COOKING_CATEGORY.MANUAL]: 'cook',
  [COOKING_CATEGORY.CALCULATOR]: 'cook',
  [COOKING_CATEGORY.GUIDED_COOKING]: 'recipe',
};

interface StepAlert {
  description?: string;
  notificationCategory: number | string | undefined;
  /** Origin of the cook, for example a preset. */
  category: CookingCategory | undefined;
  /** "pre" announces the step, "during" says that it is due. */
  cookingStage: 'pre' | 'during';
  probeTitle?: string;
}

/** Returns the text for a step of a cook. Only removing food from the heat is critical. */
export function getTriggeredNotificationString({
  description = '',
  notificationCategory,
  category,
  cookingStage,
  probeTitle,
}: StepAlert): NoticeText & { isCritical: boolean } {
  const t = i18n.bind('components', 'thermometer.step');
  const isDuring = cookingStage === 'during';
  const template = category === undefined ? undefined : templates[category];
  if (isDuring && template === 'cook' && notificationCategory === Category.REST_TIME_COMPLETE) {
    const description = t('rest');
    const body = probeTitle ? t('during', { probeTitle, description }) : description;
    return { title: t('restTitle'), body, isCritical: false };
  }
  const nameKey = `common:notificationCategory.${notificationCategory}`;
  const name = i18n.exists(nameKey) ? i18n.t(nameKey) : t('unnamed');
  const instruction = description || name;
  return {
    title: template ? t(`${cookingStage}Title`, { context: template }) : name,
    body: probeTitle ? t(cookingStage, { probeTitle, description: instruction }) : instruction,
    isCritical: isDuring && notificationCategory === Category.REMOVE_FROM_HEAT,
  };
}
