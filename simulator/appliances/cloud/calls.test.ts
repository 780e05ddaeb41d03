import { expect, test } from 'vitest';
import type { Cloud } from '../../cloud.ts';
import { appliancesOf, COOKER, findAppliance, HUB, OVEN } from '../../services/appliances.ts';
import { historyOf, participantsOf } from '../../services/userActivity.ts';
import { clientsOf, settingsOf } from '../../services/users.ts';
import type { Appliance } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import type { Hub } from '../hub/hub.ts';
import type { Oven } from '../oven/oven.ts';
import { openKitchen } from '../testKitchen.ts';

function addPhone(
  cloud: Cloud,
  whose = { client_id: 'hers', user_id: 'ann', notification_token: 'address' },
) {
  const phone = { device_id: 'phone', is_tablet: false, region: 'US', language_code: 'en' };
  clientsOf(cloud).put(whose.client_id, { ...phone, ...whose } as never);
}

type Kitchen = Awaited<ReturnType<typeof openKitchen<Appliance>>>;

const key = { notification_key: 'client:hers' };

/** What a pot knows of a recipe's cook. */
const owner = { notification: JSON.stringify({ user_id: 'ann', title: 'Rice' }) };

const startPot = (whose: object) => (appliance: Appliance) => {
  const pot = appliance as Cooker;
  pot.takeCook({ ...whose, category: 2, name: 'Rice', cooking_method: 0, cooking_time: 600, keep_warm: 1 });
  pot.handle({ lid: 'on' });
  pot.pressStart();
};

function startOven(appliance: Appliance) {
  const oven = appliance as Oven;
  const bake = { cooking_method: 'METHOD_BAKE', cooking_time: 600, target_cavity_temp: 350 };
  oven.start('pie', { ...key, rest_time: 60, cooking_methods: [bake] });
  oven.handle({ press: 'start' });
}

function startProbe(appliance: Appliance) {
  const hub = appliance as Hub;
  const [probe] = hub.probes;
  probe?.put({ food: 'steak', place: 'grill' });
  const cooking_state_notifications = [
    {
      notification_id: 'off',
      notification_category: 0,
      condition: { internal_temp: { gte: 90 } },
      reminder: 300,
    },
    { notification_id: 'rest', notification_category: 11, timer: 60, trigger_start: 2 },
  ];
  const cook = { ...key, session_id: 'steak', name: 'Ribeye', probe_address: probe?.address };
  hub.take('start-session', { ...cook, cooking_state_notifications }, () => {});
}

const lockLid = (pot: Appliance) => {
  pot.handle({ lid: 'locked' });
  pot.handle({ press: 'start' });
};
const pressStart = (appliance: Appliance) => appliance.handle({ press: 'start' });
const pressKeepWarm = (oven: Appliance) =>
  oven.take('cooking-session/keep-warm', { session_id: 'pie' }, () => {});
const confirm = (hub: Appliance) => (hub as Hub).sessions[0]?.rules.start('rest');

/** Somebody stops the pot, tries what is in it, and lets it go on. */
function taste(pot: Appliance) {
  pressStart(pot);
  pot.pass(10, 1);
  pressStart(pot);
}

const rice = ['Rice: Lock the lid.', lockLid, 'Rice: Your food is done, and kept warm.', taste];

test.each([
  ['pot', COOKER, startPot(key), rice],
  ['pot of a recipe', COOKER, startPot(owner), rice],
  [
    'oven',
    OVEN,
    startOven,
    [
      'Torvel MiniOven: It is hot. Put your food in.',
      pressStart,
      'Torvel MiniOven: Take your food out.',
      pressStart,
      'Torvel MiniOven: Your food is done.',
      pressKeepWarm,
    ],
  ],
  [
    'hub',
    HUB,
    startProbe,
    ['Ribeye: Remove from heat', 'Ribeye: Remove from heat', confirm, 'Ribeye: Resting complete'],
  ],
] as const)(
  'the %s calls the phone that began its cook whenever somebody is needed, and at the end',
  async (_, id, start, story) => {
    const { cloud, appliance, pass } = await openKitchen(id, []);
    addPhone(cloud);
    const heard: string[] = [];
    cloud.phones.on('push', (message) => {
      const { title, body, to } = message as Record<string, string>;
      expect(to).toBe('address');
      heard.push(`${title}: ${body}`);
    });
    start(appliance);
    const texts: string[] = [];
    for (const event of story) {
      if (typeof event === 'string') texts.push(event);
      else event(appliance);
      for (let turn = 0; heard.length < texts.length && turn < 500; turn += 1) pass(10);
      expect(heard).toEqual(texts);
    }
    pass(900);
    expect(heard).toEqual(texts);
  },
);

test.each([
  [undefined, 'Ribeye (Torvel Quill #1)'],
  ['Smoker', 'Ribeye (Torvel Quill)'],
])('people with a second hub hear which one calls: %s', async (name, title) => {
  const { cloud, appliance, pass } = await openKitchen<Appliance>(HUB, []);
  addPhone(cloud);
  appliancesOf(cloud).put({ ...findAppliance(cloud, HUB), device_id: 'second', name });
  startProbe(appliance);
  for (let turn = 0; cloud.phones.told('push').length === 0 && turn < 500; turn += 1) pass(10);
  expect(cloud.phones.told('push')[0]).toMatchObject({ data: { title } });
});

test.each([
  [
    'who wants to hear nothing of cooks',
    ({ cloud }: Kitchen) => {
      settingsOf(cloud).put('ann', { notifications: { cooking: false }, shopping: {} });
    },
  ],
  ['whose oven has lost the internet', ({ appliance }: Kitchen) => appliance.place({ hasInternet: false })],
])('nobody is called %s', async (_, change) => {
  const kitchen = await openKitchen<Appliance>(OVEN, []);
  addPhone(kitchen.cloud);
  change(kitchen);
  startOven(kitchen.appliance);
  kitchen.pass(700);
  expect(kitchen.appliance.show()).toMatchObject({ stage: 'insertion' });
  expect(kitchen.cloud.phones.told('push')).toEqual([]);
});

test.each([
  ['JOINED', ['address', 'theirs']],
  ['LEFT', ['address']],
] as const)('somebody who has %s a cook is called, or not, as the app told them', async (status, called) => {
  const { cloud, appliance, pass } = await openKitchen<Appliance>(OVEN, []);
  addPhone(cloud);
  addPhone(cloud, { client_id: 'friend', user_id: 'ben', notification_token: 'theirs' });
  const created_at = new Date(cloud.now()).toISOString();
  const cook = { cooking_history_id: 'c', created_at };
  historyOf(cloud).put('c', { ...cook, user_id: 'ann', data: { session_id: 'pie' } } as never);
  const friend = { cooking_history_user_id: 'f', user_id: 'ben', client_id: 'friend', status };
  participantsOf(cloud).put('f', { ...cook, ...friend });
  startOven(appliance);
  pass(700);
  expect(cloud.phones.told('push')).toMatchObject(called.map((to) => ({ data: { to } })));
});
