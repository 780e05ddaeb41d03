import type { DeviceCategory } from '@/base/catalogue/appliances';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import { getCategoryId } from '@/state/device/selectors';
import type { CategoryRecord, DeviceRecord } from '@/state/device/types';

interface Discovered {
  peripheral: DiscoveredPeripheral;
  /** The categories of appliances that the app itself contains, keyed by ID. */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** The categories that the devices service has returned. */
  categories: Record<string, CategoryRecord> | undefined;
  modelNumber?: string;
}

/** Returns the first record of a discovered appliance, from its advertisement and the catalogue. */
export function generateDevice({
  peripheral,
  deviceCategories,
  categories,
  modelNumber = '',
}: Discovered): DeviceRecord {
  const { category_id, device_type, has_display, registered, onboarding, device_id, is_defer_wifi_onboard } =
    peripheral.advertisingData ?? {};
  const model_number = device_type || modelNumber;
  const advertised = {
    has_display,
    registered,
    onboarding,
    device_id,
    ...(peripheral.name && { name: peripheral.name }),
    peripheral,
    is_defer_wifi_onboard,
  };
  if (!category_id) return { ...advertised, device: { model_number } };
  const category_uuid = getCategoryId({
    deviceCategories: categories,
    shortCode: DeviceCategoryShortCodeMap[category_id],
  });
  return {
    ...deviceCategories[category_id]?.types[modelNumber || model_number],
    ...advertised,
    device: { category_uuid, model_number },
  };
}
