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

/**
 * Returns the appliance's data for its details, as a flat object. A shallow comparison then prevents renders after
 * reports that change none of the values.
 */
function readAppliance(state: RootState, props: { deviceId: string }) {
  const record = deviceSelector(state, props);
  const { audio, battery, device, display, network, system } = record ?? {};
  return {
    isRegistered: Boolean(record),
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

export type ApplianceData = ReturnType<typeof readAppliance>;

/**
 * Returns the data of an appliance. Once its record has been removed, returns the last known data. The details stay
 * open for a moment, and would otherwise show the appliance as the user's own hub.
 */
export function useAppliance(deviceId: string): { appliance: ApplianceData; isRemoved: boolean } {
  const current = useAppSelector((state) => readAppliance(state, { deviceId }), shallowEqual);
  const [last, setLast] = useState(current);
  if (current.isRegistered && !shallowEqual(current, last)) setLast(current);
  const isRemoved = last.isRegistered && !current.isRegistered;
  return { appliance: isRemoved ? last : current, isRemoved };
}
