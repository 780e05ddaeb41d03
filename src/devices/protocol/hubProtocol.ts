/*
 * Sends commands to hubs over Bluetooth or through the cloud and waits for their outcome. A
 * request first checks the hub's firmware, then finds a link, records the command as loading,
 * sends it in the form of that link and waits for a response. All of this runs inside
 * `runAndRecordCommand`, so errors thrown before sending take the same way as a failed response.
 * The firmware check is also exported, so that others can ask it without sending anything.
 */
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { compareVersions } from '@/base/versions';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceManifestVersionSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { CookingSessionCommand, DeviceGetCommand, type ProtocolAction } from './actions';
import { getErrorMessage } from './commandErrors';
import {
  awaitResponseOrReport,
  type CommandIdentity,
  commandRequestPromise,
  getResponseLimitMs,
  isQuery,
  runAndRecordCommand,
  waitForCommandResponse,
} from './commandOutcome';
import { checkConnectivity, restoreConnectivity } from './connectivity';
import { getBluetoothRequestPayload, getWifiRequestPayload } from './hubBodies';
import { getRequestId } from './requestId';
import type { ActionRequest, DeviceProtocol } from './types';

/** For each action, the first firmware version of hubs that supports it. */
export const CommandVersionMap: Partial<Record<ProtocolAction, string>> = {
  [DeviceGetCommand.getState]: '0.1.0',
  [CookingSessionCommand.startCook]: '0.1.0',
  [CookingSessionCommand.updateCook]: '0.1.0',
  [CookingSessionCommand.cancelCook]: '0.1.0',
  [CookingSessionCommand.cancelAllCooks]: '1.1.0',
  [CookingSessionCommand.ackCookAlert]: '0.1.0',
};

interface SupportCheck {
  action: ProtocolAction;
  manifestVersion?: string;
}

/**
 * An action that isn't in the map and a hub whose version isn't known both count as not supported.
 * With firmware 1.0.0 a hub can start a cook (0.1.0) but not cancel all cooks (1.1.0).
 */
function isActionSupported({ action, manifestVersion }: SupportCheck): boolean {
  const firstVersion = CommandVersionMap[action];
  return !!firstVersion && !!manifestVersion && compareVersions(manifestVersion, firstVersion) >= 0;
}

function* request({
  deviceId,
  action,
  duration = getResponseLimitMs(action, 'v2'),
  requestId = getRequestId('v2'),
  payload,
}: ActionRequest): SagaGenerator<void> {
  // Has no `protocolType` yet, as the link is only chosen further down.
  const command: CommandIdentity = { deviceId, requestId, action };
  yield* runAndRecordCommand(command, 'v2', function* () {
    const manifestVersion = yield* select(deviceManifestVersionSelector, { deviceId });
    if (!isActionSupported({ action, manifestVersion })) throw Errors.Unknown();
    // Built before the link is chosen, because a missing Bluetooth body means that only the cloud
    // will do.
    const bluetoothBody = getBluetoothRequestPayload({ action, payload });
    // A query only checks for a link, while other commands may have it restored first.
    const findLink = isQuery(action) ? checkConnectivity : restoreConnectivity;
    const connectivity = yield* findLink({ deviceId, needsCloud: !bluetoothBody });
    if (!connectivity) throw Errors.ConnectionFailed();
    // Set on the same object that `runAndRecordCommand` was given, so the link is known there too.
    // A copy would not pass it on.
    command.protocolType = connectivity;
    // Has to come before sending, so that the command is already recorded as loading when its
    // response arrives.
    yield* commandRequestPromise({ ...command, protocolVersion: 'v2', loading: true });

    // Only created here and thrown below if the chosen link has no body for the action.
    const notSupported = Errors.Command.NotSupported({ translationVariables: { action, connectivity } });
    if (connectivity === 'wifi') {
      const body = getWifiRequestPayload({ action, requestId, payload });
      if (!body) throw notSupported;
      yield* put(wifiActionCreators.publish({ deviceId, payload: { ...body }, version: 'v2' }));
    } else {
      if (!bluetoothBody) throw notSupported;
      // The request ID travels beside the command and its values, since the Bluetooth body itself
      // has none.
      const order = { deviceId, service: 'thermometer', requestId, ...bluetoothBody } as const;
      yield* put(bluetoothActionCreators.writeCommand(order));
    }

    // Wait for the outcome that the Bluetooth or cloud connection records. Through the cloud, a report which shows that
    // the command was carried out also counts. Over Bluetooth it doesn't: after a lost response the connection queries
    // the hub itself, and sends what is missing.
    const sentCommand = { deviceId, requestId, ...(connectivity === 'wifi' && { action, payload }) };
    // The action and payload are only included for the cloud. They are what a report can be
    // compared with, so leaving them out limits Bluetooth to real responses.
    const { answer, timeout } = yield* awaitResponseOrReport(
      sentCommand,
      waitForCommandResponse(requestId, deviceId),
      duration,
    );
    // A timeout and a response with an error both fail the command. A report that ends the wait
    // without an answer passes.
    if (timeout || answer?.error) throw getErrorMessage({ timeout, error: answer?.error });
    // An empty object marks success without data, since undefined would look like a command that
    // has no outcome yet.
    return answer?.data ?? {};
  });
}

export const hubProtocol: DeviceProtocol = { protocolVersion: 'v2', request, isActionSupported };
