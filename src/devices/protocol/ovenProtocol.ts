import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { waitForWifiCommandResponse } from './cloud/response';
import { getCommandResponseError } from './commandErrors';
import { commandRequestPromise, recordOutcome } from './commandOutcome';
import { getRequestPayload, isOvenAction } from './ovenBodies';
import { getRequestId } from './requestId';
import type { ActionRequest, DeviceProtocol } from './types';

/** How long an oven may take to answer, in ms. */
const WAIT = 10_000;

function* request({
  deviceId,
  action,
  duration = WAIT,
  requestId = getRequestId('v3'),
  payload,
}: ActionRequest): SagaGenerator<void> {
  const command = { deviceId, requestId, action, protocolType: 'wifi' } as const;
  yield* recordOutcome(command, 'v3', function* () {
    const body = getRequestPayload({ action, payload: { ...payload, requestId } });
    if (!body) throw Errors.Command.NotSupported({ translationVariables: { action, version: 'v3' } });
    yield* commandRequestPromise({ ...command, protocolVersion: 'v3', loading: true });
    yield* put(wifiActionCreators.publish({ deviceId, payload: { ...body }, version: 'v3' }));
    const { response, timeout } = yield* race({
      response: waitForWifiCommandResponse(requestId, deviceId),
      timeout: delay(duration),
    });
    if (response?.code !== 0) throw getCommandResponseError({ responseCode: response?.code, timeout });
    // Without data an outcome would look as if there were none yet.
    return response.data ?? {};
  });
}

export const ovenProtocol: DeviceProtocol = {
  protocolVersion: 'v3',
  request,
  isActionSupported: ({ action }) => isOvenAction(action),
};
