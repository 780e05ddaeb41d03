import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type Account, createAccount } from '../identity/accounts.ts';
import { type Simulator, startSimulator } from '../server.ts';
import { appliancesOf, COOKER, findAppliance, HUB } from '../services/appliances.ts';
import type { Simulation } from '../simulation.ts';
import {
  connectPlainly,
  fetchCredentials,
  type PlainClient,
  signBrokerAddress,
  whenClosed,
} from './plainClient.ts';

let now: number;
let simulator: Simulator;
let cloud: Simulation;
let ann: Account;
const clients: PlainClient[] = [];

beforeEach(async () => {
  now = Date.UTC(2026, 0, 1);
  simulator = await startSimulator({ port: 0, database: ':memory:', now: () => now });
  cloud = simulator.control;
  ann = createAccount(cloud, { email: 'ann@example.com' });
  for (const id of [HUB, COOKER]) appliancesOf(cloud).put({ ...findAppliance(cloud, id), owner: ann.id });
});

afterEach(async () => {
  for (const { client } of clients.splice(0)) client.end(true);
  await simulator.stop();
});

async function connect(account = ann) {
  const client = await connectPlainly(cloud, account);
  clients.push(client);
  return client;
}

/** What the broker answers to a web socket at this address. */
function knock(address: string) {
  const socket = new WebSocket(address, 'mqtt');
  return new Promise<string>((resolve) => {
    socket.on('open', () => {
      socket.close();
      resolve('admitted');
    });
    socket.on('error', (error) => resolve(error.message));
  });
}

test('a ping on the own topic comes back, and is heard by nobody else', async () => {
  const { client, identityId, received } = await connect();
  await client.subscribeAsync(`ping/${identityId}~1`);
  await client.publishAsync(`ping/${identityId}~1`, JSON.stringify({ hello: 'world!' }));
  await vi.waitFor(() =>
    expect(received).toEqual([{ topic: `ping/${identityId}~1`, body: { hello: 'world!' } }]),
  );
});

test('phones without a network reach nothing of the cloud, until they are back', async () => {
  const phone = await connect();
  cloud.phones.change('network', { type: 'none', isInternetReachable: false });
  await whenClosed(phone);
  await expect(connect()).rejects.toThrow('fetch failed');
  expect((await fetch(`${cloud.url}/control/phone`)).ok).toBe(true);
  cloud.phones.change('network', { type: 'wifi', isInternetReachable: true });
  expect((await connect()).client.connected).toBe(true);
});

test('on a slow line each thing takes its own time, and what one connection says stays in order', async () => {
  cloud.line.pace = { fromMs: 30, toMs: 120 };
  const begin = performance.now();
  const { client, identityId, received } = await connect();
  // Two answers about who it is, and those to the socket and its first packet.
  expect(performance.now() - begin).toBeGreaterThan(4 * 30);
  await client.subscribeAsync(`ping/${identityId}~1`);
  const words = Array.from({ length: 20 }, (_, index) => index);
  for (const word of words) client.publish(`ping/${identityId}~1`, JSON.stringify(word));
  await vi.waitFor(() => expect(received.map(({ body }) => body)).toEqual(words));
});

test('only a fresh address signed with credentials that last is admitted', async () => {
  const { credentials } = await fetchCredentials(cloud, ann);
  const address = await signBrokerAddress(cloud, credentials);
  expect(await knock(address)).toBe('admitted');
  expect(await knock(address.replace('X-Amz-Signature=', 'X-Amz-Signature=00'))).toContain('403');
  expect(await knock(address.split('?')[0] ?? '')).toContain('403');
  const stranger = await fetchCredentials(cloud, createAccount(cloud, { email: 'bob@example.com' }));
  const mixed = { ...credentials, SessionToken: stranger.credentials.SessionToken };
  expect(await knock(await signBrokerAddress(cloud, mixed))).toContain('403');

  cloud.broker.mood = 'refusing';
  expect(await knock(address)).toContain('403');
  cloud.broker.mood = 'working';

  now += 3600_000;
  expect(await knock(address)).toContain('403');
  expect(await knock(await signBrokerAddress(cloud, credentials))).toContain('403');
});

const ownTopics = (identityId: string) => [
  `$aws/events/presence/connected/${HUB}`,
  `tvl-v2/dt/thermometer/${identityId}~${HUB}/+`,
  `tvl-v2/cmd/app/${identityId}~${HUB}/res/+`,
  `${COOKER}/evt/device`,
];

test('an owner hears the appliances and their presence', async () => {
  const { client, identityId, received } = await connect();
  await client.subscribeAsync(ownTopics(identityId));
  cloud.broker.announce(HUB, true);
  cloud.broker.publish(`tvl-v2/dt/thermometer/${identityId}~${HUB}/probes`, { data: {} });
  await vi.waitFor(() => expect(received.map(({ topic }) => topic)).toHaveLength(2));
  expect(received[0]?.body).toMatchObject({ clientId: HUB, eventType: 'connected' });
});

test.each([
  ['another identity’s ping', () => 'ping/us-east-1:somebody~1'],
  ['everything', () => '#'],
  ['an appliance that is not shared', () => `${COOKER}/evt/device`],
  ['a presence that is not shared', () => `$aws/events/presence/connected/${HUB}`],
  ['an appliance under the wrong identity', (own: string) => `tvl-v2/dt/thermometer/${own}~${HUB}/+`],
])('a stranger who asks for %s loses the connection', async (_what, topic) => {
  const bob = await connect(createAccount(cloud, { email: 'bob@example.com' }));
  bob.client.subscribe(topic(bob.identityId));
  await whenClosed(bob);
});

test('commands reach the appliances, and nobody speaks in their place', async () => {
  const own = await connect();
  const { client, identityId } = own;
  const heard = vi.fn();
  cloud.broker.onMessage(heard);
  const command = `tvl-v2/cmd/thermometer/${identityId}~${HUB}/req/get-state`;
  client.publish(command, '{"request_id": 1}');
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
  expect(heard.mock.lastCall?.[0]).toMatchObject({ topic: command, body: { request_id: 1 } });
  client.publish(`tvl-v2/dt/thermometer/${identityId}~${HUB}/probes`, '{}');
  await whenClosed(own);
  expect(heard).toHaveBeenCalledOnce();
});

test('the connection can be closed, silenced, and broken by one appliance', async () => {
  const first = await connect();
  cloud.broker.disconnect(first.identityId);
  await whenClosed(first);

  const second = await connect();
  await second.client.subscribeAsync(`${COOKER}/evt/device`);
  cloud.broker.mood = 'silent';
  cloud.broker.publish(`${COOKER}/evt/device`, { n: 1 });
  await second.client.subscribeAsync(`$aws/events/presence/connected/${COOKER}`);
  cloud.broker.mood = 'working';
  cloud.broker.publish(`${COOKER}/evt/device`, { n: 2 });
  await vi.waitFor(() => expect(second.received.map(({ body }) => body)).toEqual([{ n: 2 }]));

  cloud.broker.breakingAppliances = [HUB];
  second.client.subscribe(`$aws/events/presence/connected/${HUB}`);
  await whenClosed(second);
});
