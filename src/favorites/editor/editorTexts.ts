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

interface PrimaryButtonState {
  variant: ScreenVariantEnum;
  /** Whether a cook is starting. */
  isLoading: boolean;
  /** Appliance that will cook the favourite. Undefined if the user has yet to choose one. */
  deviceName: string | undefined;
}

export function getPrimaryButtonData({ variant, isLoading, deviceName }: PrimaryButtonState) {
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

interface DeviceChoice {
  deviceId: string | undefined;
  selectedDevice?: DeviceRecord;
  singleAvailableDevice: string | undefined;
  uniqueDevices: DeviceMap;
}

/**
 * Returns the name of the appliance that will cook a favourite. Empty if the user has to choose one, for example a
 * thermometer's probe.
 */
export function getFavoriteDeviceName({
  deviceId,
  selectedDevice,
  singleAvailableDevice,
  uniqueDevices,
}: DeviceChoice): string {
  if (selectedDevice) return getApplianceName(selectedDevice);
  if (deviceId) return getApplianceName(uniqueDevices[deviceId] ?? {});
  const single = uniqueDevices[singleAvailableDevice ?? ''] ?? {};
  return thermometerTypes.includes(single.device?.model_number ?? '') ? '' : getApplianceName(single);
}

/** Returns the choices that led to a preset, as pairs of a section's name and the choice in it. */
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

/**
 * Returns a favourite's temperatures and its rest time. The rest time comes from its alert rule, because the
 * favourite's own field may be in minutes or in seconds.
 */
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

/** Returns a favourite's settings as one line of text. */
export function getFavoriteSummary({ data, modelNumber, tempUnit }: Shown): string {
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
