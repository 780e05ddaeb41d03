import type { UnknownAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { OutcomeMeta } from './outcome';
import type { PromiseState } from './promiseState';

/** State of one kind of request. All appliances share it, so it describes the latest request of any of them. */
export interface ApplianceRequestState<Data = unknown, Failure = PromiseError>
  extends PromiseState<Data, Failure>,
    Pick<OutcomeMeta, 'deviceId' | 'requestId'> {}

interface Named extends Pick<OutcomeMeta, 'deviceId' | 'requestId'> {
  /** The discovered appliance. Replaces `deviceId` in requests that are made before the appliance's id is known. */
  peripheral?: { advertisingData?: { device_id?: string } };
}

/**
 * Returns the ids of the appliance and the request that an action belongs to. Outcomes have these ids in `meta`,
 * requests in their payload.
 */
export function getRequestIds({
  payload,
  meta,
}: UnknownAction): Pick<ApplianceRequestState, 'deviceId' | 'requestId'> {
  const { deviceId, requestId, peripheral } = (meta ?? payload ?? {}) as Named;
  return { deviceId: deviceId ?? peripheral?.advertisingData?.device_id, requestId };
}

/** Returns the request's state. Undefined if the latest request was for another appliance. */
export const getApplianceRequestState = <Data, Failure>(
  request: ApplianceRequestState<Data, Failure> | undefined,
  deviceId: string,
): ApplianceRequestState<Data, Failure> | undefined => (request?.deviceId === deviceId ? request : undefined);
