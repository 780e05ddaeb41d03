/*
 * Sends commands to ovens, which are reached only through the cloud here. A request builds the
 * body, records the command as loading, publishes it and then waits for a response or for a report
 * that shows the effect. Errors thrown on the way pass through `runAndRecordCommand`.
 */
import { put, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { waitForWifiCommandResponse } from './cloud/response';
import { getCommandResponseError } from './commandErrors';
import {
  awaitResponseOrReport,
  commandRequestPromise,
  getResponseLimitMs,
  runAndRecordCommand,
} from './commandOutcome';
import { getRequestPayload, isOvenAction } from './ovenBodies';
import { getRequestId } from './requestId';
import type { ActionRequest, DeviceProtocol } from './types';

function* request({
  deviceId,
  action,
  duration = getResponseLimitMs(action, 'v3'),
  requestId = getRequestId('v3'),
  payload,
}: ActionRequest): SagaGenerator<void> {
  // The link is known from the start, so it can be part of the command at once.
  const command = { deviceId, requestId, action, protocolType: 'wifi' } as const;
  yield* runAndRecordCommand(command, 'v3', function* () {
    // The request ID comes last, so it replaces one that the payload may contain. Otherwise the
    // response could not be matched.
    const body = getRequestPayload({ action, payload: { ...payload, requestId } });
    if (!body) throw Errors.Command.NotSupported({ translationVariables: { action, version: 'v3' } });
    yield* commandRequestPromise({ ...command, protocolVersion: 'v3', loading: true });
    yield* put(wifiActionCreators.publish({ deviceId, payload: { ...body }, version: 'v3' }));
    const sentCommand = { deviceId, requestId, action, payload };
    const { answer, isDone, timeout } = yield* awaitResponseOrReport(
      sentCommand,
      waitForWifiCommandResponse(requestId, deviceId),
      duration,
    );
    // A report that shows the command as done is enough, whatever the response. Otherwise only
    // code 0 is a success: after a timeout there is no answer, its code is undefined and the
    // command fails.
    if (!isDone && answer?.code !== 0) throw getCommandResponseError({ responseCode: answer?.code, timeout });
    // Return an object even if the response has no data. Otherwise the command would seem to have no outcome yet.
    return answer?.data ?? {};
  });
}

export const ovenProtocol: DeviceProtocol = {
  protocolVersion: 'v3',
  request,
  // Ignores the firmware version that callers may pass along.
  isActionSupported: ({ action }) => isOvenAction(action),
};
