import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { cookerProtocol } from './cookerProtocol';
import { hubProtocol } from './hubProtocol';
import { ovenProtocol } from './ovenProtocol';
import type { DeviceProtocol, ProtocolVersion } from './types';

/** By version, so that a protocol never imports the others. */
const protocols: Record<ProtocolVersion, DeviceProtocol> = {
  v1: cookerProtocol,
  v2: hubProtocol,
  v3: ovenProtocol,
};

/** Whatever the catalogue doesn't know is taken for the newest. */
export function getProtocolVersion(modelNumber: string): ProtocolVersion {
  if (smartCookerTypes.includes(modelNumber)) return 'v1';
  return thermometerTypes.includes(modelNumber) ? 'v2' : 'v3';
}

export const createProtocol = (modelNumber: string): DeviceProtocol =>
  protocols[getProtocolVersion(modelNumber)];
