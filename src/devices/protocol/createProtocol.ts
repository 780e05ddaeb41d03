import { type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { modelNumberSelector } from '@/state/device/selectors';
import { cookerProtocol } from './cookerProtocol';
import { hubProtocol } from './hubProtocol';
import { ovenProtocol } from './ovenProtocol';
import { getRequestId } from './requestId';
import type { DeviceProtocol, ProtocolVersion, RequestId } from './types';

/** By version, so that a protocol never imports the others. */
const protocols: Record<ProtocolVersion, DeviceProtocol> = {
  v1: cookerProtocol,
  v2: hubProtocol,
  v3: ovenProtocol,
};

/** Whatever the catalogue doesn't know is taken for the newest. */
function getProtocolVersion(modelNumber: string): ProtocolVersion {
  if (smartCookerTypes.includes(modelNumber)) return 'v1';
  return thermometerTypes.includes(modelNumber) ? 'v2' : 'v3';
}

export const createProtocol = (modelNumber: string): DeviceProtocol =>
  protocols[getProtocolVersion(modelNumber)];

/** A new id in the form that the appliance takes; it refuses the others' forms. */
export function* drawRequestId(deviceId: string): SagaGenerator<RequestId> {
  return getRequestId(getProtocolVersion(yield* select(modelNumberSelector, { deviceId })));
}
