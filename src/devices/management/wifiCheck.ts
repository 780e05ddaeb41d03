import { call, cancel, fork, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { iotSession } from '@/devices/iot/session';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import {
  deviceManifestVersionSelector,
  isBtConnectedSelector,
  modelNumberSelector,
  uniqueDevicesSelector,
} from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

/** How long an appliance may take to respond, in ms. */
const WAIT = 2000;

/** Marks an appliance as offline. If it is a hub, its cooks are then read over Bluetooth. */
export function* handleWifiDisconnected({ deviceId }: { deviceId: string }) {
  yield* put(actions.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  if (!thermometerTypes.includes(modelNumber)) return;
  if (!(yield* select(isBtConnectedSelector, { deviceId }))) return;
  yield* put(bluetoothActionCreators.read({ deviceId, updates: ['session_probe_list'] }));
}

export const awaitCloudReport = (deviceId: string) =>
  takePayload(
    wifiActionCreators.notify,
    (report) => report.deviceId === deviceId && Boolean(report.device?.is_wifi_connected),
  );

/** Sends a request to an appliance through the cloud. Returns whether it responded, or sent any other report. */
export function* isReachable(deviceId: string): SagaGenerator<boolean> {
  const { protocolVersion, request, isActionSupported } = createProtocol(
    yield* select(modelNumberSelector, { deviceId }),
  );
  const manifestVersion = yield* select(deviceManifestVersionSelector, { deviceId });
  // Count a hub with unknown firmware as reachable, because it can't be asked for its state.
  if (!isActionSupported({ action: DeviceGetCommand.getState, manifestVersion })) return true;
  const sign = yield* fork(awaitCloudReport, deviceId);
  const requestId = getRequestId(protocolVersion);
  yield* request({ deviceId, action: DeviceGetCommand.getState, requestId, duration: WAIT });
  const outcome = yield* select(deviceCommandResponseSelector, { deviceId, requestId });
  const isSilent = sign.isRunning();
  yield* cancel(sign);
  return !outcome?.error || !isSilent;
}

/**
 * Asks an appliance for a response through the cloud, and marks it as offline if there is none. Asks twice, because a
 * response may be lost. It may also be late if the phone is busy, for example after the app's start.
 */
export function* checkWifiConnection({ payload }: ReturnType<typeof actions.checkWifiConnection>) {
  const { deviceId, connected, pubsubDisconnected } = payload;
  const isStillConnected = iotSession.pubsub.watchConnection();
  try {
    if (yield* isReachable(deviceId)) return;
    // Keep the status if the app itself had lost its connection to the cloud. The appliance may be online.
    if (connected && pubsubDisconnected) return;
    if (connected !== false && !pubsubDisconnected && (yield* isReachable(deviceId))) return;
    if (connected !== false) {
      // Also keep the status if the app has lost that connection since, for example while the phone slept. The
      // appliance's response may have been lost with it. The app checks all appliances again when it reconnects.
      if ((yield* select(clientStatusSelector)) !== ClientStatus.CONNECTED) return;
      // On a slow connection, the appliance's response may still arrive before the broker's.
      const { isConnected } = yield* race({
        isConnected: call(isStillConnected),
        report: awaitCloudReport(deviceId),
      });
      if (!isConnected) return;
    }
  } catch (error) {
    workerLog.error('checkWifiConnection saga error: ', error);
  }
  yield* handleWifiDisconnected({ deviceId });
}

export function* retrieveAllDeviceState() {
  for (const deviceId of Object.keys(yield* select(uniqueDevicesSelector))) {
    yield* put(actions.checkWifiConnection({ deviceId }));
  }
}
