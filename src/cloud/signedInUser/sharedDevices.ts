import { select } from 'typed-redux-saga';
import type { DeviceCategory } from '@/base/catalogue/appliances';
import { getDeviceInfo } from '@/base/catalogue/deviceInfo';
import { workerLog } from '@/base/log';
import type { SharedDevicesDevice } from '@/cloud/graphql/documents/sharingTypes';
import { displayedPendingSharedDeviceIdsSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';

interface SharedAppliance {
  device: SharedDevicesDevice;
  /** Categories and models in the app's own catalogue. */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** Role that the owner has given to the user. */
  role: string | undefined;
}

export function generateSharedDevice({ device, deviceCategories, role }: SharedAppliance): DeviceRecord {
  const { model, device_id } = device;
  // Only look for a category if the model is known. Otherwise, the dehydrator's category would match, because it has no
  // `category_id`.
  const category =
    model && Object.values(deviceCategories).find((entry) => entry?.category_id === model.category_id);
  return {
    ...(model && category?.types[model.model_number]),
    device_id,
    // Id of the category under which the supported features are listed.
    device: { ...getDeviceInfo(device), category_uuid: model?.category_id },
    should_bt_reconnect_from_disconnect: true,
    role,
  };
}

/** Whether any pending invitation is new to the user. Always true if no invitation has been shown yet. */
export function* shouldDisplayPendingSharedDevice(sharedDeviceIds: readonly string[]) {
  try {
    const displayed = yield* select(displayedPendingSharedDeviceIdsSelector);
    return displayed.length === 0 || sharedDeviceIds.some((id) => !displayed.includes(id));
  } catch (error) {
    workerLog.error('shouldDisplayPendingSharedDevice error', error);
    return false;
  }
}
