import { gql } from '@apollo/client';
import { Observable } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import { onRealtimeGap } from '@/cloud/graphql/links/realtimeLink';
import { authService } from '@/platform/identity';
import { networkActionCreators } from '@/state/network/actions';
import { startTestStore } from '@/testing/testStore';
import { RealtimeConnection } from './RealtimeConnection';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));

/** The service's side of each connection. */
class FakeSocket {
  static readonly OPEN = 1;
  static all: FakeSocket[] = [];
  readyState = FakeSocket.OPEN;
  heard: { type: string; id?: string; payload?: { extensions: { authorization: object } } }[] = [];
  onopen?: () => void;
  onclose?: () => void;
  onmessage?: (event: { data: string }) => void;
  readonly address: string;

  constructor(address: string) {
    this.address = address;
    FakeSocket.all.push(this);
  }

  send(text: string) {
    this.heard.push(JSON.parse(text));
  }

  close() {
    this.readyState = 3;
  }

  say(message: object) {
    this.onmessage?.({ data: JSON.stringify(message) });
  }

  async accept() {
    this.onopen?.();
    this.say({ type: 'connection_ack', payload: { connectionTimeoutMs: 60_000 } });
    await vi.advanceTimersByTimeAsync(0);
  }

  get started() {
    return this.heard.filter(({ type }) => type === 'start');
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
  const heard: unknown[] = [];
  const events = new Observable((subscriber) => connection.subscribe({ query, variables: {} }, subscriber));
  const subscription = events.subscribe({
    next: (event) => heard.push(event),
    complete: () => heard.push('end'),
  });
  return { heard, end: () => subscription.unsubscribe() };
}

const socket = async () => {
  await vi.advanceTimersByTimeAsync(0);
  const last = FakeSocket.all.at(-1);
  if (!last) throw new Error('Nobody connected');
  return last;
};

test('subscriptions share a socket that closes after the last', async () => {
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
  server.say({ type: 'data', id: '2', payload: { data: { x: 1 } } });
  expect([first.heard, second.heard]).toEqual([[], [{ data: { x: 1 } }]]);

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
    'the service could not keep',
    (server) => server.say({ type: 'connection_error', payload: { errors: [{ message: 'Internal' }] } }),
  ],
  ['fell silent', () => vi.advanceTimersByTimeAsync(60_000)],
])('a connection that %s comes back with the token of then', async (_case, lose) => {
  listen('a');
  await (await socket()).accept();
  token = 'second';
  await lose(await socket());
  await vi.advanceTimersByTimeAsync(2_000);
  expect(FakeSocket.all).toHaveLength(2);
  const server = await socket();
  await server.accept();
  expect(server.started[0]?.payload?.extensions.authorization).toMatchObject({ Authorization: 'second' });
});

test('nobody asks for a token any more once the last listener has gone', async () => {
  const getToken = vi.fn(async () => Promise.reject(new Error('offline')));
  connection = new RealtimeConnection({ endpoint: 'https://x1.example/graphql', getToken });
  const { end } = listen('a');
  end();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(getToken).toHaveBeenCalledTimes(1);
});

test.each(['connection_error', 'error'])('a refusal by %s reaches the caller as errors', async (type) => {
  const { heard } = listen('a');
  await (await socket()).accept();
  const errors = [{ errorType: 'UnauthorizedException', message: 'You may not do this' }];
  (await socket()).say({ type, id: '1', payload: { errors } });
  // By this message the next step knows that the token needs to be replaced.
  expect(heard).toEqual([{ data: null, errors: [{ ...errors[0], message: 'Unauthorized' }] }, 'end']);
});

test.each(['complete', 'error'])(
  'the socket closes when the service ends the last subscription by %s',
  async (type) => {
    listen('a');
    listen('b');
    const server = await socket();
    await server.accept();
    server.say({ type, id: '1' });
    expect(server.readyState).toBe(FakeSocket.OPEN);
    server.say({ type, id: '2' });
    expect(server.readyState).not.toBe(FakeSocket.OPEN);
    await vi.advanceTimersByTimeAsync(600_000);
    expect(FakeSocket.all).toHaveLength(1);
  },
);

test('a listener that comes back after the service has ended its subscription learns of the gap', async () => {
  const onGap = vi.fn();
  connection = new RealtimeConnection({
    endpoint: 'https://x1.example/graphql',
    getToken: async () => 'token',
    onGap,
  });
  listen('a');
  listen('b');
  const server = await socket();
  await server.accept();
  server.say({ type: 'start_ack', id: '1' });
  server.say({ type: 'complete', id: '1' });
  expect(onGap).not.toHaveBeenCalled();
  listen('a');
  server.say({ type: 'start_ack', id: '3' });
  expect(onGap).toHaveBeenCalledTimes(1);
  listen('c');
  server.say({ type: 'start_ack', id: '4' });
  expect(onGap).toHaveBeenCalledTimes(1);

  // After a refusal they come back one by one, the last perhaps seconds after the first.
  server.say({ type: 'connection_error', payload: { errors: [{ message: 'Unauthorized' }] } });
  listen('a');
  listen('b');
  const next = await socket();
  await next.accept();
  next.say({ type: 'start_ack', id: '5' });
  next.say({ type: 'start_ack', id: '6' });
  expect(onGap).toHaveBeenCalledTimes(3);
});

test('a refused subscription outlasts an identity provider that is away, and the gap is told', async () => {
  const refreshToken = vi.mocked(authService.refreshToken).mockRejectedValue(new Error('away'));
  const onGap = vi.fn();
  const stopHearing = onRealtimeGap(onGap);
  startTestStore({
    state: { Auth: { user: { user_id: 'U1', token: 'old', expires_at: Date.now() + 1e9 } } },
  });
  const heard = vi.fn();
  const query = gql`
    subscription OnSoup {
      soupReady
    }
  `;
  const subscription = graphqlClient.subscribe({ query }).subscribe(heard);
  const refused = await socket();
  await refused.accept();
  const id = refused.started[0]?.id;
  refused.say({ type: 'start_ack', id });
  expect(onGap).not.toHaveBeenCalled();
  const errors = [{ message: 'Unauthorized' }];
  refused.say({ type: 'error', id, payload: { errors } });

  const tokenOf = ({ address }: FakeSocket) =>
    JSON.parse(atob(new URL(address).searchParams.get('header') ?? '')).Authorization;
  const refuseFor = async (seconds: number) => {
    for (let second = 0; second < seconds; second += 1) {
      await vi.advanceTimersByTimeAsync(1000);
      const server = await socket();
      if (tokenOf(server) === 'old') server.say({ type: 'connection_error', payload: { errors } });
    }
  };
  await refuseFor(120);
  expect(FakeSocket.all.length).toBeGreaterThan(3);
  expect(FakeSocket.all.length).toBeLessThan(12);

  const fresh = `head.${btoa('{"exp":9999999999}')}.sign`;
  refreshToken.mockResolvedValue({ token: fresh });
  while (tokenOf(await socket()) === 'old') await refuseFor(1);
  const server = await socket();
  await server.accept();
  server.say({ type: 'start_ack', id: server.started[0]?.id });
  expect(onGap).toHaveBeenCalledTimes(1);
  server.say({ type: 'data', id: server.started[0]?.id, payload: { data: { soupReady: true } } });
  expect(heard).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ data: { soupReady: true } }));

  subscription.unsubscribe();
  stopHearing();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(FakeSocket.all.at(-1)).toBe(server);
});

test('subscriptions begin anew as soon as the internet is back, and the gap is told', async () => {
  const { dispatch } = startTestStore({
    state: { Auth: { user: { user_id: 'U1', token: 'old', expires_at: Date.now() + 1e9 } } },
  });
  const onGap = vi.fn();
  const stopHearing = onRealtimeGap(onGap);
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
    server.say({ type: 'start_ack', id: server.started[0]?.id });
  };
  await begin();
  report(true);
  expect(FakeSocket.all).toHaveLength(1);

  // Nobody has told the phone that its socket is dead.
  report(false);
  report(true);
  await begin();
  expect([FakeSocket.all.length, onGap.mock.calls.length]).toEqual([2, 1]);

  // After a long time without a network the pauses are long.
  report(false);
  for (let count = 0; count < 8; count += 1) {
    (await socket()).onclose?.();
    await vi.advanceTimersByTimeAsync(80_000);
  }
  (await socket()).onclose?.();
  const before = FakeSocket.all.length;
  report(true);
  await begin();
  expect([FakeSocket.all.length, onGap.mock.calls.length]).toEqual([before + 1, 2]);

  subscription.unsubscribe();
  stopHearing();
});
