import type { PromiseState } from '@/state/access/promiseState';
import type { ExclusionState } from './exclusion';

export const ClientStatus = {
  CONNECTED: 'connected',
  CONNECTING: 'connecting',
  DISCONNECTED: 'disconnected',
} as const;
export type ClientStatus = (typeof ClientStatus)[keyof typeof ClientStatus];

/** After so many reconnections by itself the cloud client waits for the user to come back to the app. */
export const MAX_PUBSUB_RECONNECT_ATTEMPTS = 20;

export interface WifiSliceState {
  clientStatus: ClientStatus;
  /** The cloud was heard since the app started, and hasn't been lost: `clientStatus` begins with hope alone. */
  isLinked?: boolean;
  /** The app waits for a sign of life on the line: what it last heard may be old. Any message and each new status end that. */
  isInDoubt?: boolean;
  /** Reconnections that the cloud client made by itself since the last reset. */
  pubSubAutoReconnectCount: number;
  exclusionState: ExclusionState;
  /** The cloud has yet to say, for the first time, which appliances of this person it can reach. */
  isPresenceAwaited?: boolean;
  /** The presence check of all appliances; absent before the first. */
  checkAllDevicesStatusState?: PromiseState;
}

/** An appliance's answer to a command that went through the cloud. */
export interface CloudCommandStatus {
  /** 0 for success. */
  code?: number;
  data?: unknown;
  requestId?: string | number;
  [field: string]: unknown;
}

/** One message as the cloud client delivers it. */
export interface CloudMessage {
  topic: string;
  /** The parsed JSON. */
  body: unknown;
}
