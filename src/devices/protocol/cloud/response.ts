import { call, delay, race, type SagaGenerator } from 'typed-redux-saga';
import type { PromiseError } from '@/base/errors';
import { takePayload } from '@/state/access/outcome';
import { wifiActionCreators } from '@/state/wifi/actions';
import type { CloudCommandStatus } from '@/state/wifi/types';
import { getCommandResponseError } from '../commandErrors';
import type { Fields, RequestId } from '../types';

const ANSWER_LIMIT_MS = 5000;

/** Waits without end for an appliance's answer through the cloud; name the appliance where it is known. */
export function* waitForWifiCommandResponse(
  requestId: RequestId,
  deviceId?: string,
): SagaGenerator<CloudCommandStatus> {
  const { status = {} } = yield* takePayload(
    wifiActionCreators.notify,
    (report) => report.status?.requestId === requestId && (!deviceId || report.deviceId === deviceId),
  );
  return status;
}

interface Sending {
  deviceId: string;
  requestId: RequestId;
  data?: Fields;
}

/** Sends a command and gives what became of it: its own data when it has some, else the appliance's. */
export function* sendForAnswer(
  { deviceId, requestId, data }: Sending,
  /** Is over when the command is on its way. */
  send: () => SagaGenerator<unknown>,
): SagaGenerator<{ data: unknown; error?: undefined } | { data?: undefined; error: PromiseError }> {
  const { response, timeout } = yield* race({
    // From the start, as an appliance may answer before the sending is over.
    response: waitForWifiCommandResponse(requestId, deviceId),
    timeout: call(function* () {
      yield* send();
      yield* delay(ANSWER_LIMIT_MS);
      return true;
    }),
  });
  if (response?.code === 0) return { data: data ?? response.data ?? {} };
  return { error: getCommandResponseError({ responseCode: response?.code, timeout }) };
}
