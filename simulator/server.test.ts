/*
 * Tests the simulator from outside, mostly through real HTTP and web socket connections. Before
 * each test, a new simulator starts on a free port with a database in memory, and it is stopped
 * afterwards. The tests share its clock and move it by assigning to a variable. They reach into
 * the running simulation directly to create accounts, set switches or read records. Tests about
 * restarts start their own simulators on a database file instead.
 */
import { once } from 'node:events';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { createAccount } from './identity/accounts.ts';
import { issueIdToken, readCloudToken, readIdToken } from './identity/tokens.ts';
import { type Simulator, startSimulator } from './server.ts';
import type { Simulation } from './simulation.ts';

/**
 * Months count from 0, so this is 1 January 2026.
 */
const START = Date.UTC(2026, 0, 1);

/**
 * The simulator reads this through a function, so a new value counts at once. The setup resets it
 * for each test.
 */
let now: number;
let simulator: Simulator;
let cloud: Simulation;

beforeEach(async () => {
  now = START;
  // Port 0 takes any free port, so test runs don't collide.
  simulator = await startSimulator({ port: 0, database: ':memory:', now: () => now });
  cloud = simulator.control;
});

afterEach(() => simulator.stop());

/** Creates an account, and returns its id and a token like that of a sign-in. */
function signIn(email = 'ann@example.com') {
  const account = createAccount(cloud, { email, displayName: 'Doe, Ann' });
  // Tokens count in seconds, the clock in milliseconds.
  return { id: account.id, token: issueIdToken(cloud, account, 'password', START / 1000) };
}

interface Options {
  token?: string;
  body?: unknown;
}

/**
 * Sends JSON and returns the status, the date and the fields of the answer in one object. The
 * answer must be JSON. Its fields are spread last, so a field named "status" in it would replace
 * the HTTP status.
 */
async function sendRequest(method: string, path: string, { token, body }: Options = {}) {
  const response = await fetch(simulator.url + path, {
    method,
    headers: {
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(body !== undefined && { 'Content-Type': 'application/json' }),
    },
    body: JSON.stringify(body),
  });
  return { status: response.status, date: response.headers.get('Date') ?? '', ...(await response.json()) };
}

test('a signed-in account gets a cloud identity, which stays the same', async () => {
  const { id, token } = signIn();
  expect(await sendRequest('POST', '/auth/signin', { token })).toMatchObject({
    success: true,
    data: { user_id: id, email: 'ann@example.com', first_name: 'Ann', last_name: 'Doe' },
  });
  const { data } = await sendRequest('POST', '/auth/token', { token });
  // The token must carry the same identity that the answer names beside it.
  expect(readCloudToken(cloud, data.cognito_token).identityId).toBe(data.cognito_id);
  // A second token for the same account must lead to the same identity, not a new one.
  expect((await sendRequest('POST', '/auth/token', { token })).data.cognito_id).toBe(data.cognito_id);
});

test('only valid tokens that the identity provider has signed are accepted', async () => {
  const { token } = signIn();
  // The middle part, the payload, is left out because the test puts its own there.
  const [header, , signature] = token.split('.');
  // The expiry lies far in the future, so the token can't be refused for its age. Only the
  // signature doesn't fit.
  const forged = Buffer.from(JSON.stringify({ sub: 'somebody', exp: 9e9 })).toString('base64url');
  const getStatus = async (sentToken?: string) =>
    (await sendRequest('POST', '/auth/token', { token: sentToken })).status;
  expect(await getStatus()).toBe(401);
  expect(await getStatus(`${header}.${forged}.${signature}`)).toBe(401);
  const { cognito_token } = (await sendRequest('POST', '/auth/token', { token })).data;
  // A token that the service has issued itself is no substitute for one from the sign-in.
  expect(await getStatus(cognito_token)).toBe(401);

  // Tokens last an hour. One second before its end the token still works, and at exactly 3,600
  // seconds it no longer does.
  now = START + 3_599_000;
  expect(await getStatus(token)).toBe(200);
  now = START + 3_600_000;
  expect(await getStatus(token)).toBe(401);
});

/**
 * A complete body. The cases below leave out, add or spoil one part of it, so the refusal can have
 * only one cause.
 */
const settings = { notifications: {}, shopping: {} };
test.each([
  [404, 'NotFound', 'GET', '/users/nothing', undefined],
  [405, 'MethodNotAllowed', 'GET', '/auth/token', undefined],
  [400, 'BadRequest', 'POST', '/auth/token', {}],
  [400, 'BadRequest', 'GET', '/users/clients?deviceId=1', undefined],
  [400, 'BadRequest', 'PUT', '/users/settings/me', { notifications: {} }],
  [400, 'BadRequest', 'PUT', '/users/settings/me', { ...settings, extra: 1 }],
  [400, 'BadRequest', 'PUT', '/users/settings/me', { ...settings, shopping: null }],
  [403, 'Forbidden', 'PUT', '/users/settings/somebody', settings],
])('answers %i %s to %s %s with %j', async (status, code, method, path, body) => {
  // Each case is signed in, so none of them fails for lack of a token.
  const { token } = signIn();
  expect(await sendRequest(method, path, { token, body })).toMatchObject({ status, code, success: false });
});

test('the simulator’s data survives a restart, until it is deleted', async () => {
  // A file in a new folder, because a database in memory would be gone after the first stop.
  const database = join(await mkdtemp(join(tmpdir(), 'simulator-')), 'state.db');
  const start = () => startSimulator({ port: 0, database, now: () => now });
  const first = await start();
  const account = createAccount(first.control, { email: 'ann@example.com' });
  const token = issueIdToken(first.control, account, 'password', START / 1000);
  await first.stop();

  const second = await start();
  // The token from the first run is read in the second, so both the account and what is needed to
  // check the token must have been kept.
  expect(readIdToken(second.control, token).account).toEqual(account);
  await fetch(`${second.url}/control/state`, { method: 'DELETE' });
  // Wrapped in a function, so that expect can catch the error.
  expect(() => readIdToken(second.control, token)).toThrow('INVALID_ID_TOKEN');
  await second.stop();
});

test('records of an earlier version get a missing date, and existing dates are kept', async () => {
  const database = join(await mkdtemp(join(tmpdir(), 'simulator-')), 'state.db');
  const start = () => startSimulator({ port: 0, database, now: () => now });
  const first = await start();
  const ratings = first.control.store.records('ratings');
  // Written straight to the store without a date, as older data would be.
  ratings.put('old', { rating: 4, tags: null });
  ratings.put('new', { rating: 5, created_at: '2025-12-01' });
  await first.stop();

  const second = await start();
  // The missing date becomes the time of the clock, which stands at START. The other record keeps
  // its shorter date unchanged.
  expect(second.control.store.records('ratings').all()).toEqual([
    { rating: 4, tags: null, created_at: '2026-01-01T00:00:00.000Z' },
    { rating: 5, created_at: '2025-12-01' },
  ]);
  await second.stop();
});

test('a short link expands to its address', async () => {
  const { token } = signIn();
  const originalURL = 'https://example.com/?url=torvel%3A%2F%2Fstories';
  const body = { originalURL, title: 'Roast', domain: 'go.example.com' };
  const { shortURL } = await sendRequest('POST', '/app/shortio/links', { token, body });
  const [, , domain, path] = shortURL.split('/');
  expect(await sendRequest('GET', `/app/shortio/links/expand?domain=${domain}&path=${path}`)).toMatchObject({
    originalURL,
  });
});

test('a shared link opens the app in a browser, through the maker’s web site', async () => {
  const { token } = signIn();
  cloud.appUrl = 'http://localhost:8081';
  // The host includes the port. As the link's domain, it makes the short link point to the
  // simulator itself, where it can be fetched.
  const { host } = new URL(simulator.url);
  const query = '/?url=torvel%3A%2F%2Frecipes%2Fbeef-stew%2Fstory';
  const body = { originalURL: simulator.url + query, domain: host };
  const { shortURL } = await sendRequest('POST', '/app/shortio/links', { token, body });
  // Redirects aren't followed, so that each step can be checked: first from the short link to the
  // web site, then from there to the app with the same query.
  const shortener = await fetch(shortURL, { redirect: 'manual' });
  const website = await fetch(shortener.headers.get('Location') ?? '', { redirect: 'manual' });
  expect(website.headers.get('Location')).toBe(cloud.appUrl + query);
  // A path that belongs to no short link isn't found.
  expect((await fetch(`${simulator.url}/unknown`)).status).toBe(404);
});

test('switches change the next answers below their path, in turn', async () => {
  const { token } = signIn();
  await sendRequest('POST', '/control/switches', { body: { path: '/auth', status: 401, times: 1 } });
  await sendRequest('POST', '/control/switches', { body: { path: '/auth/token', status: 500, times: 1 } });
  // Without `times`, this switch applies to all three requests below.
  await sendRequest('POST', '/control/switches', { body: { path: '/', clockOffsetMs: 90_000 } });
  const responses = [];
  for (let count = 0; count < 3; count += 1)
    responses.push(await sendRequest('POST', '/auth/token', { token }));
  // The first request matches both switches but uses up only the one added first. The second gets
  // the other, and the third gets the usual answer.
  expect(responses.map(({ status }) => status)).toEqual([401, 500, 200]);
  expect(responses.map(({ date }) => Date.parse(date) - START)).toEqual([90_000, 90_000, 90_000]);

  cloud.switches.add({ path: '/auth', silence: 'drop' });
  await expect(sendRequest('POST', '/auth/token', { token })).rejects.toThrow('fetch failed');
  // Three answered requests and the dropped one: a request is recorded even if its answer never
  // arrives.
  expect(cloud.getRequests('/auth')).toHaveLength(4);
});

test('the app in a browser may use the services and read the Date header, but not the controls', async () => {
  const preflight = (path: string) =>
    fetch(simulator.url + path, {
      method: 'OPTIONS',
      headers: { 'Access-Control-Request-Headers': 'authorization,tvl-region' },
    });
  const { headers } = await preflight('/auth/token');
  // The requested headers come back as they were sent.
  expect(headers.get('Access-Control-Allow-Headers')).toBe('authorization,tvl-region');
  expect(headers.get('Access-Control-Expose-Headers')).toBe('*');
  // Without this header, a browser keeps pages of other origins from reading the answer.
  expect((await preflight('/control/mail')).headers.get('Access-Control-Allow-Origin')).toBeNull();
});

test('files outside the media folder aren’t served', async () => {
  // The slashes are encoded because fetch would resolve a plain "../" itself, and the path would
  // never reach the server.
  expect((await fetch(`${simulator.url}/media/..%2F..%2Fpackage.json`)).status).toBe(404);
});

test.each(['/phone', '/graphql/realtime'])(
  'a message to %s that isn’t JSON only closes its own connection',
  async (path) => {
    const socket = new WebSocket(simulator.url.replace('http', 'ws') + path);
    await once(socket, 'open');
    socket.send('hello');
    // The first argument of the event is the close code. 1007 stands for data that doesn't fit the
    // type of the message.
    expect((await once(socket, 'close'))[0]).toBe(1007);
    // The server must still answer others after the bad message.
    expect((await fetch(simulator.url)).status).toBe(200);
  },
);
