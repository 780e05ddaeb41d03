import type { SagaGenerator } from 'typed-redux-saga';
import { takePayload } from '@/state/access/outcome';
import { wifiActionCreators } from '@/state/wifi/actions';
import type { CloudCommandStatus } from '@/state/wifi/types';
import type { RequestId } from '../types';

/** Waits without a time limit for an appliance's response through the cloud. Pass `deviceId` if it is known. */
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
