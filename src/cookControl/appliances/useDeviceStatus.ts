import {
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from '@/base/catalogue/appliances';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { useAppSelector } from '@/state/access/hooks';
import { isUpdatingFirmware } from '@/state/device/otaStatus';
import {
  deviceCategoryIdSelector,
  deviceDeviceStateSelector,
  deviceSelector,
  isBtConnectedSelector,
  isDeviceRunningSelector,
  isWifiConnectedSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { useDevice } from '@/state/device/useDevice';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

/** Status of an appliance. The values are keys of the texts for "applianceCard" in the translations. */
export const ApplianceStatusEnum = {
  FirmwareUpdating: 'firmwareUpdating',
  Loading: 'loading',
  Disconnected: 'disconnected',
  InUse: 'inUse',
  Connected: 'connected',
  StandBy: 'standBy',
} as const;
export type ApplianceStatusEnum = (typeof ApplianceStatusEnum)[keyof typeof ApplianceStatusEnum];

interface Reached {
  deviceId: string;
  isConnected: boolean;
}

function applianceStatusSelector(state: RootState, { deviceId, isConnected }: Reached): ApplianceStatusEnum {
  const props = { deviceId };
  const category = deviceCategoryIdSelector(state, props);
  const deviceState = deviceDeviceStateSelector(state, props);
  const isHub = category === SMART_THERMOMETER_CATEGORY;

  if (isUpdatingFirmware(deviceSelector(state, props) ?? {})) return ApplianceStatusEnum.FirmwareUpdating;

  const isNear = isHub && !!isBtConnectedSelector(state, props);
  const clientStatus = clientStatusSelector(state);
  // Whether the app is still waiting for the cloud to report if the appliance is online.
  const isUnknown =
    isWifiConnectedSelector(state, props) === undefined &&
    clientStatus === ClientStatus.CONNECTED &&
    (isPresenceAwaitedSelector(state) || !!state.Wifi.checkAllDevicesStatusState?.loading);
  const isAwaited = isUnknown ? !isNear : !isConnected && clientStatus === ClientStatus.CONNECTING;
  if (isAwaited) return ApplianceStatusEnum.Loading;
  const isInReach = isInternetReachableSelector(state) === true || isNear;
  if (!isConnected || !isInReach) return ApplianceStatusEnum.Disconnected;

  // Show "loading" if the appliance is connected but hasn't reported its state yet, because it may be cooking.
  const isSilent =
    (category === SMART_COOKER_CATEGORY && operatingStateSelector(state, props) === undefined) ||
    (category === SMART_TOAF_CATEGORY && deviceState === undefined);
  if (isSilent) return ApplianceStatusEnum.Loading;

  const isCooking = category === SMART_COOKER_CATEGORY && isDeviceRunningSelector(state, props);
  if (isCooking || deviceState === DeviceState.COOKING_SESSION_RUNNING) return ApplianceStatusEnum.InUse;
  return isHub ? ApplianceStatusEnum.Connected : ApplianceStatusEnum.StandBy;
}

export function useDeviceStatus({ deviceId }: { deviceId: string }): ApplianceStatusEnum {
  // Take `isConnected` from `useDevice`, because that also re-renders when a firmware update hasn't finished in time.
  const { isConnected } = useDevice({ deviceId });
  return useAppSelector((state) => applianceStatusSelector(state, { deviceId, isConnected }));
}
