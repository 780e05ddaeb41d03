/*
 * Runs a real simulator on a free port with its data in memory, and controls the sample user's hub
 * over HTTP as the kitchen page does. The steps build on each other: a probe is placed, a session
 * started, time moved on, and then power, Wi-Fi and owner are taken away. After each change the
 * hub is read again through the list of appliances.
 */
import { expect, onTestFinished, test } from 'vitest';
import { startSimulator } from '../server.ts';

interface Shown {
  id: string;
  kind: string;
  owner: string | null;
  isOnline: boolean;
  probes: { address: string; internal_temp: number; ambient_temp: number; place: string }[];
  sessions: { cooking_state_is_running: number }[];
}

// The order matters: the session has to run before the power cut can end it, and the reset comes
// last because findHub no longer finds the hub after it.
test('a test can control the kitchen like the kitchen page', async () => {
  let now = Date.UTC(2026, 0, 1);
  const simulator = await startSimulator({
    port: 0,
    database: ':memory:',
    // The simulator asks this function for the time, so its clock stands still until the test
    // changes `now`.
    now: () => now,
    hasSampleUser: true,
  });
  // Registered before the first expectation, so that the server also stops when the test fails.
  onTestFinished(simulator.stop);
  const sendRequest = async (method: string, path: string, body?: object) => {
    const headers = { 'Content-Type': 'application/json' };
    // Without a body, JSON.stringify returns undefined and fetch sends none. That matters for GET,
    // where fetch refuses a body.
    const options = { method, headers, body: JSON.stringify(body) };
    const response = await fetch(`${simulator.url}/control/kitchen${path}`, options);
    return { status: response.status, body: await response.json() };
  };
  const findHub = async (): Promise<Shown | undefined> => {
    const { appliances } = (await sendRequest('GET', '')).body as { appliances: Shown[] };
    return appliances.find(({ kind, owner }) => kind === 'hub' && owner === 'sam@example.com');
  };

  const { id, probes } = (await findHub()) ?? {};
  const probe = probes?.[0]?.address;
  await sendRequest('POST', '/appliance', { id, probe, food: 'steak', place: 'grill' });
  expect((await sendRequest('POST', '/appliance', { id, probe, place: 'moon' })).status).toBe(400);
  // The misspelled name is on purpose. It isn't in the shape of common fields, so it goes on to
  // the appliance itself, which refuses it.
  expect((await sendRequest('POST', '/appliance', { id, isPlugedIn: false })).body).toMatchObject({
    code: 'BadRequest',
  });

  const rule = { notification_id: '1', condition: { internal_temp: { gte: 135 } }, trigger_start: 10 };
  const data = { probe_address: probe, cooking_state_notifications: [rule] };
  expect((await sendRequest('POST', '/command', { id, command: 'start-session', data })).body).toMatchObject({
    code: 0,
  });
  expect((await sendRequest('POST', '', { speed: 61 })).status).toBe(400);
  await sendRequest('POST', '', { speed: 60 });
  // The clock moves by ten seconds at speed 60, and the request then passes 10 more. The
  // temperatures below are those after both.
  now += 10_000;
  await sendRequest('POST', '', { pass: 10 });
  expect(await findHub()).toMatchObject({
    probes: [{ ambient_temp: 425, internal_temp: 80.7 }, {}, {}, {}],
    sessions: [{ cooking_state_is_running: 1 }],
  });

  await sendRequest('POST', '/appliance', { id, powerCut: 5 });
  expect(await findHub()).toMatchObject({ isOnline: false, sessions: [] });
  await sendRequest('POST', '', { pass: 5 });
  // The hub comes back after the cut, but its session doesn't.
  expect(await findHub()).toMatchObject({ isOnline: true, sessions: [] });

  await sendRequest('POST', '/appliance', { id, isOnWifi: false });
  expect((await findHub())?.isOnline).toBe(false);

  await sendRequest('POST', '/appliance', { id, reset: true });
  await sendRequest('POST', '', { pass: 1 });
  // findHub looks for the owner's address, so a hub without an owner is enough to give undefined.
  expect(await findHub()).toBeUndefined();
  expect((await sendRequest('POST', '/neighbour', { kind: 'oven' })).body).toMatchObject({
    owner: 'a neighbour',
  });
});
