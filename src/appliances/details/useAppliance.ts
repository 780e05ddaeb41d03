import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { BatteryStatus } from '@/base/catalogue/statusCodes';
import { useAppSelector } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import {
  deviceNameSelector,
  deviceRoleSelector,
  deviceSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import type { RootState } from '@/state/slices';

/** What the details show of an appliance, all of it plain values, so that a report which changes none redraws nothing. */
function readAppliance(state: RootState, props: { deviceId: string }) {
  const record = deviceSelector(state, props);
  const { audio, battery, device, display, network, system } = record ?? {};
  return {
    isThere: Boolean(record),
    categoryId: record?.category_id,
    role: deviceRoleSelector(state, props),
    sharedDeviceId: record?.shared_device_id,
    name: deviceNameSelector(state, props),
    modelNumber: modelNumberSelector(state, props),
    serialNumber: device?.serial_number ?? '',
    hardwareVersion: device?.hw_version ?? '',
    firmwareVersion: device?.manifest_version ?? '',
    isConnected: isReachableSelector(state, props),
    isWifiConnected: Boolean(record?.is_wifi_connected),
    isBtConnected: Boolean(record?.is_bt_connected),
    ssid: network?.ssid ?? '',
    isUpdating: record?.device_state === DeviceState.OTA_IN_PROGRESS,
    hasNewUpdate: Boolean(system?.has_new_update),
    batteryLevel: battery?.battery_level,
    isCharging: battery?.battery_status === BatteryStatus.Charging,
    isMuted: Boolean(audio?.mute),
    brightness: display?.brightness ?? 0,
    isWeighedInGrams: Boolean(system?.weight_unit),
    language: system?.language,
  };
}

export type ApplianceFacts = ReturnType<typeof readAppliance>;

/**
 * An appliance as it was last known. Its record goes before its details close, and without one it would pass for the
 * user's own hub.
 */
export function useAppliance(deviceId: string): { appliance: ApplianceFacts; isGone: boolean } {
  const current = useAppSelector((state) => readAppliance(state, { deviceId }), shallowEqual);
  const [last, setLast] = useState(current);
  if (current.isThere && !shallowEqual(current, last)) setLast(current);
  const isGone = last.isThere && !current.isThere;
  return { appliance: isGone ? last : current, isGone };
}
