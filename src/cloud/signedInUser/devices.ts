import {
  type DeviceCategory,
  DeviceModelCategoryMap,
  smartCookerTypes,
  smartToafTypes,
  thermometerTypes,
} from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { getDeviceInfo } from '@/base/catalogue/deviceInfo';
import { compareVersions } from '@/base/versions';
import type { UserDevice } from '@/cloud/rest/devices';
import { setUserAttribute } from '@/platform/analytics';
import { getCategoryId } from '@/state/device/selectors';
import type { CategoryRecord, DeviceRecord, Flag } from '@/state/device/types';

interface DeviceList {
  devices?: (Partial<UserDevice> | null | undefined)[];
  /** Categories and models in the app's own catalogue. */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** Categories as the devices service lists them. */
  categories: Record<string, CategoryRecord> | undefined;
}

/** Converts the cloud's list of the user's appliances to the app's records. */
export function generateDevices({ devices, deviceCategories, categories }: DeviceList) {
  return devices?.map((listed): DeviceRecord => {
    const { device_id, first_connected_at, model_number } = listed ?? {};
    const model = model_number ?? '';
    const category = DeviceModelCategoryMap[model] ?? '';
    return {
      ...deviceCategories[category]?.types[model],
      first_connected_at,
      device: {
        ...getDeviceInfo(listed ?? {}),
        category_uuid: getCategoryId({ deviceCategories: categories, shortCode: getShortCode(category) }),
      },
      should_bt_reconnect_from_disconnect: true,
      device_id,
    };
  });
}

/** Reports the number of appliances in each family to analytics. Returns the number of thermometers. */
function reportFamilySizes(models: readonly unknown[], prefix: 'number_of_' | 'number_of_shared_'): number {
  const count = (family: readonly unknown[]) => models.filter((model) => family.includes(model)).length;
  const thermometers = count(thermometerTypes);
  setUserAttribute(`${prefix}smart_cookers`, String(count(smartCookerTypes)));
  setUserAttribute(`${prefix}smart_thermometers`, String(thermometers));
  setUserAttribute(`${prefix}torvel_miniovens`, String(count(smartToafTypes)));
  return thermometers;
}

export function analyticsSetUserAppliances(devices: readonly { model_number?: unknown }[]): void {
  const thermometers = reportFamilySizes(
    devices.map(({ model_number }) => model_number),
    'number_of_',
  );
  // Report that there are no probes if the user has no hub. Otherwise, the number of probes is taken from the hub's
  // reports.
  if (thermometers === 0) setUserAttribute('number_of_probes', '0');
}

export function analyticsSetSharedUserAppliances(
  shares: readonly { device?: { model_number?: unknown } | null }[],
): void {
  reportFamilySizes(
    shares.map(({ device }) => device?.model_number),
    'number_of_shared_',
  );
}

interface Onboarded {
  onboardingFlag?: Flag;
  cloudStatus?: Flag;
  manifestVersion?: string;
}

/**
 * Whether to check an appliance's firmware version: right after its setup, and as long as the version is older than
 * 1.0.0.
 */
export function shouldCheckUpdate({ onboardingFlag, cloudStatus, manifestVersion }: Onboarded): boolean {
  return Boolean(cloudStatus) && (onboardingFlag === 1 || compareVersions(manifestVersion, '1.0.0') < 0);
}
