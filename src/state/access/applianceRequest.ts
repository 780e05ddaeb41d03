import type { UnknownAction } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { OutcomeMeta } from './outcome';
import type { PromiseState } from './promiseState';

/** One record for all appliances: it tells of the latest phase of any of them. */
export interface ApplianceRequest<Data = unknown, Failure = PromiseError>
  extends PromiseState<Data, Failure>,
    Pick<OutcomeMeta, 'deviceId' | 'requestId'> {}

interface Named extends Pick<OutcomeMeta, 'deviceId' | 'requestId'> {
  /** The appliance, where the request was made before its id was known. */
  peripheral?: { advertisingData?: { device_id?: string } };
}

/** Requests say themselves whose they are, outcomes beside them. */
export function readOwner({
  payload,
  meta,
}: UnknownAction): Pick<ApplianceRequest, 'deviceId' | 'requestId'> {
  const { deviceId, requestId, peripheral } = (meta ?? payload ?? {}) as Named;
  return { deviceId: deviceId ?? peripheral?.advertisingData?.device_id, requestId };
}

/** The record as far as it tells of this appliance. */
export const ofAppliance = <Data, Failure>(
  request: ApplianceRequest<Data, Failure> | undefined,
  deviceId: string,
): ApplianceRequest<Data, Failure> | undefined => (request?.deviceId === deviceId ? request : undefined);
