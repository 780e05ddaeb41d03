import {
  type DeviceCategory,
  DeviceModelCategoryMap,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
  smartCookerTypes,
  smartToafTypes,
  thermometerTypes,
} from '@/base/catalogue/appliances';
import { compareVersions } from '@/base/versions';
import type { UserDevice } from '@/cloud/rest/devices';
import { setUserAttribute } from '@/platform/analytics';
import { getCategoryId } from '@/state/device/selectors';
import type { CategoryRecord, DeviceRecord, Flag } from '@/state/device/types';

interface DeviceList {
  devices?: (Partial<UserDevice> | null | undefined)[];
  /** The app's own catalogue. */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** The devices service's categories. */
  categories: Record<string, CategoryRecord> | undefined;
}

const SHORT_CODES: Readonly<Record<string, string | undefined>> = {
  [SMART_COOKER_CATEGORY]: 'SC',
  [SMART_THERMOMETER_CATEGORY]: 'ST',
  [SMART_TOAF_CATEGORY]: 'SO',
};

/** The records of the user's appliances from the cloud's list. */
export function generateDevices({ devices, deviceCategories, categories }: DeviceList) {
  return devices?.map((listed): DeviceRecord => {
    const { device_id, first_connected_at, model_number, ...device } = listed ?? {};
    const model = model_number ?? '';
    const category = DeviceModelCategoryMap[model] ?? '';
    return {
      ...deviceCategories[category]?.types[model],
      first_connected_at,
      device: {
        hw_version: device.hw_version,
        manifest_version: device.manifest_version,
        esp_rev: device.esp_version,
        model_number,
        model_variant: device.model_variant,
        serial_number: device.serial_number,
        device_name: device.name,
        category_uuid: getCategoryId({ deviceCategories: categories, shortCode: SHORT_CODES[category] }),
      },
      should_bt_reconnect_from_disconnect: true,
      device_id,
    };
  });
}

/** Says how many appliances of each family the user has. */
export function analyticsSetUserAppliances(devices: readonly { model_number?: unknown }[]): void {
  const count = (models: readonly string[]) =>
    devices.filter(({ model_number }) => models.includes(String(model_number))).length;
  const thermometers = count(thermometerTypes);
  setUserAttribute('number_of_smart_cookers', String(count(smartCookerTypes)));
  setUserAttribute('number_of_smart_thermometers', String(thermometers));
  setUserAttribute('number_of_torvel_miniovens', String(count(smartToafTypes)));
  // Hubs report their probes themselves.
  if (thermometers === 0) setUserAttribute('number_of_probes', '0');
}

interface Onboarded {
  onboardingFlag?: Flag;
  cloudStatus?: Flag;
  manifestVersion?: string;
}

/** Whether an appliance's firmware is looked up: right after it was set up, and while it is older than the first release. */
export function shouldCheckUpdate({ onboardingFlag, cloudStatus, manifestVersion }: Onboarded): boolean {
  return Boolean(cloudStatus) && (onboardingFlag === 1 || compareVersions(manifestVersion, '1.0.0') < 0);
}
