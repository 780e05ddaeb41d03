import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsStop, getReportedSessionId } from '@/base/catalogue/cookerStatus';
import { APP_ERROR, Errors } from '@/base/errors';
import { takePayload } from '@/state/access/outcome';
import { commandCenterActionCreators } from '@/state/commandCenter/actions';
import { deviceSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { CookingSessionCommand, type ProtocolAction } from './actions';
import { awaitCookerReport } from './awaitCookerReport';
import { getErrorMessage } from './commandErrors';
import {
  awaitResponseOrReport,
  commandRequestPromise,
  getResponseLimitMs,
  runAndRecordCommand,
} from './commandOutcome';
import { getRequestPayload, isCookerAction } from './cookerBodies';
import { getRequestId } from './requestId';
import type { ActionRequest, DeviceProtocol, Fields, RequestId } from './types';

export function* getReportedCookId(deviceId: string): SagaGenerator<string> {
  return getReportedSessionId((yield* select(deviceSelector, { deviceId }))?.state);
}

/**
 * Throws if the cooker now has another cook than the one that the command is for. The command would end or pause the
 * other cook instead. Without a `sessionId`, the command is for the last cook that the app knows. This happens with old
 * cookers, and if the user presses again after the cook was removed from the app.
 */
function* ensureSameCook(deviceId: string, sessionId: unknown): SagaGenerator<void> {
  const intendedId = String(sessionId || (yield* getReportedCookId(deviceId)));
  yield* awaitCookerReport(deviceId);
  const current = yield* getReportedCookId(deviceId);
  if (intendedId && current && current !== intendedId) {
    throw Errors.RequestFailed({ message: 'The cooker has another cook' }).promiseError;
  }
}

/**
 * Returns the payload with the cook's ID in the form that the cooker uses. Older cookers use numbers, but the app
 * stores texts.
 */
function* nameAsReported(deviceId: string, payload: Fields | undefined): SagaGenerator<Fields | undefined> {
  const sessionId = (yield* select(deviceSelector, { deviceId }))?.state?.session_id;
  const isReportedCook = sessionId !== undefined && String(sessionId) === payload?.sessionId;
  return isReportedCook ? { ...payload, sessionId } : payload;
}

/** Commands that don't contain the cook's ID, so the app must check first which cook the cooker has. */
const unnamed: readonly ProtocolAction[] = [
  CookingSessionCommand.cancelCook,
  CookingSessionCommand.pauseCook,
  CookingSessionCommand.resumeCook,
];

/**
 * Whether the cooker is already in the state that the command would lead to, for example after a second press, or a
 * press on the cooker itself. The cooker then refuses the command, but nothing is wrong.
 */
function* isInTargetState(deviceId: string, action: ProtocolAction): SagaGenerator<boolean> {
  const { operating_state: state } = (yield* select(deviceSelector, { deviceId }))?.state ?? {};
  if (action === CookingSessionCommand.pauseCook) return state === OPERATING_STATE.STOP;
  // A cooker waits for `resumeCook` when it is paused, and also when it has preheated.
  const isWaiting = state === OPERATING_STATE.STOP || state === OPERATING_STATE.PREHEAT_DONE;
  if (action === CookingSessionCommand.resumeCook) return !isWaiting && !deviceIsStop(state);
  const isIdle = deviceIsStop(state) && state !== OPERATING_STATE.PENDING_COOKING;
  return action === CookingSessionCommand.cancelCook && isIdle;
}

/**
 * Waits without a time limit until a cooker reports that the command was carried out or has failed. Pass `deviceId` if
 * it is known.
 */
export function* waitForV1CommandResponse(requestId: RequestId, deviceId?: string) {
  const { device } = yield* takePayload(
    wifiActionCreators.notify,
    (report) => report.device?.last_command?.id === requestId && (!deviceId || report.deviceId === deviceId),
  );
  if (device?.last_command?.status === 0) return { success: true as const };
  // This message is only for logs. The user sees a translated one.
  const message = 'Unit responded with a non-zero status';
  const error = Errors.Command.Failed({ code: APP_ERROR.REQUEST_FAILED, message });
  return { success: false as const, error };
}

function* request({
  deviceId,
  action,
  duration = getResponseLimitMs(action, 'v1'),
  requestId = getRequestId('v1'),
  payload,
}: ActionRequest): SagaGenerator<void> {
  const command = { deviceId, requestId, action, protocolType: 'wifi' } as const;
  yield* runAndRecordCommand(command, 'v1', function* () {
    const named = yield* nameAsReported(deviceId, payload);
    const body = getRequestPayload({ action, requestId, payload: named });
    if (!body) throw Errors.Command.NotSupported({ translationVariables: { action, version: 'v1' } });
    yield* commandRequestPromise({ ...command, protocolVersion: 'v1', loading: true });
    if (unnamed.includes(action)) yield* ensureSameCook(deviceId, payload?.sessionId);
    yield* put(
      commandCenterActionCreators.addCommandObj({
        deviceId,
        commandId: requestId,
        timestamp: Date.now(),
        waitDuration: duration,
        // Store the message with the status, so that the caller can send the command again.
        commandActions: { fail: { params: body } },
      }),
    );
    yield* put(wifiActionCreators.publish({ deviceId, payload: { ...body }, version: 'v1' }));
    const sentCommand = { deviceId, requestId, action, payload };
    const { answer, timeout } = yield* awaitResponseOrReport(
      sentCommand,
      waitForV1CommandResponse(requestId, deviceId),
      duration,
    );
    const isRefused = answer?.success === false && !(yield* isInTargetState(deviceId, action));
    if (timeout || isRefused) throw getErrorMessage({ timeout, error: answer?.error });
    return true;
  });
}

export const cookerProtocol: DeviceProtocol = {
  protocolVersion: 'v1',
  request,
  isActionSupported: ({ action }) => isCookerAction(action),
};
