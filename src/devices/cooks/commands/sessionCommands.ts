import { type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { omitUnset } from '@/base/omitUnset';
import { storeCancellation } from '@/devices/cooks/storeCancellation';
import {
  CookingSessionCommand as Cook,
  DeviceSetCommand,
  type ProtocolAction,
} from '@/devices/protocol/actions';
import { getErrorMessage } from '@/devices/protocol/commandErrors';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { awaitWorkingConnection } from '@/devices/protocol/connectivity';
import { createProtocol, createRequestId } from '@/devices/protocol/createProtocol';
import type { Fields, RequestId } from '@/devices/protocol/types';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { SessionId } from '@/state/device/cookReports';
import { isConnectedSelector } from '@/state/device/reachability';
import { modelNumberSelector } from '@/state/device/selectors';

/** How much time is added to a cook by default, in seconds. */
export const DEFAULT_ADD_TIME_DURATION = 300;
/** How much longer an oven waits after the user has responded to it, in seconds. */
export const DEFAULT_DELAY_COOK_DURATION = 600;

interface Command {
  deviceId: string;
  requestId?: RequestId;
}

/** Sends one command in the appliance's protocol. The outcome is stored under the request's id. */
export function* sendCommand(
  { deviceId, requestId }: Command,
  action: ProtocolAction,
  payload?: Fields,
): SagaGenerator<void> {
  const isStillExpected = yield* awaitWorkingConnection(deviceId);
  // Drop a command that was given before the phone slept, as the user no longer expects it. The only exception is the
  // command to close a finished cook.
  if (!isStillExpected && !payload?.isFinished) {
    yield* commandRequestPromise({ deviceId, requestId, action, error: getErrorMessage({ timeout: true }) });
    return;
  }
  // Record now that this phone ends the cook, because the answer may get lost. Not for offline appliances, as they
  // don't receive the command.
  const isConnected = yield* select(isConnectedSelector, { deviceId });
  if (action === Cook.cancelCook && payload?.sessionId && isConnected) {
    yield* storeCancellation(payload.sessionId as SessionId);
  }
  const protocol = createProtocol(yield* select(modelNumberSelector, { deviceId }));
  yield* protocol.request({ deviceId, action, payload, requestId });
}

/** Sends one command and returns the appliance's answer. Throws if the command fails. */
export function* runCommand(
  { deviceId, requestId }: Command,
  action: ProtocolAction,
  payload?: Fields,
): SagaGenerator<unknown> {
  const own = { deviceId, requestId: requestId ?? (yield* createRequestId(deviceId)) };
  yield* sendCommand(own, action, payload);
  const outcome = yield* select(deviceCommandResponseSelector, own);
  if (outcome?.error) throw outcome.error;
  return outcome?.data;
}

type Creators = typeof actions;
type PayloadOf<Name extends keyof Creators> = ReturnType<Creators[Name]>['payload'];

function serve<Name extends keyof Creators>(
  name: Name,
  action: ProtocolAction,
  getPayload: (payload: PayloadOf<Name>) => Fields,
) {
  const worker = withErrorLogging(
    `${name} saga error: `,
    ({ payload }: { payload: PayloadOf<Name> & Command }) =>
      sendCommand(payload, action, getPayload(payload)),
  );
  return takeEvery(actions[name].type, worker as (action: unknown) => SagaGenerator<void>);
}

const onlySession = ({ sessionId }: { sessionId?: unknown }): Fields => ({ sessionId });

/** Handles commands for a running cook and for the oven itself. */
export function* sessionCommandSaga() {
  yield* serve('updateCook', Cook.updateCook, ({ sessionId, data }) => ({
    ...omitUnset({ sessionId }),
    ...data,
  }));
  yield* serve('cancelCook', Cook.cancelCook, ({ sessionId, isFinished }) => ({
    sessionId,
    isFinished,
  }));
  yield* serve('pauseCook', Cook.pauseCook, onlySession);
  yield* serve('resumeCook', Cook.resumeCook, onlySession);
  yield* serve('keepWarm', Cook.keepWarm, onlySession);
  yield* serve('skipPreheat', Cook.skipPreheat, onlySession);
  yield* serve('ackCookAlert', Cook.ackCookAlert, ({ sessionId, actionId, alertId }) => ({
    sessionId,
    actionId,
    alertId,
  }));
  yield* serve('startCookAction', Cook.startCookAction, ({ sessionId, actionId }) => ({
    sessionId,
    actionId,
  }));
  yield* serve('addCookAction', Cook.addCookAction, ({ sessionId, before, method }) => ({
    sessionId,
    before,
    method,
  }));
  yield* serve('updateCookAction', Cook.updateCookAction, ({ sessionId, method }) => ({
    sessionId,
    method,
  }));
  yield* serve('removeCookMethod', Cook.removeCookMethod, ({ sessionId, methodId }) => ({
    sessionId,
    methodId,
  }));
  yield* serve('delayCook', Cook.delay, ({ sessionId, duration = DEFAULT_DELAY_COOK_DURATION }) => ({
    sessionId,
    duration,
  }));
  yield* serve('addTime', Cook.addTime, ({ sessionId, duration = DEFAULT_ADD_TIME_DURATION }) => ({
    sessionId,
    duration,
  }));
  yield* serve('adjustTime', Cook.adjustTime, ({ sessionId, adjust = 0 }) => ({ sessionId, adjust }));
  yield* serve('updateHaptic', DeviceSetCommand.setHaptic, ({ data }) => ({ ...data }));
  yield* serve('setDeviceOvenIO', DeviceSetCommand.ovenIOUpdate, ({ data }) => ({ ...data }));
}
