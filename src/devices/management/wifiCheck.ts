import { cancel, fork, put, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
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
  try {
    if (yield* isReachable(deviceId)) return;
    // Keep the status if the app itself had lost its connection to the cloud. The appliance may be online.
    if (connected && pubsubDisconnected) return;
    if (connected !== false && !pubsubDisconnected && (yield* isReachable(deviceId))) return;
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
