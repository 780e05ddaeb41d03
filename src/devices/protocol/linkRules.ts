import { smartCookerTypes } from '@/base/catalogue/appliances';
import { compareVersions } from '@/base/versions';

/** Android's codes for disconnections after which the app doesn't reconnect, because that would fail again. */
export const ANDROID_DISCONNECT_STATUS_CODE = {
  DEVICE_NOT_FOUND: 62,
  GATT_ERROR: 133,
  /** The phone and the appliance don't have the same pairing any more. */
  ISSUE_WITH_BOND: 137,
  DEVICE_NOT_FOUND_SOME_OTHER_PHONE: 147,
} as const;

const finalStatuses: readonly number[] = Object.values(ANDROID_DISCONNECT_STATUS_CODE);

export const shouldSkipReconnect = (status?: number): boolean =>
  status !== undefined && finalStatuses.includes(status);

interface Firmware {
  /** Firmware version. Empty if it isn't known yet. */
  manifestVersion: string;
  modelNumber: string;
}

/** Whether to request longer packets. The first cookers don't support them. */
export const shouldUpdateMTU = ({ manifestVersion, modelNumber }: Firmware): boolean =>
  !smartCookerTypes.includes(modelNumber) ||
  !manifestVersion ||
  compareVersions(manifestVersion, '1.1.0') >= 0;
