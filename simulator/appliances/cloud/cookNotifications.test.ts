/*
 * Runs simulated cooks on a cooker, an oven and a hub, and checks which push messages and notices
 * come out of them. Helpers register a phone and start a cook whose settings name that phone or
 * its user. The tests then advance the simulated time in steps and compare the messages so far
 * with the expected texts. Further cases cover the hub's name in titles, users who get no
 * messages, and friends who take part in a cook.
 */
import { expect, test } from 'vitest';
import type { Cloud } from '../../cloud.ts';
import { appliancesOf, COOKER, findAppliance, HUB, OVEN } from '../../services/appliances.ts';
import { historyOf, noticesOf, participantsOf } from '../../services/userActivity.ts';
import { clientsOf, settingsOf } from '../../services/users.ts';
import type { Appliance } from '../appliance.ts';
import type { Cooker } from '../cooker/cooker.ts';
import type { Hub } from '../hub/hub.ts';
import type { Oven } from '../oven/oven.ts';
import { startTestKitchen } from '../testKitchen.ts';

function addPhone(
  cloud: Cloud,
  client = { client_id: 'hers', user_id: 'ann', notification_token: 'address' },
) {
  const phone = { device_id: 'phone', is_tablet: false, region: 'US', language_code: 'en' };
  clientsOf(cloud).put(client.client_id, { ...phone, ...client } as never);
}

type Kitchen = Awaited<ReturnType<typeof startTestKitchen<Appliance>>>;

/**
 * The part after "client:" must equal the `client_id` that `addPhone` registers by default,
 * otherwise no phone matches the cook.
 */
const key = { notification_key: 'client:hers' };

/**
 * Identifies the user to notify of a cook that was started from a recipe. The cooker then only knows the user, not a
 * single phone.
 */
const owner = { notification: JSON.stringify({ user_id: 'ann', title: 'Rice' }) };

/**
 * The starter is spread into the cook's settings, so one helper serves cooks that name a phone and
 * cooks that name a user. The lid is put on but not locked, so that pressing Start first leads to
 * the warning about the lid.
 */
const startCooker = (starter: object) => (appliance: Appliance) => {
  const cooker = appliance as Cooker;
  cooker.takeCook({
    ...starter,
    category: 2,
    name: 'Rice',
    cooking_method: 0,
    cooking_time: 600,
    keep_warm: 1,
  });
  cooker.handle({ lid: 'on' });
  cooker.pressStart();
};

function startOven(appliance: Appliance) {
  const oven = appliance as Oven;
  const bake = { cooking_method: 'METHOD_BAKE', cooking_time: 600, target_cavity_temp: 350 };
  // The session id "pie" is used again by `pressKeepWarm` and by the history entry in the test
  // about friends, so all three must agree.
  oven.start('pie', { ...key, rest_time: 60, cooking_methods: [bake] });
  oven.handle({ press: 'start' });
}

function startProbe(appliance: Appliance) {
  const hub = appliance as Hub;
  const [probe] = hub.probes;
  probe?.move({ food: 'steak', place: 'grill' });
  // The first rule fires once the probe reaches 90, and its reminder causes the second "Remove
  // from heat". The second rule is a timer that waits for `confirm`. Its description is "Resting",
  // but the expected text is "Resting complete", because a rule of this category takes the text of
  // the category.
  const cooking_state_notifications = [
    {
      notification_id: 'off',
      notification_category: 0,
      description: 'remove from heat',
      condition: { internal_temp: { gte: 90 } },
      reminder: 300,
    },
    {
      notification_id: 'rest',
      notification_category: 11,
      description: 'Resting',
      timer: 60,
      trigger_start: 2,
    },
  ];
  const cook = { ...key, session_id: 'steak', name: 'Ribeye', probe_address: probe?.address };
  hub.take('start-session', { ...cook, cooking_state_notifications }, () => {});
}

const lockLid = (cooker: Appliance) => {
  cooker.handle({ lid: 'locked' });
  cooker.handle({ press: 'start' });
};
const pressStart = (appliance: Appliance) => appliance.handle({ press: 'start' });
/**
 * Keeping finished food warm is the user's own choice at this point, so no message about it is
 * expected after this step.
 */
const pressKeepWarm = (oven: Appliance) =>
  oven.take('cooking-session/keep-warm', { session_id: 'pie' }, () => {});
const confirm = (hub: Appliance) => (hub as Hub).sessions[0]?.rules.start('rest');

/** Stops the cook for ten seconds, for example to taste the food, and resumes it. */
function interruptCook(cooker: Appliance) {
  // The first press stops the cook and the second resumes it. The cooker then returns to a state
  // that the user has already heard about, so the message must not be repeated.
  pressStart(cooker);
  cooker.pass(10, 1);
  pressStart(cooker);
}

/**
 * Strings are the messages to expect next, and functions are what the user does in between. No
 * string follows `interruptCook`, so the test requires that it causes no message.
 */
const rice = ['Rice: Lock the lid.', lockLid, 'Rice: Your food is done, and kept warm.', interruptCook];

test.each([
  ['pot', COOKER, startCooker(key), rice],
  ['pot of a recipe', COOKER, startCooker(owner), rice],
  [
    'oven',
    OVEN,
    startOven,
    [
      'Torvel MiniOven: Preheated. Put your food in.',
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
  'the %s notifies the phone that started its cook when it needs the user, and at the end',
  async (_, id, start, events) => {
    const { cloud, appliance, pass } = await startTestKitchen(id, []);
    addPhone(cloud);
    const notifications: string[] = [];
    cloud.phones.on('push', (message) => {
      const { title, body, to } = message as Record<string, string>;
      expect(to).toBe('address');
      notifications.push(`${title}: ${body}`);
    });
    start(appliance);
    const texts: string[] = [];
    for (const event of events) {
      if (typeof event === 'string') texts.push(event);
      else event(appliance);
      // Time advances in steps of 10 until the next expected message is there. The limit of 500
      // rounds turns a missing message into a failed comparison instead of an endless loop. After
      // a user's action both lists are equally long, so no time passes before they are compared.
      for (let round = 0; notifications.length < texts.length && round < 500; round += 1) pass(10);
      expect(notifications).toEqual(texts);
    }
    // More time passes after the last event to catch messages that come late or twice.
    pass(900);
    expect(notifications).toEqual(texts);
    // The app's notification page lists the same notifications, but no reminders.
    expect(
      noticesOf(cloud)
        .all()
        .map(({ title, body }) => `${title}: ${body}`),
    ).toEqual([...new Set(texts)]);
  },
);

test.each([
  [undefined, 'Ribeye (Torvel Quill #1)'],
  ['Smoker', 'Ribeye (Torvel Quill)'],
])('with two hubs, notifications name the hub: %s', async (name, title) => {
  const { cloud, appliance, pass } = await startTestKitchen<Appliance>(HUB, []);
  addPhone(cloud);
  // The copy keeps the owner and model of the first hub, so both count as hubs of one user.
  // Without a name the two records are equal, and the first hub gets "#1" because its id sorts
  // before "second". With the name "Smoker" they differ, and the hub's own name is enough.
  appliancesOf(cloud).put({ ...findAppliance(cloud, HUB), device_id: 'second', name });
  startProbe(appliance);
  for (let round = 0; cloud.phones.getEvents('push').length === 0 && round < 500; round += 1) pass(10);
  expect(cloud.phones.getEvents('push')[0]).toMatchObject({ data: { title } });
});

test.each([
  [
    'who has turned off cooking notifications',
    ({ cloud }: Kitchen) => {
      settingsOf(cloud).put('ann', { notifications: { cooking: false }, shopping: {} });
    },
  ],
  [
    'whose oven has no internet connection',
    ({ appliance }: Kitchen) => appliance.setConnectivity({ hasInternet: false }),
  ],
])('no notification is sent to a user %s', async (_, change) => {
  const kitchen = await startTestKitchen<Appliance>(OVEN, []);
  addPhone(kitchen.cloud);
  change(kitchen);
  startOven(kitchen.appliance);
  kitchen.pass(700);
  // The oven must have reached the stage that normally sends "Preheated. Put your food in."
  // Otherwise the empty list below would prove nothing.
  expect(kitchen.appliance.show()).toMatchObject({ stage: 'insertion' });
  expect(kitchen.cloud.phones.getEvents('push')).toEqual([]);
});

test.each([
  ['JOINED', ['address', 'theirs']],
  ['LEFT', ['address']],
] as const)(
  'friends are only notified of a cook while they take part in it: %s',
  async (status, expectedRecipients) => {
    const { cloud, appliance, pass } = await startTestKitchen<Appliance>(OVEN, []);
    addPhone(cloud);
    addPhone(cloud, { client_id: 'friend', user_id: 'ben', notification_token: 'theirs' });
    const created_at = new Date(cloud.now()).toISOString();
    const cook = { cooking_history_id: 'c', created_at };
    // The history entry links the oven's session "pie" to a shared cook, and the participant "f"
    // links Ben to the same entry by its id. His record exists in both cases, so only its status
    // decides whether his phone is notified.
    historyOf(cloud).put('c', { ...cook, user_id: 'ann', data: { session_id: 'pie' } } as never);
    const friend = { cooking_history_user_id: 'f', user_id: 'ben', client_id: 'friend', status };
    participantsOf(cloud).put('f', { ...cook, ...friend });
    startOven(appliance);
    pass(700);
    expect(cloud.phones.getEvents('push')).toMatchObject(expectedRecipients.map((to) => ({ data: { to } })));
  },
);
