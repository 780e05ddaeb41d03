import { select } from 'typed-redux-saga';
import type { DeviceCategory } from '@/base/catalogue/appliances';
import { getDeviceInfo } from '@/base/catalogue/deviceInfo';
import { workerLog } from '@/base/log';
import type { SharedDevicesDevice } from '@/cloud/graphql/documents/sharingTypes';
import { displayedPendingSharedDeviceIdsSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';

interface SharedAppliance {
  device: SharedDevicesDevice;
  /** The app's own catalogue. */
  deviceCategories: Readonly<Record<string, DeviceCategory | undefined>>;
  /** What the owner lets the user do. */
  role: string | undefined;
}

/** The record of an appliance that somebody shares with the user. */
export function generateSharedDevice({ device, deviceCategories, role }: SharedAppliance): DeviceRecord {
  const { model, device_id } = device;
  // The dehydrator's category has no id of the service; a share without a model must not find it.
  const category =
    model && Object.values(deviceCategories).find((entry) => entry?.category_id === model.category_id);
  return {
    ...(model && category?.types[model.model_number]),
    device_id,
    // What an appliance can do is listed by the service's id of its category.
    device: { ...getDeviceInfo(device), category_uuid: model?.category_id },
    should_bt_reconnect_from_disconnect: true,
    role,
  };
}

/** Whether one of the pending invitations is new to the user. The first look at them always counts. */
export function* shouldDisplayPendingSharedDevice(sharedDeviceIds: readonly string[]) {
  try {
    const displayed = yield* select(displayedPendingSharedDeviceIdsSelector);
    return displayed.length === 0 || sharedDeviceIds.some((id) => !displayed.includes(id));
  } catch (error) {
    workerLog.error('shouldDisplayPendingSharedDevice error', error);
    return false;
  }
}
