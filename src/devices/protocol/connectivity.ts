import { call, delay, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { isConnecting } from '@/devices/iot/connection';
import { getConnectionState } from '@/devices/iot/connectionEvents';
import { getLastRefreshAt } from '@/devices/iot/lastRefresh';
import { getPingResult, isPinging } from '@/devices/iot/ping';
import { hasPendingCommand } from '@/devices/iot/publish';
import { iotSession } from '@/devices/iot/session';
import { getAppState } from '@/platform/appState';
import { monotonicClock } from '@/platform/monotonicClock';
import { deviceActionCreators } from '@/state/device/actions';
import { isCloudReachable } from '@/state/device/reachability';
import { deviceSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector, isPresenceAwaitedSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import type { Connectivity } from './types';

interface LinkRequirements {
  deviceId: string;
  useBTOnly?: boolean;
  /** Whether the command can only be sent through the cloud. Over Bluetooth the appliance doesn't know it. */
  needsCloud?: boolean;
}

function isCloudDown() {
  const state = getConnectionState();
  return !!state && state !== 'Connected';
}

/**
 * Whether the connection to the cloud is down or may be dead without the app knowing. While the app is in the
 * background, the phone drops the connection. Afterwards it still seems to work.
 */
function isCloudInDoubt(deviceId: string) {
  // While a command waits for the cloud, the next one must wait, too. Otherwise the older one would arrive last.
  const isSafelyDown = isCloudDown() && !hasPendingCommand(deviceId);
  return isSafelyDown || getAppState() === 'background' || isPinging() || isConnecting();
}

/** Returns whether to reach an appliance through the cloud or over Bluetooth now. Undefined if neither is possible. */
export function* checkConnectivity({
  deviceId,
  useBTOnly,
  needsCloud,
}: LinkRequirements): SagaGenerator<Connectivity | undefined> {
  const clientStatus = yield* select(clientStatusSelector);
  const device = (yield* select(deviceSelector, { deviceId })) ?? {};
  // Use the cloud for appliances that need Wi-Fi. They accept commands over Bluetooth only during their set-up.
  if (device.is_wifi_required) return useBTOnly ? 'bluetooth' : 'wifi';
  const isOffline = (yield* select(isInternetReachableSelector)) === false;
  const isBluetoothSafer = !needsCloud && !!device.is_bt_connected && (isOffline || isCloudInDoubt(deviceId));
  if (!useBTOnly && !isBluetoothSafer && isCloudReachable(device, clientStatus)) return 'wifi';
  if (device.is_bt_connected) return 'bluetooth';
  // Also try the cloud if it hasn't reported yet which appliances are online.
  const mayBeOnWifi = isCloudReachable(device, clientStatus, yield* select(isPresenceAwaitedSelector));
  return !useBTOnly && mayBeOnWifi ? 'wifi' : undefined;
}

/**
 * Time within which the connections are restored after the user has opened the app or pressed a button, unless the phone
 * is too far from the appliance.
 */
const RETURN_MS = 10_000;

function* findWorkingLink(deviceId: string): SagaGenerator<void> {
  for (;;) {
    const link = yield* checkConnectivity({ deviceId });
    if (!link) yield* take([deviceActionCreators.updateDevice, wifiActionCreators.setWifiState]);
    else if (link === 'bluetooth') return;
    else if (isPinging()) yield* call(getPingResult);
    else if (isConnecting())
      yield* take([wifiActionCreators.connectClientSuccess, wifiActionCreators.connectClientFailed]);
    else return;
  }
}

/**
 * Like `checkConnectivity`, for a command of the user. If only the app's connection to the cloud is down, the client
 * first ends its pause between two attempts to connect.
 */
export function* restoreConnectivity(
  requirements: LinkRequirements,
): SagaGenerator<Connectivity | undefined> {
  const { deviceId } = requirements;
  const link = yield* checkConnectivity(requirements);
  const { is_wifi_connected } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const isCloudLost =
    !!is_wifi_connected &&
    (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED &&
    (yield* select(isInternetReachableSelector)) !== false;
  if (link || !isCloudLost) return link;
  iotSession.pubsub.prepareConnection();
  yield* race({ link: call(findWorkingLink, deviceId), timeout: delay(RETURN_MS) });
  return yield* checkConnectivity(requirements);
}

function* awaitBluetooth(deviceId: string): SagaGenerator<void> {
  while ((yield* checkConnectivity({ deviceId })) !== 'bluetooth')
    yield* take(deviceActionCreators.updateDevice);
}

/**
 * If a hub can only be reached through the cloud, and the connection is down, waits for it or for Bluetooth. Call this
 * before questions with short time limits, which would all expire in an outage of a few seconds.
 */
export function* awaitLinkToHub(deviceId: string): SagaGenerator<void> {
  if (!isCloudDown() || (yield* restoreConnectivity({ deviceId })) !== 'wifi') return;
  iotSession.pubsub.prepareConnection();
  yield* race({
    cloud: call(() => iotSession.pubsub.whenConnected(RETURN_MS).catch(() => {})),
    bluetooth: call(awaitBluetooth, deviceId),
  });
}

/**
 * Waits for a working connection to an appliance. Users press buttons as soon as they open the app, and a command would
 * be lost if it was sent before the connections are restored. Returns false if the phone has slept meanwhile, because
 * the user then no longer expects the command.
 */
export function* awaitWorkingConnection(deviceId: string): SagaGenerator<boolean> {
  const leftMs = getLastRefreshAt() + RETURN_MS - Date.now();
  if (leftMs <= 0) return true;
  const pressedAt = monotonicClock.now();
  yield* race({ way: call(findWorkingLink, deviceId), late: delay(leftMs) });
  return monotonicClock.now() - pressedAt < 2 * RETURN_MS;
}
