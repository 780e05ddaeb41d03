import { smartCookerTypes } from '@/base/catalogue/appliances';
import { compareVersions } from '@/base/versions';

/** Why Android's Bluetooth ended a connection, as far as reconnecting would fail again. */
export const ANDROID_DISCONNECT_STATUS_CODE = {
  DEVICE_NOT_FOUND: 62,
  GATT_ERROR: 133,
  /** Phone and appliance no longer agree on their pairing. */
  ISSUE_WITH_BOND: 137,
  DEVICE_NOT_FOUND_SOME_OTHER_PHONE: 147,
} as const;

const finalStatuses: readonly number[] = Object.values(ANDROID_DISCONNECT_STATUS_CODE);

export const shouldSkipReconnect = (status?: number): boolean =>
  status !== undefined && finalStatuses.includes(status);

interface Firmware {
  /** Empty when not known yet. */
  manifestVersion: string;
  modelNumber: string;
}

/** Whether to ask for longer packets, which the first cookers don't have. */
export const shouldUpdateMTU = ({ manifestVersion, modelNumber }: Firmware): boolean =>
  !smartCookerTypes.includes(modelNumber) ||
  !manifestVersion ||
  compareVersions(manifestVersion, '1.1.0') >= 0;
