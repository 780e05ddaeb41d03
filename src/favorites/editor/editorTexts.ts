import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import type { TempUnit } from '@/base/temperatureUnit';
import { isJsonString } from '@/base/text';
import { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import type { SetTempParams } from '@/devices/cooks/alertRules';
import { getCookerManualDescription } from '@/devices/cooks/cookerDescription';
import { describeMethods } from '@/devices/cooks/describeMethods';
import { getThermometerManualDescription } from '@/devices/cooks/thermometerCook';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';
import { getApplianceName } from '@/state/device/selectors';
import type { DeviceMap, DeviceRecord } from '@/state/device/types';
import { isNotificationExist, parseCookingStateNotifications } from '@/state/process/readAlertRules';
import type { FavoriteData } from './editorParams';

const getText = () => i18n.bind('components', 'saveFavorite');

interface PrimaryQuestion {
  variant: ScreenVariantEnum;
  /** A thermometer's cook is about to start. */
  isLoading: boolean;
  /** The appliance that it will be. */
  deviceName: string | undefined;
}

export function getPrimaryButtonData({ variant, isLoading, deviceName }: PrimaryQuestion) {
  const t = getText();
  if (deviceName || variant === ScreenVariantEnum.Device) {
    return { text: t('runOn', { deviceName: deviceName ?? '' }), disabled: false };
  }
  return { text: t(isLoading ? 'starting' : 'selectAndSetAppliance'), disabled: isLoading };
}

export function getSecondaryButtonData(isSaving: boolean, isSaved: boolean, hasChanges: boolean) {
  const t = getText();
  if (isSaving) return { text: t('savingChanges'), loading: true, disabled: true };
  if (isSaved) return { text: t('saved'), loading: false, disabled: true };
  return { text: t('saveChanges'), loading: false, disabled: !hasChanges };
}

interface DeviceQuestion {
  deviceId: string | undefined;
  selectedDevice?: DeviceRecord;
  singleAvailableDevice: string | undefined;
  uniqueDevices: DeviceMap;
}

/** The appliance that a favourite is about; empty where somebody has to choose one, as a thermometer's probe. */
export function getFavoriteDeviceName({
  deviceId,
  selectedDevice,
  singleAvailableDevice,
  uniqueDevices,
}: DeviceQuestion): string {
  if (selectedDevice) return getApplianceName(selectedDevice);
  if (deviceId) return getApplianceName(uniqueDevices[deviceId] ?? {});
  const single = uniqueDevices[singleAvailableDevice ?? ''] ?? {};
  return thermometerTypes.includes(single.device?.model_number ?? '') ? '' : getApplianceName(single);
}

/** The choices that led to a preset: pairs of a section's name and what was chosen there. */
function readDescription(description: unknown): [section: string, choice: string][] {
  if (typeof description !== 'string' || !isJsonString(description)) return [];
  const entries: unknown = JSON.parse(description);
  if (!Array.isArray(entries)) return [];
  return entries.map((entry) => {
    const [section = '', choice = ''] = String(entry).split(':');
    return [section, choice];
  });
}

export const getPresetDescription = (description: unknown): string =>
  readDescription(description)
    .map(([, choice]) => choice)
    .join(' • ');

export const getThermometerCookingAppliance = (description: unknown): string =>
  readDescription(description).find(([section]) => section === 'Cooking Appliance')?.[1] ?? '';

/** The rest is read from its rule: beside it, some favourites have its minutes and others its seconds. */
export function convertFavoritesToSetTempParams({
  target_temp,
  remove_temp,
  notifications,
}: FavoriteData): SetTempParams {
  const { restTime } = parseCookingStateNotifications(notifications);
  return {
    targetTemp: target_temp || 0,
    removeTemp: remove_temp,
    restTime: restTime && restTime / 60,
    hasFlipNotification: isNotificationExist({
      notificationCategory: NOTIFICATION_CATEGORY_NUM.FLIP_FOOD,
      notifications,
    }),
  };
}

interface Shown {
  data: FavoriteData;
  modelNumber: string;
  tempUnit: TempUnit | undefined;
}

/** The settings in one line. */
export function getSummary({ data, modelNumber, tempUnit }: Shown): string {
  const preset = getPresetDescription(data.description);
  if (preset) return preset;
  if (data.cooking_methods) return describeMethods(data.cooking_methods);
  if (smartCookerTypes.includes(modelNumber)) return getCookerManualDescription(data, tempUnit);
  if (!thermometerTypes.includes(modelNumber)) return '';
  return getThermometerManualDescription({ setTempParams: convertFavoritesToSetTempParams(data), tempUnit });
}

export function getFavoriteSubtitle({ data, modelNumber, tempUnit }: Shown): string {
  if (smartCookerTypes.includes(modelNumber)) {
    return getText()('cookingMethodValue', { cookingMethod: data.cooking_method ?? 0 });
  }
  if (!thermometerTypes.includes(modelNumber)) return '';
  const target = formatTemperature({ temp: data.target_temp ?? 0, tempUnit });
  return (
    getThermometerCookingAppliance(data.description) ||
    (data.doneness ? `${data.doneness} ${target}` : target)
  );
}
