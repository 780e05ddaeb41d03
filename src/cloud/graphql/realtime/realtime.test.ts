import { Observable } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RealtimeConnection } from './RealtimeConnection';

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
  const errors = [{ message: 'Unauthorized' }];
  (await socket()).say({ type, id: '1', payload: { errors } });
  expect(heard).toEqual([{ data: null, errors }, 'end']);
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
