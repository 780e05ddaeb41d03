import { createEvent } from '@/base/event';

/**
 * After a drop the state is `ConnectionDisrupted`. It is `Disconnected` if no connection is needed, or none could be
 * opened.
 */
export type ConnectionState = 'Connecting' | 'Connected' | 'ConnectionDisrupted' | 'Disconnected';

export interface ConnectionDrop {
  clientId: string;
  errorCode: number;
}

/** States of the connection to the broker. */
export const connectionStates = createEvent<ConnectionState>();
export const connectionDrops = createEvent<ConnectionDrop>();

export const iotOnDisconnectHandler = connectionDrops.emit;

let latestState: ConnectionState | undefined;
connectionStates.listen((state) => {
  latestState = state;
});

/** Returns the latest state of the connection. Undefined before the first connection. */
export const getConnectionState = () => latestState;
