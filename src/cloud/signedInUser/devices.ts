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
  /** The app's own catalogue. */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** The devices service's categories. */
  categories: Record<string, CategoryRecord> | undefined;
}

/** The records of the user's appliances from the cloud's list. */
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

/** Says how many appliances of each family there are, and gives the number of thermometers. */
function tellFamilySizes(models: readonly unknown[], prefix: 'number_of_' | 'number_of_shared_'): number {
  const count = (family: readonly unknown[]) => models.filter((model) => family.includes(model)).length;
  const thermometers = count(thermometerTypes);
  setUserAttribute(`${prefix}smart_cookers`, String(count(smartCookerTypes)));
  setUserAttribute(`${prefix}smart_thermometers`, String(thermometers));
  setUserAttribute(`${prefix}torvel_miniovens`, String(count(smartToafTypes)));
  return thermometers;
}

/** Of the appliances that the user owns. */
export function analyticsSetUserAppliances(devices: readonly { model_number?: unknown }[]): void {
  const thermometers = tellFamilySizes(
    devices.map(({ model_number }) => model_number),
    'number_of_',
  );
  // Hubs report their probes themselves.
  if (thermometers === 0) setUserAttribute('number_of_probes', '0');
}

/** Of the appliances that others share with the user. */
export function analyticsSetSharedUserAppliances(
  shares: readonly { device?: { model_number?: unknown } | null }[],
): void {
  tellFamilySizes(
    shares.map(({ device }) => device?.model_number),
    'number_of_shared_',
  );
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
