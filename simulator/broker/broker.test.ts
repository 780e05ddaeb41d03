/*
 * Tests the broker from outside, with real web socket and MQTT connections to a simulator that is
 * started anew for each test. Ann owns both appliances, and accounts created within a test play
 * the strangers. The simulated clock stands still unless a test moves `now`. Refusals show either
 * as a 403 during the web socket handshake or, once connected, as a closed connection.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type Account, createAccount } from '../identity/accounts.ts';
import { type Simulator, startSimulator } from '../server.ts';
import { appliancesOf, COOKER, findAppliance, HUB } from '../services/appliances.ts';
import type { Simulation } from '../simulation.ts';
import {
  awaitClose,
  connectRawClient,
  fetchCredentials,
  type RawClient,
  signBrokerAddress,
} from './rawClient.ts';

let now: number;
let simulator: Simulator;
let cloud: Simulation;
let ann: Account;
const clients: RawClient[] = [];

beforeEach(async () => {
  now = Date.UTC(2026, 0, 1);
  // The simulator reads the clock through this closure, so assigning `now` later changes the time
  // for tokens and signatures too.
  simulator = await startSimulator({ port: 0, database: ':memory:', now: () => now });
  cloud = simulator.control;
  ann = createAccount(cloud, { email: 'ann@example.com' });
  for (const id of [HUB, COOKER]) appliancesOf(cloud).put({ ...findAppliance(cloud, id), owner: ann.id });
});

afterEach(async () => {
  // `splice(0)` empties the shared list while returning its clients, so the next test starts
  // without them. They are ended by force, before the server they are connected to stops.
  for (const { client } of clients.splice(0)) client.end(true);
  await simulator.stop();
});

/**
 * The default is evaluated at each call, so it is the account of the current test.
 */
async function connect(account = ann) {
  const client = await connectRawClient(cloud, account);
  clients.push(client);
  return client;
}

/** Connects a web socket to this address. Returns "admitted" or the error. */
function tryToConnect(address: string) {
  // Only the handshake is tested, no MQTT packet is sent. On a refusal, `ws` reports an error
  // whose message contains the HTTP status, which is why the tests look for "403" in the result.
  const socket = new WebSocket(address, 'mqtt');
  return new Promise<string>((resolve) => {
    socket.on('open', () => {
      socket.close();
      resolve('admitted');
    });
    socket.on('error', (error) => resolve(error.message));
  });
}

test('a ping on an own topic comes back, and nobody else receives it', async () => {
  const { client, identityId, received } = await connect();
  // Must be complete before publishing, since the broker doesn't keep the message for later
  // subscribers.
  await client.subscribeAsync(`ping/${identityId}~1`);
  await client.publishAsync(`ping/${identityId}~1`, JSON.stringify({ hello: 'world!' }));
  await vi.waitFor(() =>
    expect(received).toEqual([{ topic: `ping/${identityId}~1`, body: { hello: 'world!' } }]),
  );
});

test('phones without a network are disconnected, and can reconnect when they have one', async () => {
  const phone = await connect();
  cloud.phones.change('network', { type: 'none', isInternetReachable: false });
  await awaitClose(phone);
  // This is the message of Node's `fetch` when there is no response at all, so connecting already
  // fails at the credentials, before the web socket.
  await expect(connect()).rejects.toThrow('fetch failed');
  // The control address has to stay reachable while the phone is offline.
  expect((await fetch(`${cloud.url}/control/phone`)).ok).toBe(true);
  cloud.phones.change('network', { type: 'wifi', isInternetReachable: true });
  expect((await connect()).client.connected).toBe(true);
});

test('on a slow connection every message is delayed, and the order is kept', async () => {
  cloud.networkDelay.range = { fromMs: 30, toMs: 120 };
  const begin = performance.now();
  const { client, identityId, received } = await connect();
  // The connection needed four delayed answers: two for the credentials, one to the web socket and one to its first
  // packet.
  expect(performance.now() - begin).toBeGreaterThan(4 * 30);
  await client.subscribeAsync(`ping/${identityId}~1`);
  const numbers = Array.from({ length: 20 }, (_, index) => index);
  // Doesn't wait between messages, so many are under way at once. With delays between 30 and 120
  // ms, a later one could overtake an earlier one if each were simply delayed by itself.
  for (const number of numbers) client.publish(`ping/${identityId}~1`, JSON.stringify(number));
  await vi.waitFor(() => expect(received.map(({ body }) => body)).toEqual(numbers));
});

test('only new addresses with a valid signature and valid credentials are accepted', async () => {
  const { credentials } = await fetchCredentials(cloud, ann);
  const address = await signBrokerAddress(cloud, credentials);
  expect(await tryToConnect(address)).toBe('admitted');
  // Two extra digits spoil the signature while the rest of the address stays valid. The next case
  // drops the whole query, and with it the signature.
  expect(await tryToConnect(address.replace('X-Amz-Signature=', 'X-Amz-Signature=00'))).toContain('403');
  expect(await tryToConnect(address.split('?')[0] ?? '')).toContain('403');
  const stranger = await fetchCredentials(cloud, createAccount(cloud, { email: 'bob@example.com' }));
  // Ann's access key with Bob's session token. Each part is genuine, but the token names Bob's
  // access key in `aud`, so the pair is rejected.
  const mixed = { ...credentials, SessionToken: stranger.credentials.SessionToken };
  expect(await tryToConnect(await signBrokerAddress(cloud, mixed))).toContain('403');

  cloud.broker.mode = 'refusing';
  // The same address was admitted above, so only the mode can be the reason.
  expect(await tryToConnect(address)).toContain('403');
  cloud.broker.mode = 'working';

  // Exactly the 3600 seconds that credentials live. Afterwards neither the old address nor a newly
  // signed one works, as the session token itself has expired.
  now += 3600_000;
  expect(await tryToConnect(address)).toContain('403');
  expect(await tryToConnect(await signBrokerAddress(cloud, credentials))).toContain('403');
});

const ownTopics = (identityId: string) => [
  `$aws/events/presence/connected/${HUB}`,
  `tvl-v2/dt/thermometer/${identityId}~${HUB}/+`,
  `tvl-v2/cmd/app/${identityId}~${HUB}/res/+`,
  `${COOKER}/evt/device`,
];

test('an owner receives the reports of their appliances and whether they are connected', async () => {
  const { client, identityId, received } = await connect();
  await client.subscribeAsync(ownTopics(identityId));
  cloud.broker.publishPresence(HUB, true);
  cloud.broker.publish(`tvl-v2/dt/thermometer/${identityId}~${HUB}/probes`, { data: {} });
  // Both messages must have arrived before the first is examined. Presence was published first, so
  // it is at index 0.
  await vi.waitFor(() => expect(received.map(({ topic }) => topic)).toHaveLength(2));
  expect(received[0]?.body).toMatchObject({ clientId: HUB, eventType: 'connected' });
});

// The topics are functions because the stranger's identity is only known after connecting.
test.each([
  ['the ping topic of another identity', () => 'ping/us-east-1:somebody~1'],
  ['everything', () => '#'],
  ['an appliance that is not shared', () => `${COOKER}/evt/device`],
  ['the presence of an appliance that is not shared', () => `$aws/events/presence/connected/${HUB}`],
  ['an appliance under the wrong identity', (own: string) => `tvl-v2/dt/thermometer/${own}~${HUB}/+`],
])('a stranger who subscribes to %s is disconnected', async (_case, topic) => {
  const bob = await connect(createAccount(cloud, { email: 'bob@example.com' }));
  // Not awaited: the broker answers a forbidden subscription by closing the connection, not with
  // an acknowledgement.
  bob.client.subscribe(topic(bob.identityId));
  await awaitClose(bob);
});

test('commands reach the appliances, and clients can’t publish reports in their place', async () => {
  const own = await connect();
  const { client, identityId } = own;
  const onMessage = vi.fn();
  cloud.broker.onMessage(onMessage);
  const command = `tvl-v2/cmd/thermometer/${identityId}~${HUB}/req/get-state`;
  client.publish(command, '{"request_id": 1}');
  await vi.waitFor(() => expect(onMessage).toHaveBeenCalledOnce());
  expect(onMessage.mock.lastCall?.[0]).toMatchObject({ topic: command, body: { request_id: 1 } });
  client.publish(`tvl-v2/dt/thermometer/${identityId}~${HUB}/probes`, '{}');
  await awaitClose(own);
  // Still the one call from the command, so the forged report was stopped before it reached the
  // listeners.
  expect(onMessage).toHaveBeenCalledOnce();
});

test('connections can be closed, silenced, or broken by subscribing to an appliance', async () => {
  const first = await connect();
  // Client ids start with the identity, so this closes Ann's connection.
  cloud.broker.disconnect(first.identityId);
  await awaitClose(first);

  const second = await connect();
  await second.client.subscribeAsync(`${COOKER}/evt/device`);
  cloud.broker.mode = 'silent';
  cloud.broker.publish(`${COOKER}/evt/device`, { n: 1 });
  // Subscriptions are still acknowledged in silent mode. Waiting for this one gives the broker
  // time to drop the first message before delivery resumes, so that only `{ n: 2 }` arrives.
  await second.client.subscribeAsync(`$aws/events/presence/connected/${COOKER}`);
  cloud.broker.mode = 'working';
  cloud.broker.publish(`${COOKER}/evt/device`, { n: 2 });
  await vi.waitFor(() => expect(second.received.map(({ body }) => body)).toEqual([{ n: 2 }]));

  // Ann owns this appliance and could otherwise subscribe to it, so the disconnection comes from
  // the block alone.
  cloud.broker.blockedAppliances = [HUB];
  second.client.subscribe(`$aws/events/presence/connected/${HUB}`);
  await awaitClose(second);
});
