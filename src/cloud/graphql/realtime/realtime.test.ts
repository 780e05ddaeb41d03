import { gql } from '@apollo/client';
import { Observable } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import { onRealtimeReconnect } from '@/cloud/graphql/links/realtimeLink';
import { authService } from '@/platform/identity';
import { networkActionCreators } from '@/state/network/actions';
import { startTestStore } from '@/testing/testStore';
import { RealtimeConnection } from './RealtimeConnection';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));

/** Replaces `WebSocket`, so that tests can play the service. */
class FakeSocket {
  static readonly OPEN = 1;
  static all: FakeSocket[] = [];
  readyState = FakeSocket.OPEN;
  sentMessages: { type: string; id?: string; payload?: { extensions: { authorization: object } } }[] = [];
  onopen?: () => void;
  onclose?: () => void;
  onmessage?: (event: { data: string }) => void;
  readonly address: string;

  constructor(address: string) {
    this.address = address;
    FakeSocket.all.push(this);
  }

  send(text: string) {
    this.sentMessages.push(JSON.parse(text));
  }

  close() {
    this.readyState = 3;
  }

  receiveMessage(message: object) {
    this.onmessage?.({ data: JSON.stringify(message) });
  }

  async accept() {
    this.onopen?.();
    this.receiveMessage({ type: 'connection_ack', payload: { connectionTimeoutMs: 60_000 } });
    await vi.advanceTimersByTimeAsync(0);
  }

  get started() {
    return this.sentMessages.filter(({ type }) => type === 'start');
  }
}

let token: string;
let connection: RealtimeConnection;

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
  FakeSocket.all = [];
  token = 'first';
  connection = new RealtimeConnection({
    endpoint: 'https://x1.appsync-api.us-east-1.amazonaws.com/graphql',
    getToken: async () => token,
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function listen(query: string) {
  const received: unknown[] = [];
  const events = new Observable((subscriber) => connection.subscribe({ query, variables: {} }, subscriber));
  const subscription = events.subscribe({
    next: (event) => received.push(event),
    complete: () => received.push('end'),
  });
  return { received, end: () => subscription.unsubscribe() };
}

const socket = async () => {
  await vi.advanceTimersByTimeAsync(0);
  const last = FakeSocket.all.at(-1);
  if (!last) throw new Error('Nobody connected');
  return last;
};

test('subscriptions share a socket, which closes after the last one ends', async () => {
  const first = listen('a');
  const second = listen('b');
  const { host, pathname, searchParams } = new URL((await socket()).address);
  expect(host + pathname).toBe('x1.appsync-realtime-api.us-east-1.amazonaws.com/graphql');
  const authorization = { host: 'x1.appsync-api.us-east-1.amazonaws.com', Authorization: 'first' };
  expect(JSON.parse(atob(searchParams.get('header') ?? ''))).toEqual(authorization);

  const server = await socket();
  await server.accept();
  expect(server.started.map(({ id }) => id)).toEqual(['1', '2']);
  expect(server.started[0]?.payload?.extensions).toEqual({ authorization });
  server.receiveMessage({ type: 'data', id: '2', payload: { data: { x: 1 } } });
  expect([first.received, second.received]).toEqual([[], [{ data: { x: 1 } }]]);

  first.end();
  expect(server.readyState).toBe(FakeSocket.OPEN);
  second.end();
  expect(server.readyState).not.toBe(FakeSocket.OPEN);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(FakeSocket.all).toHaveLength(1);
});

test.each<[string, (server: FakeSocket) => unknown]>([
  ['was closed', (server) => server.onclose?.()],
  [
    'the service rejected',
    (server) =>
      server.receiveMessage({ type: 'connection_error', payload: { errors: [{ message: 'Internal' }] } }),
  ],
  ['stopped responding', () => vi.advanceTimersByTimeAsync(60_000)],
])('a connection that %s is restored with the current token', async (_case, breakConnection) => {
  listen('a');
  await (await socket()).accept();
  token = 'second';
  await breakConnection(await socket());
  await vi.advanceTimersByTimeAsync(2_000);
  expect(FakeSocket.all).toHaveLength(2);
  const server = await socket();
  await server.accept();
  expect(server.started[0]?.payload?.extensions.authorization).toMatchObject({ Authorization: 'second' });
});

test('no token is requested after the last subscription has ended', async () => {
  const getToken = vi.fn(async () => Promise.reject(new Error('offline')));
  connection = new RealtimeConnection({ endpoint: 'https://x1.example/graphql', getToken });
  const { end } = listen('a');
  end();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(getToken).toHaveBeenCalledTimes(1);
});

test.each(['connection_error', 'error'])('a rejection by %s reaches the caller as errors', async (type) => {
  const { received } = listen('a');
  await (await socket()).accept();
  const errors = [{ errorType: 'UnauthorizedException', message: 'You may not do this' }];
  (await socket()).receiveMessage({ type, id: '1', payload: { errors } });
  // An error with this message causes the next step of the link to refresh the token.
  expect(received).toEqual([{ data: null, errors: [{ ...errors[0], message: 'Unauthorized' }] }, 'end']);
});

test.each(['complete', 'error'])(
  'the socket closes when the service ends the last subscription by %s',
  async (type) => {
    listen('a');
    listen('b');
    const server = await socket();
    await server.accept();
    server.receiveMessage({ type, id: '1' });
    expect(server.readyState).toBe(FakeSocket.OPEN);
    server.receiveMessage({ type, id: '2' });
    expect(server.readyState).not.toBe(FakeSocket.OPEN);
    await vi.advanceTimersByTimeAsync(600_000);
    expect(FakeSocket.all).toHaveLength(1);
  },
);

test('a subscriber that returns after the service ended its subscription is informed that it missed events', async () => {
  const onMissedEvents = vi.fn();
  connection = new RealtimeConnection({
    endpoint: 'https://x1.example/graphql',
    getToken: async () => 'token',
    onMissedEvents,
  });
  listen('a');
  listen('b');
  const server = await socket();
  await server.accept();
  server.receiveMessage({ type: 'start_ack', id: '1' });
  server.receiveMessage({ type: 'complete', id: '1' });
  expect(onMissedEvents).not.toHaveBeenCalled();
  listen('a');
  server.receiveMessage({ type: 'start_ack', id: '3' });
  expect(onMissedEvents).toHaveBeenCalledTimes(1);
  listen('c');
  server.receiveMessage({ type: 'start_ack', id: '4' });
  expect(onMissedEvents).toHaveBeenCalledTimes(1);

  // After a rejection, subscriptions restart one by one, perhaps seconds apart.
  server.receiveMessage({ type: 'connection_error', payload: { errors: [{ message: 'Unauthorized' }] } });
  listen('a');
  listen('b');
  const next = await socket();
  await next.accept();
  next.receiveMessage({ type: 'start_ack', id: '5' });
  next.receiveMessage({ type: 'start_ack', id: '6' });
  expect(onMissedEvents).toHaveBeenCalledTimes(3);
});

test('a rejected subscription restarts when the identity provider is back, and reports missed events', async () => {
  const refreshToken = vi.mocked(authService.refreshToken).mockRejectedValue(new Error('away'));
  const onMissedEvents = vi.fn();
  const stopHearing = onRealtimeReconnect(onMissedEvents);
  startTestStore({
    state: { Auth: { user: { user_id: 'U1', token: 'old', expires_at: Date.now() + 1e9 } } },
  });
  const onResult = vi.fn();
  const query = gql`
    subscription OnSoup {
      soupReady
    }
  `;
  const subscription = graphqlClient.subscribe({ query }).subscribe(onResult);
  const firstSocket = await socket();
  await firstSocket.accept();
  const id = firstSocket.started[0]?.id;
  firstSocket.receiveMessage({ type: 'start_ack', id });
  expect(onMissedEvents).not.toHaveBeenCalled();
  const errors = [{ message: 'Unauthorized' }];
  firstSocket.receiveMessage({ type: 'error', id, payload: { errors } });

  const tokenOf = ({ address }: FakeSocket) =>
    JSON.parse(atob(new URL(address).searchParams.get('header') ?? '')).Authorization;
  const rejectConnections = async (seconds: number) => {
    for (let second = 0; second < seconds; second += 1) {
      await vi.advanceTimersByTimeAsync(1000);
      const server = await socket();
      if (tokenOf(server) === 'old') server.receiveMessage({ type: 'connection_error', payload: { errors } });
    }
  };
  await rejectConnections(120);
  expect(FakeSocket.all.length).toBeGreaterThan(3);
  expect(FakeSocket.all.length).toBeLessThan(12);

  const fresh = `head.${btoa('{"exp":9999999999}')}.sign`;
  refreshToken.mockResolvedValue({ token: fresh });
  while (tokenOf(await socket()) === 'old') await rejectConnections(1);
  const server = await socket();
  await server.accept();
  server.receiveMessage({ type: 'start_ack', id: server.started[0]?.id });
  expect(onMissedEvents).toHaveBeenCalledTimes(1);
  server.receiveMessage({ type: 'data', id: server.started[0]?.id, payload: { data: { soupReady: true } } });
  expect(onResult).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ data: { soupReady: true } }));

  subscription.unsubscribe();
  stopHearing();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(FakeSocket.all.at(-1)).toBe(server);
});

test('a service that accepts each connection and closes it again gets few connections', async () => {
  const { end } = listen('a');
  const until = Date.now() + 600_000;
  while (Date.now() < until) {
    const current = await socket();
    if (current.readyState === FakeSocket.OPEN) {
      await current.accept();
      await vi.advanceTimersByTimeAsync(700);
      current.close();
      current.onclose?.();
    }
    await vi.advanceTimersByTimeAsync(500);
  }
  expect(FakeSocket.all.length).toBeLessThan(20);
  expect(FakeSocket.all.filter(({ started }) => started.length > 0)).toHaveLength(1);

  // After a connection that has lasted, the next one is used at once, and the next pause is short again.
  while ((await socket()).readyState !== FakeSocket.OPEN) await vi.advanceTimersByTimeAsync(500);
  await (await socket()).accept();
  await vi.advanceTimersByTimeAsync(12_000);
  end();
  const later = listen('a');
  const next = await socket();
  await next.accept();
  expect(next.started).toHaveLength(1);
  const count = FakeSocket.all.length;
  next.onclose?.();
  await vi.advanceTimersByTimeAsync(1500);
  expect(FakeSocket.all).toHaveLength(count + 1);
  later.end();
});

test('subscriptions restart as soon as the internet is back, and report that events were missed', async () => {
  const { dispatch } = startTestStore({
    state: { Auth: { user: { user_id: 'U1', token: 'old', expires_at: Date.now() + 1e9 } } },
  });
  const onMissedEvents = vi.fn();
  const stopHearing = onRealtimeReconnect(onMissedEvents);
  const report = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable }));
  const query = gql`
    subscription OnSoup {
      soupReady
    }
  `;
  const subscription = graphqlClient.subscribe({ query }).subscribe(() => undefined);
  const begin = async () => {
    const server = await socket();
    await server.accept();
    server.receiveMessage({ type: 'start_ack', id: server.started[0]?.id });
  };
  await begin();
  report(true);
  expect(FakeSocket.all).toHaveLength(1);

  // The network goes and comes back. The socket is dead, but never reports that it has closed.
  report(false);
  report(true);
  await begin();
  expect([FakeSocket.all.length, onMissedEvents.mock.calls.length]).toEqual([2, 1]);

  // After a long time offline, the pauses between retries are long.
  report(false);
  for (let count = 0; count < 8; count += 1) {
    (await socket()).onclose?.();
    await vi.advanceTimersByTimeAsync(80_000);
  }
  (await socket()).onclose?.();
  const before = FakeSocket.all.length;
  report(true);
  await begin();
  expect([FakeSocket.all.length, onMissedEvents.mock.calls.length]).toEqual([before + 1, 2]);

  subscription.unsubscribe();
  stopHearing();
});
