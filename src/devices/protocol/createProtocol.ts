import { type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { modelNumberSelector } from '@/state/device/selectors';
import { cookerProtocol } from './cookerProtocol';
import { hubProtocol } from './hubProtocol';
import { ovenProtocol } from './ovenProtocol';
import { getRequestId } from './requestId';
import type { DeviceProtocol, ProtocolVersion, RequestId } from './types';

/** Protocols, keyed by version. They are combined here so that they don't have to import each other. */
const protocols: Record<ProtocolVersion, DeviceProtocol> = {
  v1: cookerProtocol,
  v2: hubProtocol,
  v3: ovenProtocol,
};

/** Returns the protocol version of a model. Unknown models get the newest one. */
function getProtocolVersion(modelNumber: string): ProtocolVersion {
  if (smartCookerTypes.includes(modelNumber)) return 'v1';
  return thermometerTypes.includes(modelNumber) ? 'v2' : 'v3';
}

export const createProtocol = (modelNumber: string): DeviceProtocol =>
  protocols[getProtocolVersion(modelNumber)];

/** Returns a new request ID in the form that the appliance accepts. */
export function* createRequestId(deviceId: string): SagaGenerator<RequestId> {
  return getRequestId(getProtocolVersion(yield* select(modelNumberSelector, { deviceId })));
}
