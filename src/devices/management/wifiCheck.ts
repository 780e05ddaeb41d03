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

/** How long an appliance may take to say how it is, in ms. */
const WAIT = 2000;

/** What a hub cooks is then read over Bluetooth. */
export function* handleWifiDisconnected({ deviceId }: { deviceId: string }) {
  yield* put(actions.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  if (!thermometerTypes.includes(modelNumber)) return;
  if (!(yield* select(isBtConnectedSelector, { deviceId }))) return;
  yield* put(bluetoothActionCreators.read({ deviceId, updates: ['session_probe_list'] }));
}

/** Waits until an appliance says something through the cloud. */
export const takeCloudWord = (deviceId: string) =>
  takePayload(
    wifiActionCreators.notify,
    (report) => report.deviceId === deviceId && Boolean(report.device?.is_wifi_connected),
  );

/** Asks an appliance through the cloud how it is. Gives whether it was heard of, be it with something else. */
export function* isHeard(deviceId: string): SagaGenerator<boolean> {
  const { protocolVersion, request, isActionSupported } = createProtocol(
    yield* select(modelNumberSelector, { deviceId }),
  );
  const manifestVersion = yield* select(deviceManifestVersionSelector, { deviceId });
  // A hub whose firmware isn't known yet can't be asked, which says nothing about its Wi-Fi.
  if (!isActionSupported({ action: DeviceGetCommand.getState, manifestVersion })) return true;
  const sign = yield* fork(takeCloudWord, deviceId);
  const requestId = getRequestId(protocolVersion);
  yield* request({ deviceId, action: DeviceGetCommand.getState, requestId, duration: WAIT });
  const outcome = yield* select(deviceCommandResponseSelector, { deviceId, requestId });
  const isSilent = sign.isRunning();
  yield* cancel(sign);
  return !outcome?.error || !isSilent;
}

/**
 * Whether an appliance still answers through the cloud, or only seems to be there. One silence proves nothing: an answer gets
 * lost, and comes late to a phone that has much to do, as after its start.
 */
export function* checkWifiConnection({ payload }: ReturnType<typeof actions.checkWifiConnection>) {
  const { deviceId, connected, pubsubDisconnected } = payload;
  try {
    if (yield* isHeard(deviceId)) return;
    // The silence comes from the app, which has lost the cloud, not from the appliance.
    if (connected && pubsubDisconnected) return;
    if (connected !== false && !pubsubDisconnected && (yield* isHeard(deviceId))) return;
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
