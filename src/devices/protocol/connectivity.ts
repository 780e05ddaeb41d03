import { type SagaGenerator, select } from 'typed-redux-saga';
import { isCloudReachable } from '@/state/device/reachability';
import { deviceSelector } from '@/state/device/selectors';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import type { Connectivity } from './types';

interface Question {
  deviceId: string;
  useBTOnly?: boolean;
}

/** The way to an appliance at the moment; nothing when it can't be reached. */
export function* checkConnectivity({
  deviceId,
  useBTOnly,
}: Question): SagaGenerator<Connectivity | undefined> {
  const clientStatus = yield* select(clientStatusSelector);
  const device = (yield* select(deviceSelector, { deviceId })) ?? {};
  // Appliances that need Wi-Fi take their commands from the cloud alone; over Bluetooth they are only set up.
  if (device.is_wifi_required) return useBTOnly ? 'bluetooth' : 'wifi';
  if (!useBTOnly && isCloudReachable(device, clientStatus)) return 'wifi';
  if (device.is_bt_connected) return 'bluetooth';
  // A try is worth more than a refusal by somebody who doesn't know yet.
  const mayBeOnWifi = isCloudReachable(device, clientStatus, yield* select(isPresenceAwaitedSelector));
  return !useBTOnly && mayBeOnWifi ? 'wifi' : undefined;
}
