import { buffers, eventChannel } from 'redux-saga';
import type { CloudMessage } from '@/state/wifi/types';
import {
  type ConnectionDrop,
  type ConnectionState,
  connectionDrops,
  connectionStates,
} from './connectionEvents';
import type { TorvelAWSIoTProvider } from './TorvelAWSIoTProvider';

/** Ticks until it is closed. */
export const startInterval = (period = 1000) =>
  eventChannel<number>((emit) => {
    const timer = setInterval(() => emit(period), period);
    return () => clearInterval(timer);
  });

interface SubscriptionNotice {
  next?: CloudMessage;
  error?: unknown;
}

/** Subscribes at once, and unsubscribes when it is closed. */
export const createPubSubChannel = (client: TorvelAWSIoTProvider, topics: string[]) =>
  eventChannel<SubscriptionNotice>(
    (emit) => client.subscribe(topics, { next: (next) => emit({ next }), error: (error) => emit({ error }) }),
    buffers.expanding(),
  );

export const createPubSubConnectionChannel = () =>
  eventChannel<{ connectionState: ConnectionState }>(
    (emit) => connectionStates.listen((connectionState) => emit({ connectionState })),
    buffers.expanding(),
  );

export const createIoTOnDisconnectChannel = () =>
  eventChannel<ConnectionDrop>((emit) => connectionDrops.listen(emit), buffers.expanding());
