/*
 * Sends one command to a device over the available link and turns its result into a success or
 * failure action. One request ID ties together the sent command, its recorded outcome and the
 * final action. The connection is settled first, then the command is sent, and the outcome is
 * awaited only if the sending step asks for it. Analytics run last, after the success action.
 */
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { type AppError, Errors, type PromiseError } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { workerLog } from '@/base/log';
import { logStartSessionEvent } from '@/devices/cooks/cookAnalytics';
import { removeInvalidEstimatedTimes } from '@/devices/cooks/estimatedTimes';
import { writeCommandNotifications } from '@/devices/protocol/alertRuleDelivery';
import { awaitOutcome, commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { awaitWorkingConnection, checkConnectivity } from '@/devices/protocol/connectivity';
import { getRequestId } from '@/devices/protocol/requestId';
import type { Connectivity, Fields, RequestId } from '@/devices/protocol/types';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { isCloudReachableSelector } from '@/state/device/reachability';
import { modelNumberSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { handleBatteryOptimization } from './batteryPrompt';

type SetCommand = ReturnType<typeof actions.deviceSetCommand>['payload'];

interface Sending extends SetCommand {
  requestId: RequestId;
  data?: Fields | Fields[];
}

/** Sends a command to a hub over Bluetooth. Returns whether the caller has to wait for its outcome. */
function* sendOverBluetooth(sending: Sending): SagaGenerator<boolean> {
  const { deviceId, requestId, command, data = [], service = 'thermometer' } = sending;
  // A single object and a list both end up as a list here, so {a: 1} becomes [{a: 1}]. An empty
  // list gives an empty first entry, which keeps the destructuring below from throwing.
  const [first = {}] = [data].flat();
  if (command.startsWith('set-notification/')) {
    const { session_id, notifications } = first as { session_id: RequestId; notifications?: Fields[] };
    yield* writeCommandNotifications({
      deviceId,
      requestId,
      command,
      sessionId: session_id,
      notifications: notifications ?? [],
    });
    // With false, the caller stops right after sending, so it dispatches neither a success nor a
    // failure action for this command.
    return false;
  }
  const isRuleChange = command.startsWith('update-notification/');
  const { update, ...rule } = first;
  // For a rule change, only the first entry is sent, with the fields of its update laid over the
  // rule: {id: 1, max: 60, update: {max: 70}} becomes [{id: 1, max: 70}]. Other commands pass on
  // all their entries.
  const values = isRuleChange ? [{ ...rule, ...(update as Fields | undefined) }] : [data].flat();
  yield* put(bluetoothActionCreators.writeCommand({ deviceId, service, requestId, command, values }));
  return !isRuleChange;
}

function* send(sending: Sending, link: Connectivity): SagaGenerator<boolean> {
  if (link === 'bluetooth') return yield* sendOverBluetooth(sending);
  const { deviceId, requestId, command, data, version = 'v2' } = sending;
  yield* put(wifiActionCreators.publish({ deviceId, version, payload: { command, requestId, data } }));
  return true;
}

/**
 * Sends analytics about a command that has succeeded. After the start of a cook, may also ask about battery
 * optimization. Errors are only logged, as the command itself has succeeded.
 */
function* followUp({ deviceId, command, data }: Sending, link: Connectivity) {
  // An error that escaped from here would land in the caller's catch, which would dispatch a
  // failure after the success.
  try {
    const fields = isRecord(data) ? data : {};
    const modelNumber = yield* select(modelNumberSelector, { deviceId });
    if (command === 'deregister-probe') {
      const probe = { address: fields.address ?? '', device_id: deviceId, model_number: modelNumber };
      logEvent('accessory.deregistered_success', probe);
    }
    if (command !== 'start-session') return;
    logStartSessionEvent({ modelNumber, deviceId, data: fields, communicationMethod: link });
    const isCloudReachable = yield* select(isCloudReachableSelector, { deviceId });
    if (link === 'bluetooth' && !isCloudReachable) yield* handleBatteryOptimization();
  } catch (error) {
    workerLog.error('saga setDeviceCommand error:', error);
  }
}

/** Sends a hub any command by its name. */
export function* deviceSetCommand({ payload }: ReturnType<typeof actions.deviceSetCommand>) {
  const { deviceId, useBTOnly, version } = payload;
  // An ID given by the caller is kept, so that the caller can wait for the outcome under the same
  // ID. These two fields are spread after the payload below, so a generated ID replaces a missing
  // one.
  const own = { deviceId, requestId: payload.requestId || getRequestId(version) };
  const fail = (error: PromiseError) => put(withMeta(actions.deviceSetCommandFailed(error), own));
  /** Record the error here, because the command never reached a connection. */
  function* failUnsent({ promiseError }: AppError) {
    yield* commandRequestPromise({ ...own, error: promiseError });
    yield* fail(promiseError);
  }
  try {
    const sending: Sending = {
      ...payload,
      ...own,
      data: removeInvalidEstimatedTimes(payload.data as Sending['data']),
    };
    // A command restricted to Bluetooth skips this wait and goes straight to the check.
    if (!useBTOnly) yield* awaitWorkingConnection(deviceId);
    const link = yield* checkConnectivity({ deviceId, useBTOnly });
    if (!link) return yield* failUnsent(Errors.ConnectionFailed());
    if (!(yield* send(sending, link))) return;
    const outcome = yield* awaitOutcome(own);
    if (!outcome)
      return yield* failUnsent(Errors.RequestTimedOut({ message: 'setCommand request timed out' }));
    // This error came from the recorded outcome, so only the action is dispatched. Using
    // failUnsent would record it a second time.
    if (outcome.error) return yield* fail(outcome.error as PromiseError);
    const { data } = outcome;
    yield* put(withMeta(actions.deviceSetCommandSuccess({ requestId: own.requestId, data }), own));
    yield* followUp(sending, link);
  } catch (error) {
    workerLog.error('saga setDeviceCommand error:', error);
    const message = 'Failed to process your write command request';
    const translationKey = 'errors:bluetooth.failedToProcessWriteRequest';
    yield* failUnsent(Errors.RequestFailed({ message, translationKey }));
  }
}
