import type { SagaGenerator } from 'typed-redux-saga';
import type { ProtocolAction } from './actions';

export type Fields = Record<string, unknown>;

/** Which language an appliance speaks: cookers "v1", thermometer hubs "v2", ovens "v3". */
export type ProtocolVersion = 'v1' | 'v2' | 'v3';

/** How a command travels: "wifi" through the cloud. */
export type Connectivity = 'wifi' | 'bluetooth';

/** 9 digits for cookers and hubs, 16 characters for ovens. Compared with its type. */
export type RequestId = string | number;

export interface ActionRequest {
  deviceId: string;
  action: ProtocolAction;
  /** How long to wait for the appliance, in ms. */
  duration?: number;
  /** A caller that wants to read the outcome gives one. */
  requestId?: RequestId;
  payload?: Fields;
}

export interface DeviceProtocol {
  protocolVersion: ProtocolVersion;
  /** Never fails: whatever went wrong is the command's recorded outcome. */
  request(request: ActionRequest): SagaGenerator<void>;
  isActionSupported(question: { action: ProtocolAction; manifestVersion?: string }): boolean;
}
