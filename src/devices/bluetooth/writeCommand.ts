import { fork, join, put, race, type SagaGenerator } from 'typed-redux-saga';
import { commandServiceMap } from '@/base/catalogue/hubCommands';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { oweRulesOfStart } from '@/devices/protocol/alertRuleDelivery';
import { waitForBluetoothCommandResponse } from '@/devices/protocol/bluetoothRequests';
import { type CommandIdentity, commandRequestPromise, SILENCE_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import type { Fields } from '@/devices/protocol/types';
import { takeOutcome } from '@/state/access/outcome';
import { passTime } from '@/state/access/passTime';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleCommandResponse } from '@/state/bluetooth/types';
import { handleCommandResponse } from './commandResponses';
import { getCommandError } from './linkErrors';

const RESPONSE_LIMIT_MS = 10_000;

type Command = ReturnType<typeof actions.writeCommand>['payload'];

/**
 * The hub has no room for these lists in a frame: each rule follows in a command of its own. After the last of them it may end the cook:
 * told before, it would do so as soon as the first is over, as with a hot probe.
 */
function withoutRules({ cooking_state_notifications, session_notifications, ...value }: Fields): Fields {
  return cooking_state_notifications && value.auto_cancel ? { ...value, auto_cancel: false } : value;
}

const writeFailure = (reason = '') =>
  Errors.RequestFailed({
    message: `Failed to process your BT write command request${reason}`,
    translationKey: 'errors:bluetooth.failedToProcessWriteRequest',
  }).promiseError;

/** Sends the command and gives the hub's response, nothing when none came in time, or throws what prevented it. */
function* exchange(
  { deviceId, service, command, values = [], requestId: awaited }: Command,
  requestId: number,
): SagaGenerator<BleCommandResponse | undefined> {
  // The app's own questions: after each change in the kitchen there are dozens.
  const canWait = awaited === undefined && command.startsWith('get-');
  // Before the command is out: a hub may answer before the phone says that it was sent.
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
        // Called failed, it may not be carried out later.
        expiresAt: Date.now() + SILENCE_MS - RESPONSE_LIMIT_MS,
      }),
    );
    const written = yield* takeOutcome(
      actions.writeCommandRequestSuccess,
      actions.writeCommandRequestFailed,
      { deviceId, requestId },
    );
    if (!written.succeeded) throw writeFailure(`: ${written.payload.message}`);
    const { response } = yield* race({ response: join(listening), timeout: passTime(RESPONSE_LIMIT_MS) });
    return response as BleCommandResponse | undefined;
  } finally {
    listening.cancel();
  }
}

/** Has a hub carry out a command, and follows up what it answers. */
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
      for (const value of values) yield* oweRulesOfStart({ deviceId, requestId }, value);
    }
    const { response } = yield* race({
      response: exchange(payload, Number(requestId)),
      timeout: passTime(SILENCE_MS),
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
