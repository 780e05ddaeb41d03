import { buffers, eventChannel } from 'redux-saga';
import { call, delay, race, type SagaGenerator, take } from 'typed-redux-saga';
import type { CloudMessage } from '@/state/wifi/types';
import {
  type ConnectionDrop,
  type ConnectionState,
  connectionDrops,
  connectionStates,
  getConnectionState,
} from './connectionEvents';
import type { TorvelAWSIoTProvider } from './TorvelAWSIoTProvider';

export const startInterval = (period = 1000) =>
  eventChannel<number>((emit) => {
    const timer = setInterval(() => emit(period), period);
    return () => clearInterval(timer);
  });

interface SubscriptionNotice {
  next?: CloudMessage;
  error?: unknown;
}

/**
 * Returns a channel with the messages of these topics. Subscribes at once, and unsubscribes when the channel is closed.
 */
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

/** Maximum time that it takes to open a slow connection. */
export const CONNECTION_LIMIT_MS = 30_000;

/**
 * Waits while the client is connecting, which takes several responses from the cloud. Otherwise the time limit of the
 * next message would expire before the connection is open.
 */
export function* awaitOpenConnection(): SagaGenerator<void> {
  if (getConnectionState() !== 'Connecting') return;
  const states = yield* call(createPubSubConnectionChannel);
  function* listen(): SagaGenerator<void> {
    while (getConnectionState() === 'Connecting') yield* take(states);
  }
  try {
    yield* race([call(listen), delay(CONNECTION_LIMIT_MS)]);
  } finally {
    states.close();
  }
}
