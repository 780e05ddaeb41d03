import { call, delay, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { getAskedAt } from '@/devices/cooks/tracking/returns';
import { isConnecting } from '@/devices/iot/connection';
import { getPingVerdict, isPinging } from '@/devices/iot/ping';
import { getAppState } from '@/platform/appState';
import { monotonicClock } from '@/platform/monotonicClock';
import { deviceActionCreators } from '@/state/device/actions';
import { isCloudReachable } from '@/state/device/reachability';
import { deviceSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import type { Connectivity } from './types';

interface Question {
  deviceId: string;
  useBTOnly?: boolean;
  /** Over Bluetooth it doesn't know the command. */
  needsCloud?: boolean;
}

/** In a pocket the phone lets its line to the cloud go, and after that takes the dead one for a sound one. */
const isCloudInDoubt = () => getAppState() === 'background' || isPinging() || isConnecting();

/** The way to an appliance at the moment; nothing when it can't be reached. */
export function* checkConnectivity({
  deviceId,
  useBTOnly,
  needsCloud,
}: Question): SagaGenerator<Connectivity | undefined> {
  const clientStatus = yield* select(clientStatusSelector);
  const device = (yield* select(deviceSelector, { deviceId })) ?? {};
  // Appliances that need Wi-Fi take their commands from the cloud alone; over Bluetooth they are only set up.
  if (device.is_wifi_required) return useBTOnly ? 'bluetooth' : 'wifi';
  const isBluetoothSafer = !needsCloud && !!device.is_bt_connected && isCloudInDoubt();
  if (!useBTOnly && !isBluetoothSafer && isCloudReachable(device, clientStatus)) return 'wifi';
  if (device.is_bt_connected) return 'bluetooth';
  // A try is worth more than a refusal by somebody who doesn't know yet.
  const mayBeOnWifi = isCloudReachable(device, clientStatus, yield* select(isPresenceAwaitedSelector));
  return !useBTOnly && mayBeOnWifi ? 'wifi' : undefined;
}

/** A phone that somebody takes up has its links again after so long, or it is too far away. */
const RETURN_MS = 10_000;

function* findWay(deviceId: string): SagaGenerator<void> {
  for (;;) {
    const link = yield* checkConnectivity({ deviceId });
    if (!link) yield* take([deviceActionCreators.updateDevice, wifiActionCreators.setWifiState]);
    else if (link === 'bluetooth') return;
    else if (isPinging()) yield* call(getPingVerdict);
    else if (isConnecting())
      yield* take([wifiActionCreators.connectClientSuccess, wifiActionCreators.connectClientFailed]);
    else return;
  }
}

/**
 * People press a button as soon as they have the phone in their hand, and a command that goes out before its links are back is lost. Gives
 * whether it is still to go out: the phone may have slept meanwhile, and nobody means it any more.
 */
export function* awaitWay(deviceId: string): SagaGenerator<boolean> {
  const leftMs = getAskedAt() + RETURN_MS - Date.now();
  if (leftMs <= 0) return true;
  const pressedAt = monotonicClock.now();
  yield* race({ way: call(findWay, deviceId), late: delay(leftMs) });
  return monotonicClock.now() - pressedAt < 2 * RETURN_MS;
}
