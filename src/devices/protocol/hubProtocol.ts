import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { compareVersions } from '@/base/versions';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceManifestVersionSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import { sendForAnswer } from './cloud/response';
import { getErrorMessage } from './commandErrors';
import {
  type CommandIdentity,
  commandRequestPromise,
  LINK_LIMIT_MS,
  recordOutcome,
  waitForCommandResponse,
} from './commandOutcome';
import { checkConnectivity } from './connectivity';
import { getBluetoothRequestPayload, getWifiRequestPayload } from './hubBodies';
import { getRequestId } from './requestId';
import type { ActionRequest, Connectivity, DeviceProtocol, RequestId } from './types';

/** The first firmware that knows each action. */
export const CommandVersionMap: Partial<Record<ProtocolAction, string>> = {
  [DeviceGetCommand.getState]: '0.1.0',
  [CookingSessionCommand.startCook]: '0.1.0',
  [CookingSessionCommand.updateCook]: '0.1.0',
  [CookingSessionCommand.cancelCook]: '0.1.0',
  [CookingSessionCommand.cancelAllCooks]: '1.1.0',
  [CookingSessionCommand.ackCookAlert]: '0.1.0',
};

interface SupportQuestion {
  action: ProtocolAction;
  manifestVersion?: string;
}

function isActionSupported({ action, manifestVersion }: SupportQuestion): boolean {
  const firstVersion = CommandVersionMap[action];
  return !!firstVersion && !!manifestVersion && compareVersions(manifestVersion, firstVersion) >= 0;
}

interface Sending extends ActionRequest {
  requestId: RequestId;
}

const notSupported = (action: ProtocolAction, connectivity: Connectivity) =>
  Errors.Command.NotSupported({ translationVariables: { action, connectivity } });

function* sendOverCloud({ deviceId, action, requestId, payload }: Sending) {
  const body = getWifiRequestPayload({ action, requestId, payload });
  if (!body) throw notSupported(action, 'wifi');
  return yield* sendForAnswer({ deviceId, ...body }, function* () {
    yield* put(wifiActionCreators.publish({ deviceId, payload: { ...body }, version: 'v2' }));
    yield* takePayload(
      wifiActionCreators.published,
      (sent) => sent.deviceId === deviceId && sent.requestId === requestId,
    );
  });
}

/** This link records the hub's answer itself. */
function* sendOverBluetooth({ deviceId, action, requestId, payload }: Sending) {
  const body = getBluetoothRequestPayload({ action, payload });
  if (!body) throw notSupported(action, 'bluetooth');
  const command = { deviceId, service: 'thermometer', requestId, ...body } as const;
  yield* put(bluetoothActionCreators.writeCommand(command));
  return yield* waitForCommandResponse(requestId, deviceId);
}

function* request({ duration = LINK_LIMIT_MS, ...asked }: ActionRequest): SagaGenerator<void> {
  const sending = { ...asked, requestId: asked.requestId ?? getRequestId('v2') };
  const { deviceId, requestId, action } = sending;
  const command: CommandIdentity = { deviceId, requestId, action };
  yield* recordOutcome(command, 'v2', function* () {
    const manifestVersion = yield* select(deviceManifestVersionSelector, { deviceId });
    if (!isActionSupported({ action, manifestVersion })) throw Errors.Unknown();
    const connectivity = yield* checkConnectivity({ deviceId });
    if (!connectivity) throw Errors.ConnectionFailed();
    command.protocolType = connectivity;
    yield* commandRequestPromise({ ...command, protocolVersion: 'v2', loading: true });
    const { outcome, timeout } = yield* race({
      outcome: connectivity === 'wifi' ? sendOverCloud(sending) : sendOverBluetooth(sending),
      timeout: delay(duration),
    });
    if (!outcome || outcome.error) throw getErrorMessage({ timeout, error: outcome?.error });
    return outcome.data;
  });
}

export const hubProtocol: DeviceProtocol = { protocolVersion: 'v2', request, isActionSupported };
