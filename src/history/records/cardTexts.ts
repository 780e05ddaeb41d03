import { getDeviceName, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY, type CookingCategory } from '@/base/catalogue/cookingCategory';
import { cookingFunctions } from '@/base/catalogue/cookingFunctions';
import type { TempUnit } from '@/base/temperatureUnit';
import { isJsonString } from '@/base/text';
import { getCookerCookName } from '@/devices/cooks/cookerCook';
import { describeMethods } from '@/devices/cooks/describeMethods';
import { formatCookTime } from '@/i18n/formatCookTime';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import type { CookRecord, HistoryData } from './historyData';

/** Returns the icon for a mini oven's cook. Null for other appliances. */
export function getToafHistoryIconName({ cooking_methods: methods }: HistoryData): AnyIconName | null {
  if (!methods) return null;
  if (methods.length > 1) return 'dualCook';
  const method = methods[0]?.cooking_method;
  return method ? (cookingFunctions[method]?.icon ?? null) : 'manual';
}

interface Cook {
  cookingCategory: CookingCategory | undefined;
  data: HistoryData;
}

function getTotalTime({ cookingCategory, data }: Cook): number | undefined {
  if (cookingCategory === COOKING_CATEGORY.GUIDED_COOKING) return data.total_time;
  const methodsTime = data.cooking_methods?.reduce((sum, { cooking_time = 0 }) => sum + cooking_time, 0);
  return methodsTime || data.cooking_time;
}

/** Returns the one setting that a card shows, with its icon. */
export function getCookingSettingIconAndText({
  cookingCategory,
  data,
  modelNumber = '',
  tempUnit,
}: Cook & { modelNumber?: string; tempUnit: TempUnit | undefined }): {
  iconName: AnyIconName;
  iconText: string;
} {
  const { cooking_methods: methods, probe, target_temp } = data;
  const shade = methods?.[0]?.shade_level;
  if (shade !== undefined) {
    return { iconName: 'toast', iconText: i18n.t('ovenProgress.shade', { shadeLevel: shade + 1 }) };
  }
  const format = (temp: number | undefined) => (temp ? formatTemperature({ temp, tempUnit }) : '');
  if (methods && probe?.target_temp) {
    return { iconName: 'thermometer', iconText: format(probe.target_temp) };
  }
  const isGuided = cookingCategory === COOKING_CATEGORY.GUIDED_COOKING;
  return isGuided || !thermometerTypes.includes(modelNumber)
    ? { iconName: 'time', iconText: formatCookTime(getTotalTime({ cookingCategory, data })) }
    : { iconName: 'temperature', iconText: format(target_temp) };
}

/** Returns the cook's name. Manual cooks of a cooker are named after their method, so that name is translated. */
export function getCookName({ name, cooking_method: cookingMethod }: HistoryData): string | undefined {
  const isMethod = cookingMethod !== undefined && name === getCookerCookName(cookingMethod);
  return isMethod ? i18n.t('screens:cookingHistory.cookingMethodValue', { cookingMethod }) : name;
}

/** Returns a text such as "Steak (Medium Rare)". The descriptions of presets are JSON and therefore left out. */
export const withDescription = (name: string, { description }: HistoryData): string =>
  description && !isJsonString(description) ? `${name} (${description})` : name;

export function getHistoryCardDescription({ cookingCategory, data }: Cook): string {
  const { cooking_methods: methods } = data;
  const name = getCookName(data);
  if (!name && methods) return describeMethods(methods);
  if (!name && cookingCategory !== COOKING_CATEGORY.MANUAL) return '';
  return withDescription(name || i18n.t('screens:cookingHistory.manual'), data);
}

/** Returns the names of the cook's appliances, one of each kind. */
export function getHistoryDeviceName({
  cookingCategory,
  data,
  modelNumber,
}: Cook & { modelNumber: string }): string {
  const devices = data.devices ?? [];
  if (cookingCategory !== COOKING_CATEGORY.GUIDED_COOKING || devices.length === 0) {
    return getDeviceName(modelNumber);
  }
  const kinds = new Map<string | undefined, string>();
  for (const { category_id, name = '' } of devices) {
    if (!kinds.has(category_id)) kinds.set(category_id, name);
  }
  return [...kinds.values()].join(' ').trim();
}

/** Returns the models that a cook used. A recipe may use several appliances, and its record lists them. */
export function getModelNumbers({ type, model_number, data }: CookRecord): string[] {
  if (model_number) return [model_number];
  return type === COOKING_CATEGORY.GUIDED_COOKING
    ? (data.devices ?? []).flatMap(({ model_number: model }) => model ?? [])
    : [];
}

export const getModelNumber = (record: CookRecord): string => getModelNumbers(record)[0] ?? '';
