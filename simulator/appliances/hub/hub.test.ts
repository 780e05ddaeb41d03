import { beforeEach, expect, test, vi } from 'vitest';
import { findAppliance, HUB } from '../../services/appliances.ts';
import { startTestKitchen } from '../testKitchen.ts';
import { RuleSequence } from './alertRules.ts';
import type { Hub } from './hub.ts';

const PROBE = 'c0:ff:ee:00:00:01';

let kitchen: Awaited<ReturnType<typeof startTestKitchen<Hub>>>;
let hub: Hub;
let pass: typeof kitchen.pass;
let requestId = 100_000_000;

beforeEach(async () => {
  kitchen = await startTestKitchen<Hub>(HUB, [
    'tvl-v2/dt/thermometer/{own}/+',
    'tvl-v2/cmd/app/{own}/res/+',
    'tvl-v2/evt/thermometer/{own}/notification/+',
    `$aws/events/presence/connected/${HUB}`,
    `$aws/events/presence/disconnected/${HUB}`,
  ]);
  hub = kitchen.appliance;
  pass = kitchen.pass;
});

const send = (command: string, data = {}) =>
  kitchen.send('tvl-v2', `thermometer/{own}/req/${command}`, ++requestId, data);

const getMessageData = (part: string) => kitchen.getMessages(part).map(({ data = {} }) => data);

/** The rules of a manual cook: flip, remove, rest, and a timer that ends the cook. */
const rules = [
  {
    notification_id: 'flip',
    notification_category: 1,
    condition: { internal_temp: { gte: 93.75 } },
    trigger_start: 10,
  },
  {
    notification_id: 'remove',
    notification_category: 0,
    condition: { internal_temp: { gte: 135 } },
    reminder: 60,
  },
  { notification_id: 'rest', notification_category: 11, timer: 300, trigger_start: 6 },
  { notification_id: 'close', timer: 300 },
];
const cook = { probe_address: PROBE, target_temp: 135, cooking_category: 2, auto_cancel: true };

const state = () => {
  const { cooking_state_notification_id, cooking_state_is_running, remaining_time } =
    hub.sessions[0]?.report() ?? {};
  return [cooking_state_notification_id, cooking_state_is_running, remaining_time];
};

test.each([
  [
    'together with the start command',
    async () =>
      void (await send('start-session', {
        ...cook,
        session_id: 'steak',
        cooking_state_notifications: rules,
      })),
  ],
  [
    'one by one',
    async () => {
      await send('start-session', { ...cook, session_id: 'steak' });
      for (const rule of rules)
        await send('set-notification/cooking-state', { session_id: 'steak', ...rule });
    },
  ],
])('a steak is cooked with alert rules that are sent %s', async (_how, start) => {
  hub.handle({ probe: PROBE, place: 'counter', food: 'steak' });
  await start();
  pass(600);
  expect(state()).toEqual(['flip', 0, 0]);

  hub.handle({ probe: PROBE, place: 'grill' });
  pass(30);
  expect(state()).toEqual(['flip', 1, expect.any(Number)]);
  while (state()[0] === 'flip') pass(10);
  expect(getMessageData('evt/thermometer')).toMatchObject([
    { session_id: 'steak', triggered_notification: { notification_id: 'flip', is_reminder: 0 } },
  ]);
  expect(Math.floor(hub.findProbe(PROBE).internal)).toBe(94);

  while (state()[0] === 'remove') pass(10);
  expect(state()).toEqual(['rest', 0, 0]);
  hub.handle({ probe: PROBE, place: 'counter' });
  pass(70);
  expect(
    getMessageData('evt/thermometer').map(({ triggered_notification }) => triggered_notification),
  ).toEqual([
    { notification_id: 'flip', is_reminder: 0 },
    { notification_id: 'remove', is_reminder: 0 },
    { notification_id: 'remove', is_reminder: 1 },
  ]);

  await send('start-notification/cooking-state', { session_id: 'steak', notification_id: 'rest' });
  pass(100);
  expect(state()).toEqual(['rest', 1, 200]);
  pass(200);
  expect(state()).toEqual(['close', 1, 300]);
  pass(300);
  expect(hub.sessions).toEqual([]);
  expect(getMessageData('/sessions').at(-1)).toEqual({ sessions: [] });

  const readGraph = (query = '') =>
    kitchen.sendRequest('GET', `/devices/session-graph?session_id=steak&binned_time=60s${query}`);
  const graph = await readGraph();
  const highest = Math.max(...graph.data.internal_temp);
  expect(highest).toBeGreaterThan(135);
  expect(graph.data.total_elapsed_time.slice(0, 3)).toEqual([0, 60, 120]);
  const laterGraph = await readGraph(`&start_time=${graph.data.time[2]}`);
  expect(laterGraph.data.total_elapsed_time[0]).toBe(120);
});

test('a recipe’s cook outlasts its alert rules, gets a rest later, and ends after it', async () => {
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  const session_id = 'recipe';
  await send('start-session', {
    session_id,
    guided_id: session_id,
    recipe_id: '7',
    probe_address: PROBE,
    notification_key: 'client:me',
    target_temp: 135,
    cooking_category: 3,
    auto_cancel: false,
    cooking_state_notifications: [
      { ...rules[0], trigger_start: undefined, description: 'Flip', step_index: 2, reminder: 60 },
    ],
    session_notifications: [],
  });
  pass(3600);
  expect(hub.sessions[0]?.report()).toMatchObject({
    guided_id: session_id,
    recipe_id: '7',
    triggered_notification: { notification_id: 'flip' },
  });
  const rest = { notification_id: 'rest', notification_category: 11, description: 'Resting', timer: 300 };
  await send('set-notification/cooking-state', { session_id, notifications: [rest] });
  await send('update-session', { session_id, auto_cancel: true });
  pass(290);
  expect(state()).toEqual(['rest', 1, 10]);
  pass(10);
  expect(hub.sessions).toEqual([]);
});

test('commands are checked as strictly as by a real hub', async () => {
  expect(await send('get-state/sessions')).toMatchObject({ status: { code: 0 }, data: { sessions: [] } });
  expect(await send('get-state')).toMatchObject({
    data: {
      device_info: { model_number: 'TV12-4D-HUB' },
      probes: [{ address: PROBE, dock_number: 1 }, {}, {}, {}],
    },
  });
  const codeOf = async (command: string, data?: object) => (await send(command, data)).status.code;
  expect(await codeOf('make-coffee')).toBe(-3);
  expect(await codeOf('start-session', { ...cook, probe_adress: PROBE })).toBe(-4);
  expect(await codeOf('update-system', { audio: { volume: 40 }, config: { language: 'fr-CA' } })).toBe(0);
  expect(await codeOf('update-system', { audio: { loudness: 40 } })).toBe(-4);
  expect(await codeOf('cancel-session', { session_id: 'unknown' })).toBe(-5);
  expect(await codeOf('start-session', cook)).toBe(0);
  expect(await codeOf('start-session', cook)).toBe(-5);
  expect(await codeOf('cancel-session', { session_id: '*' })).toBe(0);
  expect(hub.sessions).toEqual([]);
});

test('the next command can be refused, answered late or ignored', async () => {
  hub.nextCommand = 'refused';
  expect(await send('get-state/probes')).toMatchObject({ status: { code: -5 } });
  expect(await send('get-state/probes')).toMatchObject({ status: { code: 0 } });

  const answer = vi.fn();
  hub.nextCommand = 'late';
  hub.take('get-state/probes', {}, answer);
  pass(6);
  expect(answer).not.toHaveBeenCalled();
  pass(1);
  expect(answer).toHaveBeenCalledOnce();
  hub.nextCommand = 'ignored';
  hub.take('get-state/probes', {}, answer);
  pass(60);
  expect(answer).toHaveBeenCalledOnce();
});

test('the cloud knows whether the hub is connected, and a battery keeps it on for a while', async () => {
  const presence = () =>
    kitchen.phone.received
      .filter(({ topic }) => topic.startsWith('$aws'))
      .map(({ topic }) => topic.split('/')[3]);
  hub.setConnectivity({ isOnWifi: false });
  hub.setConnectivity({ isOnWifi: true, isPluggedIn: false });
  await vi.waitFor(() => expect(presence()).toEqual(['disconnected', 'connected']));
  kitchen.cloud.kitchen.speed = 60;
  pass(19 * 60);
  expect(getMessageData('notification/system')).toEqual([]);
  pass(70);
  expect(getMessageData('notification/system')).toEqual([
    { system_component: 1, system_alert: 1, battery: { battery_level: 5, battery_status: 0 } },
  ]);
  await vi.waitFor(() => expect(presence().at(-1)).toBe('disconnected'));
  expect(hub.isOnline).toBe(false);
});

test('the cloud notices late that a hub has no internet, and misses its readings of that time', async () => {
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  await send('start-session', { ...cook, session_id: 'steak' });
  const readTimes = async () => {
    const graph = await kitchen.sendRequest('GET', '/devices/session-graph?session_id=steak&binned_time=60s');
    return graph.data.total_elapsed_time;
  };
  const queryPresence = () => kitchen.sendRequest('GET', `/devices/iot-thing-search-index?device_ids=${HUB}`);
  pass(120);
  hub.setConnectivity({ hasInternet: false });
  const before = getMessageData('/probes').length;
  pass(80);
  expect(await queryPresence()).toMatchObject({ data: [{ connected: true }] });
  pass(10);
  expect(await queryPresence()).toMatchObject({ data: [{ connected: false }] });
  pass(90);
  expect(getMessageData('/probes')).toHaveLength(before);
  hub.setConnectivity({ hasInternet: true });
  pass(60);
  expect(await queryPresence()).toMatchObject({ data: [{ connected: true }] });
  expect(await readTimes()).toEqual([0, 60, 300]);
});

test('a firmware update is reported until its end, and the devices service knows the new version', async () => {
  expect(await send('ota-update', { version: '1.3.0' })).toMatchObject({ status: { code: 0 } });
  pass(60);
  expect(getMessageData('ota-response').at(-1)).toEqual({
    ota_state: { progress_percent: 100 },
    ota_status: 0,
  });
  expect(hub.isOnline).toBe(false);
  pass(10);
  expect(hub.isOnline).toBe(true);
  expect(findAppliance(kitchen.cloud, HUB).manifest_version).toBe('1.3.0');
});

test.each(['counter', 'dock'])(
  'food starts to rest without a press in the app, as soon as its probe is on the %s',
  async (place) => {
    hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
    pass(300);
    await send('start-session', {
      ...cook,
      session_id: 'steak',
      cooking_state_notifications: rules.slice(2, 3),
    });
    pass(120);
    expect(state()).toEqual(['rest', 0, 0]);
    hub.handle({ probe: PROBE, place });
    pass(120);
    expect(state()).toEqual(['rest', 1, expect.any(Number)]);
  },
);

test('a hot probe needs a minute to measure the next, cold steak', () => {
  const probe = hub.findProbe(PROBE);
  hub.handle({ probe: PROBE, place: 'grill' });
  pass(300);
  hub.handle({ probe: PROBE, place: 'counter', food: 'steak' });
  pass(10);
  expect(probe.internal).toBeGreaterThan(200);
  pass(60);
  expect(probe.internal).toBeLessThan(45);
});

test('a probe that has slipped out measures the air, and can go back into the same steak', () => {
  const probe = hub.findProbe(PROBE);
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  pass(600);
  const before = probe.internal;
  hub.handle({ probe: PROBE, food: '' });
  pass(60);
  expect(probe.internal).toBeGreaterThan(300);
  hub.handle({ probe: PROBE, food: 'same' });
  pass(60);
  expect(probe.internal - before).toBeCloseTo(16, 0);
});

test.each([
  ['at once', 1],
  ['after 5 s', 5],
  ['after 20 s', 20],
])('a hub warns %s that a probe has slipped out of a patty', async (warns, seconds) => {
  hub.handle({ warns });
  hub.handle({ probe: PROBE, place: 'grill', food: 'patty' });
  await send('start-session', { ...cook, session_id: 'patty' });
  pass(60);
  hub.handle({ probe: PROBE, food: '' });
  const warning = () => hub.sessions[0]?.report().operating_warning;
  pass(seconds - 1);
  expect(warning()).toBe(0);
  pass(1);
  expect(warning()).toBe(15);
  hub.handle({ probe: PROBE, food: 'same' });
  pass(1);
  expect(warning()).toBe(0);
});

test('a patty on the grill gets 0.4 °F hotter each second', () => {
  const probe = hub.findProbe(PROBE);
  hub.handle({ probe: PROBE, place: 'grill', food: 'patty' });
  pass(150);
  const before = probe.internal;
  pass(60);
  expect((probe.internal - before) / 60).toBeCloseTo(0.4, 1);
});

test('a big roast stays at one temperature for an hour, which the estimate doesn’t foresee', () => {
  const probe = hub.findProbe(PROBE);
  hub.handle({ probe: PROBE, place: 'oven', food: 'roast' });
  while (probe.internal < 155) pass(60);
  const [temperature, left] = [probe.internal, probe.secondsUntil(190)];
  pass(3500);
  expect([probe.internal, probe.secondsUntil(190)]).toEqual([temperature, left]);
  pass(1200);
  expect(probe.internal).toBeGreaterThan(temperature + 2);
});

test('a hub sends no reminder if the food leaves the heat just when it is due', () => {
  const sequence = new RuleSequence();
  for (const rule of rules.slice(1)) sequence.add(rule);
  const passAtTemperature = (ambient: number, seconds: number) =>
    sequence.pass(seconds, { internal: 140, ambient, secondsUntil: () => 0 })?.notification_id;
  expect([passAtTemperature(400, 1), passAtTemperature(130, 59), passAtTemperature(120, 1)]).toEqual([
    'remove',
    undefined,
    undefined,
  ]);
});
