import { createEvent } from '@/base/event';

/** A connection that was there before and isn't wanted back is "Disconnected", like one that couldn't be made. */
export type ConnectionState = 'Connecting' | 'Connected' | 'ConnectionDisrupted' | 'Disconnected';

export interface ConnectionDrop {
  clientId: string;
  errorCode: number;
}

/** Of the one client that the app uses at the time. */
export const connectionStates = createEvent<ConnectionState>();
export const connectionDrops = createEvent<ConnectionDrop>();

export const iotOnDisconnectHandler = connectionDrops.emit;

let latestState: ConnectionState | undefined;
connectionStates.listen((state) => {
  latestState = state;
});

/** Nothing before the first connection. */
export const getConnectionState = () => latestState;
