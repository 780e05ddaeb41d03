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
 * "Brisket (Probe 2)", as two probes may have one name. One that has no other name is "Probe 2". Those of several hubs have the same numbers:
 * with the hub's name they are "Brisket (Probe 2, Smoker)" and "Probe 2 (Smoker)".
 */
export function getProbeTitle(probe: ProbeRecord | undefined, hubName?: string): string | undefined {
  if (!probe) return undefined;
  const { number } = probe;
  const shortName = i18n.t('common:deviceShortName.ST');
  const name = probe.name || shortName;
  const numbered = `${shortName} ${number}`;
  // Until somebody names it, it has an English name also on a French phone.
  const isUnnamed = name === numbered || name === `Probe ${number}`;
  const details = [isUnnamed || number === undefined ? undefined : numbered, hubName].filter(Boolean);
  const title = isUnnamed ? numbered : name;
  return details.length > 0 ? `${title} (${details.join(', ')})` : title;
}

/** A probe as its hub's alerts name it. */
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

/** What a probe's warning says; nothing for one that isn't a probe's. */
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

/** What a hub says of its battery, or of a probe that no cook uses. */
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

/** What a limit of the air around the food says. */
export function getSessionNotificationContent(
  { notification_category, description = '' }: CookingStateNotification,
  probeTitle: string | undefined,
): NoticeText | undefined {
  if (!probeTitle || !AMBIENT.includes(notification_category)) return undefined;
  const t = i18n.bind('components', 'thermometer');
  return { title: t('ambientAlertTitle'), body: t('ambientAlertDescription', { probeTitle, description }) };
}

/** Which texts tell of the steps of a cook, by where it came from. */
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
  /** Where the cook came from. */
  category: CookingCategory | undefined;
  /** "pre" announces the step, "during" says that it is time. */
  cookingStage: 'pre' | 'during';
  probeTitle?: string;
}

/** What a step of a cook says. Taking food from the heat is the one thing that can't wait. */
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
  const what = description || name;
  return {
    title: template ? t(`${cookingStage}Title`, { context: template }) : name,
    body: probeTitle ? t(cookingStage, { probeTitle, description: what }) : what,
    isCritical: isDuring && notificationCategory === Category.REMOVE_FROM_HEAT,
  };
}
