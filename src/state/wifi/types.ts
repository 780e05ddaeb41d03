import type { PromiseState } from '@/state/access/promiseState';
import type { ExclusionState } from './exclusion';

export const ClientStatus = {
  CONNECTED: 'connected',
  CONNECTING: 'connecting',
  DISCONNECTED: 'disconnected',
} as const;
export type ClientStatus = (typeof ClientStatus)[keyof typeof ClientStatus];

/** After this many automatic reconnections, the cloud client waits until the user opens the app again. */
export const MAX_PUBSUB_RECONNECT_ATTEMPTS = 20;

export interface WifiSliceState {
  clientStatus: ClientStatus;
  /**
   * Whether the cloud connection is known to work. `clientStatus` doesn't show this, because it starts as connected.
   */
  isLinked?: boolean;
  /**
   * Whether the last reports may be old, because the connection is or may be down. Any message or new status clears
   * this.
   */
  isInDoubt?: boolean;
  /** Number of automatic reconnections since the last reset. */
  pubSubAutoReconnectCount: number;
  exclusionState: ExclusionState;
  /** Whether the cloud still has to report which of the user's appliances are online. */
  isPresenceAwaited?: boolean;
  /** State of the presence check of all appliances. Undefined before the first check. */
  checkAllDevicesStatusState?: PromiseState;
}

/** An appliance's response to a command that was sent through the cloud. */
export interface CloudCommandStatus {
  /** 0 for success. */
  code?: number;
  data?: unknown;
  requestId?: string | number;
  [field: string]: unknown;
}

export interface CloudMessage {
  topic: string;
  /** The message's content, parsed from JSON. */
  body: unknown;
}
