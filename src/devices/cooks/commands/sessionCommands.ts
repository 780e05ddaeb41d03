import { type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { omitUnset } from '@/base/omitUnset';
import { noteCancel } from '@/devices/cooks/noteCancel';
import {
  CookingSessionCommand as Cook,
  DeviceSetCommand,
  type ProtocolAction,
} from '@/devices/protocol/actions';
import { getErrorMessage } from '@/devices/protocol/commandErrors';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { awaitWay } from '@/devices/protocol/connectivity';
import { createProtocol, drawRequestId } from '@/devices/protocol/createProtocol';
import type { Fields, RequestId } from '@/devices/protocol/types';
import { guarded } from '@/state/access/guarded';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { SessionId } from '@/state/device/cookReports';
import { isConnectedSelector } from '@/state/device/reachability';
import { modelNumberSelector } from '@/state/device/selectors';

/** Seconds that a person usually needs more. */
export const DEFAULT_ADD_TIME_DURATION = 300;
/** Seconds for which an oven waits on after somebody has said that they are there. */
export const DEFAULT_DELAY_COOK_DURATION = 600;

interface Command {
  deviceId: string;
  requestId?: RequestId;
}

/** Sends one command in the appliance's own language. Its outcome is recorded under the request id. */
export function* sendCommand(
  { deviceId, requestId }: Command,
  action: ProtocolAction,
  payload?: Fields,
): SagaGenerator<void> {
  const isMeant = yield* awaitWay(deviceId);
  // Who puts food away that is done means it for good.
  if (!isMeant && !payload?.isFinished) {
    yield* commandRequestPromise({ deviceId, requestId, action, error: getErrorMessage({ timeout: true }) });
    return;
  }
  // When the cook is gone it was this phone's wish, also where the answer gets lost. One that is away hears nothing.
  const isHeard = yield* select(isConnectedSelector, { deviceId });
  if (action === Cook.cancelCook && payload?.sessionId && isHeard) {
    yield* noteCancel(payload.sessionId as SessionId);
  }
  const protocol = createProtocol(yield* select(modelNumberSelector, { deviceId }));
  yield* protocol.request({ deviceId, action, payload, requestId });
}

/** Also gives the appliance's answer, and throws its refusal. */
export function* runCommand(
  { deviceId, requestId }: Command,
  action: ProtocolAction,
  payload?: Fields,
): SagaGenerator<unknown> {
  const own = { deviceId, requestId: requestId ?? (yield* drawRequestId(deviceId)) };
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
  const worker = guarded(`${name} saga error: `, ({ payload }: { payload: PayloadOf<Name> & Command }) =>
    sendCommand(payload, action, getPayload(payload)),
  );
  return takeEvery(actions[name].type, worker as (action: unknown) => SagaGenerator<void>);
}

const onlySession = ({ sessionId }: { sessionId?: unknown }): Fields => ({ sessionId });

/** What can be asked of a cook that runs, and of the oven beside it. */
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
