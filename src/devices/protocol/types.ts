import type { SagaGenerator } from 'typed-redux-saga';
import type { ProtocolAction } from './actions';

export type Fields = Record<string, unknown>;

/** Protocol that an appliance uses: "v1" for cookers, "v2" for thermometer hubs, "v3" for ovens. */
export type ProtocolVersion = 'v1' | 'v2' | 'v3';

/** How a command is sent to an appliance. "wifi" means through the cloud. */
export type Connectivity = 'wifi' | 'bluetooth';

/**
 * ID of a request. Cookers and hubs need a number with 9 digits, ovens a text with 16 characters. A number is never
 * equal to a text with the same digits.
 */
export type RequestId = string | number;

export interface ActionRequest {
  deviceId: string;
  action: ProtocolAction;
  /** How long to wait for the appliance's response, in ms. */
  duration?: number;
  /** Needed only if the caller reads the outcome. */
  requestId?: RequestId;
  payload?: Fields;
}

export interface DeviceProtocol {
  protocolVersion: ProtocolVersion;
  /** Sends a command and records its outcome. Never throws: a failure is recorded, too. */
  request(request: ActionRequest): SagaGenerator<void>;
  isActionSupported(request: { action: ProtocolAction; manifestVersion?: string }): boolean;
}
