/*
 * Runs whole cooks on a simulated oven and compares the states that it publishes with the expected
 * ones. A fresh kitchen is set up before each test and shared through module variables. Tests act
 * on it in three ways: send() issues commands as a phone would, handle() plays the person at the
 * oven or its probe, and pass() lets simulated time go by. What comes of it is read from the
 * answer codes, from the published messages through report(), and at times straight from the
 * oven's cook. The order of steps matters, because each expectation depends on the simulated
 * seconds spent before it.
 */
import { beforeEach, expect, test } from 'vitest';
import { appliancesOf, findAppliance, HUB, OVEN } from '../../services/appliances.ts';
import type { Fields } from '../appliance.ts';
import type { Hub } from '../hub/hub.ts';
import { startTestKitchen } from '../testKitchen.ts';
import type { Oven } from './oven.ts';

const PROBE = 'c0:ff:ee:00:00:01';

let kitchen: Awaited<ReturnType<typeof startTestKitchen<Oven>>>;
let oven: Oven;
let pass: typeof kitchen.pass;
/**
 * Not reset between tests, so each request in this module has an id of its own. The first one sent
 * is request1001.
 */
let requestId = 1000;

beforeEach(async () => {
  // The oven's events, the answers to the app's commands, and the state that report() reads. A
  // message on a topic that none of these filters match can't be expected in a test.
  kitchen = await startTestKitchen<Oven>(OVEN, [
    'tvl-v3/evt/oven/{own}/#',
    'tvl-v3/cmd/app/{own}/res/+',
    'tvl-v3/dt/oven/{own}/state',
  ]);
  oven = kitchen.appliance;
  pass = kitchen.pass;
});

const send = (command: string, data = {}) =>
  kitchen.send('tvl-v3', `oven/{own}/${command}`, `request${++requestId}`, data);

/** The latest report, with shortened names. */
function report() {
  // Needs at least one state message. Without one, cooking_sessions is undefined and taking its
  // first element throws.
  const { device_state, appliance_session, cooking_sessions } =
    kitchen.getMessages(`${OVEN}/state`).at(-1)?.data ?? {};
  // An empty list is fine: the session's fields are then undefined, and its state reads as the
  // text "undefined".
  const [session = {}] = cooking_sessions as Fields[];
  const { state, state_reason, operating_warning, operating_error } = session;
  // Cuts everything up to the last "_STATE_", so a text that ends in "_STATE_COOKING_DONE" becomes
  // "COOKING_DONE". A text without that part stays as it is.
  const short = (text: unknown) => String(text).replace(/^[A-Z]+_STATE_/, '');
  return {
    device: short(device_state),
    appliance: short((appliance_session as Fields).state),
    session: short(state),
    reason: state_reason,
    warning: operating_warning,
    error: operating_error,
    whole: session,
  };
}

/**
 * Tests spread this method and override single fields. It has its own method_id, which checkMethod
 * keeps, so reports can be compared with 'bake'.
 */
const bake = {
  method_id: 'bake',
  cooking_method: 'METHOD_BAKE',
  cooking_time: 1200,
  target_cavity_temp: 350,
};

test('a cook waits for Start, preheats, waits for the food, sends its alert, rests and ends', async () => {
  const alert = { notification_id: 'flip', notification_category: 'flip_food_time', timer: 600 };
  const settings = {
    type: 'MANUAL',
    rest_time: 120,
    cooking_methods: [{ ...bake, cooking_state_notifications: [alert] }],
  };
  expect(await send('cooking-session/start', { session_id: 'pie', settings })).toMatchObject({
    status: { code: 0 },
  });
  pass(10);
  expect(report()).toMatchObject({
    device: 'COOKING_SESSION_RUNNING',
    appliance: 'ATTENDED_BLOCK',
    reason: 1,
  });
  // Pressing Start while the door is open doesn't start the cook. It stays blocked, with another
  // reason, until Start is pressed again with the door closed.
  oven.handle({ door: 'open' });
  oven.handle({ press: 'start' });
  pass(10);
  expect(report()).toMatchObject({ appliance: 'ATTENDED_BLOCK', reason: 2, warning: 0 });
  oven.handle({ door: 'closed' });
  oven.handle({ press: 'start' });
  pass(60);
  expect(report()).toMatchObject({ appliance: 'PREHEAT', reason: 3 });
  // The length of the preheat comes from the simulation, so the test advances in short steps until
  // the stage changes instead of assuming a number of seconds.
  while (oven.cook?.stage === 'preheat') pass(10);
  expect(report()).toMatchObject({ appliance: 'PREHEAT_DONE', reason: 4 });
  oven.handle({ door: 'open' });
  pass(20);
  oven.handle({ door: 'closed' });

  // The 20 seconds with the open door don't count as cooking: exactly 900 of the 1200 seconds are
  // left after this. The whole cook is 1200 + 120 = 1320 seconds, so baking is 91 % of it and
  // resting 9 %, and 300 of 1200 seconds makes 25 % done.
  pass(300);
  expect(report()).toMatchObject({
    appliance: 'COOKING',
    session: 'COOKING',
    whole: {
      method_id: 'bake',
      remaining_cooking_time: 900,
      state_notification: { notification_id: 'flip', remaining_time: 300, is_running: 1 },
      cooking_progress: [
        [91, 25],
        [9, 0],
      ],
    },
  });
  // Brings the method to 600 seconds, when the timer of the alert is due.
  pass(300);
  expect(report()).toMatchObject({ reason: 7, whole: { state_notification: { last_notification: 'flip' } } });
  const acknowledge = (notification_id?: string) =>
    send('cooking-session/acknowledge-notification', { session_id: 'pie', notification_id });
  // An alert has to be confirmed by its id. Without one the command is refused and the alert keeps
  // waiting.
  expect(await acknowledge()).toMatchObject({ status: { code: -5 } });
  expect(await acknowledge('flip')).toMatchObject({ status: { code: 0 } });
  pass(600);
  expect(report()).toMatchObject({ session: 'COOKING_DONE', reason: 6 });
  oven.handle({ door: 'open' });
  oven.handle({ door: 'closed' });
  pass(10);
  expect(report().session).toBe('RESTING');
  // Together with the 10 seconds before, this makes up the rest time of 120 seconds.
  pass(110);
  expect(report()).toMatchObject({ appliance: 'DONE', session: 'COMPLETE' });
  pass(300);
  expect(report()).toMatchObject({ device: 'STANDBY', appliance: 'IDLE' });
});

test('the first of two methods ends by the probe, and the second waits for the user', async () => {
  const hub = kitchen.cloud.kitchen.find(HUB) as Hub;
  kitchen.cloud.kitchen.addNeighbour('oven');
  hub.handle({ probe: PROBE, place: 'mini oven', food: 'chicken' });
  const isCooking = () => oven.cook?.stage === 'cooking';
  // The first method ends at its transition_temp of 100, which has to be below the target of 165.
  // The second is the last one, so it ends at the target, and its cooking_time of 600 doesn't end
  // it.
  const settings = {
    probe: { probe_address: PROBE, target_temp: 165 },
    cooking_methods: [
      { ...bake, transition_temp: 100 },
      { method_id: 'broil', cooking_method: 'METHOD_BROIL', cooking_time: 600 },
    ],
  };
  await send('cooking-session/start', { session_id: 'hen', settings });
  oven.handle({ press: 'start' });
  await send('cooking-session/skip-preheat', { session_id: 'hen' });
  while (isCooking()) pass(30, 30);
  expect(hub.findProbe(PROBE).internal).toBeGreaterThanOrEqual(100);
  pass(10);
  expect(report()).toMatchObject({
    session: 'PAUSE',
    reason: 1,
    whole: { method_id: 'broil', temp_based: 1 },
  });
  await send('cooking-session/resume', { session_id: 'hen' });
  expect(report().whole).toBeDefined();
  pass(10);
  // Resuming by phone isn't enough: the cook still waits for Start at the oven, and ten seconds
  // later 590 are left for that.
  expect(report().whole.local_ack_timer).toBe(590);
  oven.handle({ press: 'start' });
  while (isCooking()) pass(30, 30);
  pass(10);
  expect(report()).toMatchObject({ session: 'COMPLETE', whole: { probe_status: 0 } });
});

test('a roast is heated by its own oven, not by another one that cools down', () => {
  const { cloud } = kitchen;
  appliancesOf(cloud).put({ ...findAppliance(cloud, OVEN), device_id: 'second' });
  const second = cloud.kitchen.assignOwner('second', oven.owner.user_id ?? '') as Oven;
  const hub = cloud.kitchen.assignOwner(HUB, oven.owner.user_id ?? '') as Hub;
  // A cold second oven of the same owner. If the probe took its surroundings from this one, its
  // ambient temperature could not rise above 200 while the first oven bakes at 350.
  second.cavity = 100;
  hub.handle({ probe: PROBE, place: 'mini oven', food: 'chicken' });
  const settings = { probe: { probe_address: PROBE, target_temp: 165 }, cooking_methods: [bake] };
  oven.start('roast', settings);
  oven.handle({ press: 'start' });
  pass(1200);
  expect(hub.findProbe(PROBE).ambient).toBeGreaterThan(200);
});

test('the oven only cooks with a connected probe, and reports when one connects', async () => {
  const hub = kitchen.cloud.kitchen.find(HUB) as Hub;
  const settings = { probe: { probe_address: PROBE, target_temp: 165 }, cooking_methods: [bake] };
  const start = () => send('cooking-session/start', { session_id: 'hen', settings });
  // The probe isn't in any food yet, so the cook is refused. The same command succeeds at the end
  // of the test, once the probe has been reported.
  expect((await start()).status.code).toBe(-5);
  expect(await send('probe/start-scan-notification', { duration: 60 })).toMatchObject({
    data: { probes: [] },
  });
  hub.handle({ probe: PROBE, place: 'mini oven', food: 'chicken' });
  pass(2);
  expect(kitchen.getMessages('probe/scan-list-changed')).toMatchObject([
    { event: { data: { probes: [{ address: PROBE }] } } },
  ]);
  expect((await start()).status.code).toBe(0);
});

// Each row holds the title, the step that causes the warning, the expected warning, the seconds
// until it comes, and the expected end.
test.each([
  ['nobody puts food in', () => {}, { reason: 5, warning: 17 }, 600, { error: 10, reason: 10 }],
  [
    'the door stays open',
    () => {
      oven.cook?.skipPreheat();
      oven.handle({ door: 'open' });
    },
    { reason: 25, warning: 1, session: 'PAUSE' },
    10,
    { error: 11, reason: 11 },
  ],
])('the oven ends a cook when %s', async (_why, causeWarning, warning, afterSec, end) => {
  await send('cooking-session/start', { session_id: 'pie', settings: { cooking_methods: [bake] } });
  oven.handle({ press: 'start' });
  while (oven.cook?.stage === 'preheat') pass(10);
  causeWarning();
  // The 10 seconds past the warning and the 290 below add up to 300, after which the cook is
  // terminated.
  pass(afterSec + 10);
  expect(report()).toMatchObject(warning);
  pass(290);
  expect(report()).toMatchObject({ ...end, session: 'TERMINATED' });
});

test('a cook waits for its probe, keeps the food warm, and is shown for a while after its end', async () => {
  const hub = kitchen.cloud.kitchen.find(HUB) as Hub;
  const changeProbe = (change: object) => {
    hub.handle({ probe: PROBE, ...change });
    pass(10);
    return report();
  };
  changeProbe({ place: 'mini oven', food: 'chicken' });
  const settings = {
    keep_warm: true,
    probe: { probe_address: PROBE, target_temp: 90 },
    cooking_methods: [bake],
  };
  await send('cooking-session/start', { session_id: 'hen', settings });
  oven.handle({ press: 'start' });
  await send('cooking-session/skip-preheat', { session_id: 'hen' });
  // The fault only pauses the cook. It goes on after the next change of the probe, without a press
  // of Start.
  expect(changeProbe({ fault: 'overheat' })).toMatchObject({ session: 'PAUSE', reason: 19, warning: 16 });
  expect(changeProbe({ fault: '' })).toMatchObject({ session: 'COOKING', warning: 0 });
  while (oven.cook?.stage === 'cooking') pass(30, 30);
  pass(10);
  expect(report()).toMatchObject({ appliance: 'KEEP_WARM', session: 'KEEP_WARM' });
  pass(7200, 60);
  // There is no rest time, so the progress has a single pair: the one method is 100 % of the cook,
  // and it is done.
  expect(report()).toMatchObject({
    session: 'COMPLETE',
    reason: 14,
    whole: { cooking_progress: [[100, 100]] },
  });
  pass(240);
  expect(report().whole.state_remaining_time).toBeLessThanOrEqual(60);
  pass(60);
  expect(report().device).toBe('STANDBY');
});

test('a broken oven ends its cook, reports its error, and refuses cooks until it is repaired', async () => {
  const settings = { type: 'MANUAL', cooking_methods: [bake] };
  const start = async () => (await send('cooking-session/start', { session_id: 'pie', settings })).status;
  expect(await start()).toMatchObject({ code: 0 });
  oven.handle({ press: 'start' });
  oven.handle({ error: 2 });
  pass(10);
  expect(report()).toMatchObject({ device: 'ERROR', appliance: 'ERROR', session: 'TERMINATED', error: 8 });
  // Ending the cook doesn't clear the error, so a new cook is refused until the error is set back
  // to 0.
  expect(await start()).not.toMatchObject({ code: 0 });
  oven.handle({ error: 0 });
  expect(await start()).toMatchObject({ code: 0 });
});

test('wrong commands are refused, and changed settings are reported to all phones', async () => {
  const codeOf = async (command: string, data?: object) => (await send(command, data)).status.code;
  expect(await codeOf('cooking-session/pause')).toBe(-5);
  expect(await codeOf('cooking-session/begin')).toBe(-3);
  expect(await codeOf('cooking-session/start', { session_id: 'pie', settings: {} })).toBe(-4);
  // Has neither a time nor an id. The duration follows from the shade: 170 seconds, as taking 15
  // away leaves 155. The id is generated by checkMethod, so the test has to read it from a report
  // below.
  const settings = { cooking_methods: [{ cooking_method: 'METHOD_TOAST', shade_level: 2 }] };
  expect(await codeOf('cooking-session/start', { session_id: 'toast', settings })).toBe(0);
  oven.handle({ press: 'start' });
  expect(await codeOf('cooking-session/adjust-time', { session_id: 'toast', adjust: -15 })).toBe(0);
  expect(kitchen.getMessages('cooking-params-adjusted').at(-1)).toMatchObject({
    device_id: OVEN,
    event: { data: { session_id: 'toast', settings: { cooking_methods: [{ cooking_time: 155 }] } } },
  });
  pass(60);
  const [{ method_id } = {}] = (report().whole.settings as { cooking_methods: Fields[] }).cooking_methods;
  // A new time for the current method means the time that remains. With 60 seconds spent, the
  // duration becomes 60 + 120 = 180, and one second later 119 are left.
  const cookUpdate = { session_id: 'toast', method_id, settings: { cooking_time: 120 } };
  expect(await codeOf('cooking-session/update', cookUpdate)).toBe(0);
  pass(1);
  expect(report().whole.state_remaining_time).toBe(119);
  const lightUp = (led: string) =>
    codeOf('oven-io/update', { racks: { top: { led: 'off' }, middle: { led }, bottom: { led: 'off' } } });
  expect([await lightUp('on'), await lightUp('blink')]).toEqual([-4, 0]);
  expect(await send('system/update', { temp_unit: 1 })).not.toHaveProperty('data');
  expect(await codeOf('system/update', { volume: 40 })).toBe(-4);
  expect(await codeOf('audio/update', { volume: 40, mute: 'no' })).toBe(-4);
  expect(await send('state/get')).toMatchObject({
    data: { system: { temp_unit: 1 }, device: { model_number: 'TV11' } },
  });
});

test('a recipe starts the oven, confirms that the food is in, and ends the cook', async () => {
  const codeOf = async (command: string, data: Fields) =>
    (await send(`cooking-session/${command}`, { session_id: 'lasagne', ...data })).status.code;
  const settings = {
    type: 'GUIDED_COOKING',
    keep_warm: false,
    cooking_methods: [{ ...bake, cooking_time: 0 }],
  };
  // A cooking time of 0 is refused for a manual cook without a probe, but accepted for a guided
  // one, because the recipe can end it.
  expect(await codeOf('start', { settings: { ...settings, type: 'MANUAL' } })).toBe(-4);
  expect(await codeOf('start', { settings })).toBe(0);
  oven.handle({ press: 'start' });
  expect(await codeOf('acknowledge-notification', {})).toBe(-5);
  while (oven.cook?.stage === 'preheat') pass(10);
  expect(await codeOf('acknowledge-notification', { notification_id: 'another' })).toBe(-5);
  // Here no id is needed, unlike for an alert, because the command confirms that the food is in. A
  // wrong id is still refused.
  expect(await codeOf('acknowledge-notification', {})).toBe(0);
  // A guided method without a time has an infinite duration, so even two hours don't end it. Only
  // the cancel command below does.
  pass(7200);
  expect(report()).toMatchObject({ appliance: 'COOKING', whole: { session_id: 'lasagne' } });
  expect(await codeOf('cancel', {})).toBe(0);
  pass(1);
  expect(report()).toMatchObject({ device: 'STANDBY', appliance: 'IDLE' });
});

test('the alert at the end of the cooking time always comes, however unevenly time passes', async () => {
  // The second timer starts when the first was due, so the last alert comes at 360 + 300 = 660
  // seconds, exactly when the method ends.
  const alerts = [
    { notification_id: 'turn', notification_category: 'rotate_tray_time', timer: 360 },
    { notification_id: 'remove', notification_category: 'remove_food_time', timer: 300 },
  ];
  const settings = {
    type: 'GUIDED_COOKING',
    cooking_methods: [
      { ...bake, cooking_method: 'METHOD_BROIL', cooking_time: 660, cooking_state_notifications: alerts },
    ],
  };
  await send('cooking-session/start', { session_id: 'cookies', settings });
  oven.handle({ press: 'start' });
  pass(0.7);
  pass(360);
  expect(oven.cook?.stage).toBe('alert');
  // Opening and closing the door confirms the first alert, so no command is sent.
  oven.handle({ door: 'open' });
  oven.handle({ door: 'closed' });
  // The first alert was noticed at 360.7 seconds, and this leads to 660.2. The second is due at
  // 660, so it comes, and pass() checks alerts before the end of the method. Counted from 360.7 it
  // would be due at 660.7, and the method would be over first.
  pass(299.5);
  pass(10);
  expect(report()).toMatchObject({
    reason: 7,
    whole: { state_notification: { last_notification: 'remove' } },
  });
});
