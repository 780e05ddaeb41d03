import { fork, join, put, race, type SagaGenerator } from 'typed-redux-saga';
import { commandServiceMap } from '@/base/catalogue/hubCommands';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { storeRulesBeforeStart } from '@/devices/protocol/alertRuleDelivery';
import { waitForBluetoothCommandResponse } from '@/devices/protocol/bluetoothRequests';
import {
  type CommandIdentity,
  commandRequestPromise,
  LINK_RESPONSE_LIMIT_MS,
} from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import type { Fields } from '@/devices/protocol/types';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { takeOutcome } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleCommandResponse } from '@/state/bluetooth/types';
import { handleCommandResponse } from './commandResponses';
import { getCommandError } from './linkErrors';

const RESPONSE_LIMIT_MS = 10_000;

type Command = ReturnType<typeof actions.writeCommand>['payload'];

/**
 * Returns the value of a command without the cook's alert rules. They don't fit into one Bluetooth message, so each is
 * sent in its own command. `auto_cancel`, which lets the hub end the cook by itself, is off until they have arrived.
 * Otherwise a hot probe could complete the first rule at once, and the hub would end the cook.
 */
function withoutRules({ cooking_state_notifications, session_notifications, ...value }: Fields): Fields {
  return cooking_state_notifications && value.auto_cancel ? { ...value, auto_cancel: false } : value;
}

const writeFailure = (reason = '') =>
  Errors.RequestFailed({
    message: `Failed to process your BT write command request${reason}`,
    translationKey: 'errors:bluetooth.failedToProcessWriteRequest',
  }).promiseError;

/**
 * Sends the command and returns the hub's response. Undefined if none came in time. Throws if the command couldn't be
 * sent.
 */
function* exchange(
  { deviceId, service, command, values = [], requestId: awaited }: Command,
  requestId: number,
): SagaGenerator<BleCommandResponse | undefined> {
  // Let the app's own queries wait, so that they don't delay commands of the user. Each change of an appliance causes
  // dozens of queries.
  const canWait = awaited === undefined && command.startsWith('get-');
  // Start listening before the command is sent: a hub may respond before the phone reports the write.
  const listening = yield* fork(waitForBluetoothCommandResponse, { deviceId, requestId });
  try {
    yield* put(actions.request({ deviceId, request: 'retrieveServices' }));
    yield* put(
      actions.request({
        deviceId,
        request: 'writeCommand',
        update: commandServiceMap[service].commandRequest,
        command,
        requestId,
        value: values.map(withoutRules),
        canWait,
        // Don't send the command after this time. The app reports it as failed then, so it must not be carried out
        // later.
        expiresAt: Date.now() + LINK_RESPONSE_LIMIT_MS - RESPONSE_LIMIT_MS,
      }),
    );
    const written = yield* takeOutcome(
      actions.writeCommandRequestSuccess,
      actions.writeCommandRequestFailed,
      { deviceId, requestId },
    );
    if (!written.succeeded) throw writeFailure(`: ${written.payload.message}`);
    const { response } = yield* race({
      response: join(listening),
      timeout: backgroundDelay(RESPONSE_LIMIT_MS),
    });
    return response as BleCommandResponse | undefined;
  } finally {
    listening.cancel();
  }
}

/** Sends a command to a hub and handles the response. */
export function* writeCommand({ payload }: ReturnType<typeof actions.writeCommand>): SagaGenerator<void> {
  const { deviceId, service, command, values = [], requestId = getRequestId() } = payload;
  const own: CommandIdentity = {
    deviceId,
    requestId,
    action: command,
    protocolVersion: 'v2',
    protocolType: 'bluetooth',
  };
  try {
    yield* commandRequestPromise({ ...own, loading: true });
    if (command === 'start-session') {
      for (const value of values) yield* storeRulesBeforeStart({ deviceId, requestId }, value);
    }
    const { response } = yield* race({
      response: exchange(payload, Number(requestId)),
      timeout: backgroundDelay(LINK_RESPONSE_LIMIT_MS),
    });
    if (!response || response.responseCode < 0) {
      const error = getCommandError({ responseCode: response?.responseCode, timeout: !response });
      yield* commandRequestPromise({ ...own, error });
      return;
    }
    for (const value of values) yield* handleCommandResponse({ deviceId, value, response, service });
    yield* commandRequestPromise({ ...own, data: response.data ?? {} });
  } catch (error) {
    workerLog.error(`Bluetooth command ${command} error:`, error);
    const isExplained = (error as { translationKey?: string }).translationKey !== undefined;
    yield* commandRequestPromise({ ...own, error: isExplained ? error : writeFailure() });
  }
}
