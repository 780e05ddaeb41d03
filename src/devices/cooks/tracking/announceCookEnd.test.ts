/*
 * Runs cooks in a simulated home and checks which alerts the user sees when a cook ends in an
 * unusual way. Most tests start a cook, let simulated time pass, disturb the appliance, the
 * network, the cloud or the app, and then compare the keys of the stored errors with the expected
 * alert. An event is a function that causes such a disturbance, and wrappers combine it with a
 * phone that is offline, asleep or closed. The order and length of the pauses matter, because they
 * decide what the phone already knows when the disturbance comes.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { CookOutcome } from '@/state/process/cookOutcome';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { listCooks } from '@/testing/soak/places';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';

// Replaces the MQTT library with one that runs inside the test process. Vitest hoists these mocks
// above the imports, so the app's modules get the replacements as well.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * Shared by both kinds of appliance, so that one list of events can outlast either cook, as the
 * row with `COOKING_SEC + 60` does.
 */
const COOKING_SEC = 1800;
const toast = { method_id: 'one', cooking_method: 'METHOD_TOAST', cooking_time: COOKING_SEC };
const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: COOKING_SEC, keep_warm: 0 };
const cooks = {
  ovens: { type: 'MANUAL', cooking_methods: [{ ...toast, target_cavity_temp: 350 }] },
  cookers: getSmartCookerCookPayload({ device: { state: stew }, isSessionUUIDSupported: true }),
};

/**
 * The result is `unknown` because some events are synchronous and others return a promise. Tests
 * await them either way.
 */
type Event = (home: Home, appliance: Oven | Cooker) => unknown;
const stop: Event = (_, appliance) => appliance.handle({ press: 'cancel' });
const cutPower: Event = (_, appliance) => appliance.cutPower(5);

/** The phone has no network for the given time in seconds. The event happens meanwhile. */
const whileOffline =
  (seconds: number, triggerEvent: Event = () => {}): Event =>
  async (home, appliance) => {
    const restoreNetwork = home.loseNetwork();
    // The phone is offline for two seconds before the event, so it can't learn of the event
    // directly. The whole gap is therefore two seconds longer than the argument: 60 means 62
    // seconds.
    await home.pass(2);
    // The event isn't awaited, so that its own duration doesn't extend the gap.
    triggerEvent(home, appliance);
    await home.pass(seconds);
    restoreNetwork();
  };

/** For five seconds the cloud doesn't report which appliances go online or offline. The event happens meanwhile. */
const whileCloudIsSilent =
  (triggerEvent: Event): Event =>
  async (home, appliance) => {
    const { broker } = home.cloud;
    broker.mode = 'silent';
    // Comes after the switch to silent mode, so that the cloud says nothing about the event
    // itself. An event may outlast the five seconds: after `cutPower(20)`, the appliance is still
    // without power when the broker works again.
    triggerEvent(home, appliance);
    await home.pass(5);
    broker.mode = 'working';
  };

const finishOffline: Event = async (home, appliance) => {
  appliance.setConnectivity({ isOnWifi: false });
  // The cook has already run for a minute when this begins, so it has 1740 of its 1800 seconds
  // left. The 2700 seconds here let it finish about 16 minutes before the Wi-Fi returns.
  await home.pass(COOKING_SEC + 900);
  appliance.setConnectivity({ isOnWifi: true });
};

/** The event happens while the app is closed or the phone sleeps. */
const whileAway =
  (suspendApp: (home: Home) => Promise<void>, triggerEvent: Event): Event =>
  async (home, appliance) => {
    // The promise is kept and not awaited yet. Awaiting it here would delay the event until the
    // app is back, and the test would no longer cover an absence.
    const absence = suspendApp(home);
    triggerEvent(home, appliance);
    await absence;
  };
const close = (home: Home) => home.restart(600);
const sleep = (home: Home) => home.sleep(600);

/** Alert for an appliance that has lost power, as far as the phone can know. */
const POWER_LOST = 'cook_interrupted';
/**
 * Alert for an unclear end: someone may have stopped the cook, or the oven itself may have, because its door was open.
 * Cookers know their progress, so their end is clear.
 */
const UNCLEAR = 'cook_unclear';

/**
 * The two alerts are what an oven and a cooker should cause for the same event. A missing alert
 * means that the user must not be disturbed. The row about a cook done for long stops the
 * appliance after about 62 seconds, but the phone returns 1860 seconds later. That is some two
 * minutes after the expected end, so no alert is due.
 */
const events: [string, Event, ovenAlert?: string, cookerAlert?: string][] = [
  ['loses its power and is back before the phone is online', whileOffline(60, cutPower), UNCLEAR, POWER_LOST],
  ['loses its power for a moment, as does the network', whileOffline(6, cutPower), UNCLEAR, POWER_LOST],
  [
    'loses its power while the cloud carries no message',
    whileCloudIsSilent((_, device) => device.cutPower(20)),
    POWER_LOST,
    POWER_LOST,
  ],
  [
    'loses its power while the cloud carries no message, soon after the phone was offline',
    async (home, appliance) => {
      // The first gap has no event of its own. It makes the phone reconnect shortly before the
      // power failure, when its knowledge of the appliance is still fresh.
      await whileOffline(5)(home, appliance);
      await home.pass(10);
      await whileCloudIsSilent((_, device) => device.cutPower(10))(home, appliance);
    },
    POWER_LOST,
    POWER_LOST,
  ],
  ['is stopped while the cloud carries no message', whileCloudIsSilent(stop)],
  ['has been done for long when the phone is online', whileOffline(COOKING_SEC + 60, stop)],
  [
    'is stopped soon after the phone is online',
    async (home, appliance) => {
      await whileOffline(60)(home, appliance);
      await home.pass(15);
      stop(home, appliance);
    },
  ],
  [
    'is stopped while the phone sleeps, which has no network at first when it wakes',
    async (home, appliance) => {
      // The stop comes before the sleep, in contrast to `whileAway`. The short gap afterwards then
      // delays the moment when the phone can ask what happened.
      stop(home, appliance);
      await home.sleep(120);
      await whileOffline(5)(home, appliance);
    },
    UNCLEAR,
  ],
];

/**
 * A function rather than a plain payload, because some cooks need values of the running
 * simulation, such as a probe's address.
 */
type Cook = (home: Home) => Record<string, unknown>;

/** Sends a cook and presses Start on the appliance. Returns `agoSec` seconds later. */
async function startCook(kind: keyof typeof cooks, cook: Record<string, unknown> | Cook, agoSec: number) {
  const home = await startHomeSimulation(() => 0.5);
  const [appliance] = home[kind];
  if (!appliance) throw new Error(`There are no ${kind}`);
  // Resolved after the home exists, and before the command is sent, so that a cook function can
  // still place a probe in the food.
  const data = typeof cook === 'function' ? cook(home) : cook;
  await home.pass(5);
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: appliance.id, data }));
  await home.pass(5);
  // The command alone doesn't begin the cook here: Start is pressed five seconds after it.
  // `agoSec` counts from this press.
  appliance.handle({ press: 'start' });
  await home.pass(agoSec);
  return { home, appliance };
}

/**
 * An oven keeps the stage on its cook, so the result is undefined if it has none. A cooker keeps
 * it on the appliance itself.
 */
const getStage = (appliance: Oven | Cooker) =>
  appliance.kind === 'oven' ? appliance.cook?.stage : appliance.state;

// Each of the eight shared events becomes one case for an oven and one for a cooker. The seven
// rows after them cover events whose wrapper or expectation suits one kind only.
test.each<[string, keyof typeof cooks, Event, alertCode?: string]>([
  ...events.flatMap(
    ([what, event, ovenAlert, cookerAlert]): [string, keyof typeof cooks, Event, alertCode?: string][] => [
      [`an oven ${what}`, 'ovens', event, ovenAlert],
      [`a pot ${what}`, 'cookers', event, cookerAlert],
    ],
  ),
  ['a cooker is stopped while the phone is offline', 'cookers', whileOffline(60, stop)],
  ['a cooker loses power while the app is closed', 'cookers', whileAway(close, cutPower), POWER_LOST],
  ['a cooker is stopped while the app is closed', 'cookers', whileAway(close, stop)],
  ['an oven is stopped while the app is closed', 'ovens', whileAway(close, stop), UNCLEAR],
  ['a cooker loses power while the phone sleeps', 'cookers', whileAway(sleep, cutPower), POWER_LOST],
  ['a cooker finishes while it has no Wi-Fi', 'cookers', finishOffline],
  ['an oven finishes while it has no Wi-Fi', 'ovens', finishOffline, UNCLEAR],
])(
  'a manual cook causes an alert only if it may have ended unintentionally: %s',
  async (_, kind, triggerEvent, alertCode) => {
    const { home, appliance } = await startCook(kind, cooks[kind], 60);
    // Proves that the phone shows exactly this one cook before the event. Without this check, a
    // cook that never appeared would also pass the comparison with an empty object below.
    expect(Object.values(home.getState().Process.uniqueProcesses)).toMatchObject([
      { deviceId: appliance.id },
    ]);
    await triggerEvent(home, appliance);
    // Gives the phone time to notice the end, ask the appliance and the cloud, and show or
    // withhold the alert.
    await home.pass(60);
    const { GlobalError, Process } = home.getState();
    // The keys of the errors consist of the alert code and the appliance's id. Comparing the full
    // list also catches a second or wrong alert, and the empty object proves that the card is
    // gone.
    expect([Process.uniqueProcesses, Object.keys(GlobalError.errors)]).toEqual([
      {},
      alertCode ? [`${alertCode}_${appliance.id}`] : [],
    ]);
  },
);

/**
 * Returns a function, as `Cook` requires. The new `cooking_time` stands after the spread and so
 * replaces the one from `toast`: 25 minutes become 1500 seconds.
 */
const bakeFor = (minutes: number) => () => ({
  ...cooks.ovens,
  cooking_methods: [{ ...toast, target_cavity_temp: 350, cooking_time: minutes * 60 }],
});
/**
 * Has a name because the test below compares the cook with this very function to choose the cooker
 * instead of the oven. An inline arrow function would run on an oven.
 */
const createStew = () => cooks.cookers;
/** Returns a bake with a probe in the food, so that its remaining time also depends on the temperature. */
function bakeByProbe({ hubs: [hub] }: Home) {
  const [probe] = hub?.probes ?? [];
  probe?.move({ food: 'steak', place: 'mini oven' });
  return { ...bakeFor(60)(), probe: { probe_address: probe?.address, target_temp: 165 } };
}

/**
 * Goes straight to the oven, as if the time had been added without this phone, and ignores the
 * answer.
 */
const extendCook: Event = (_, oven) => oven.take('cooking-session/add-time', { duration: 1800 }, () => {});
/** The phone sleeps for a minute while the event happens. */
const whileAsleep = (triggerEvent: Event) => whileAway((home) => home.sleep(60), triggerEvent);

// The tolerated gap grows with the cooking time. A 10-minute bake may end 110 seconds early but
// not 180, a 25-minute one 180 but not 260, and a 90-minute one 330 but not 420. Added time counts
// too: the same 180 seconds cause no alert once the pizza's cook was extended. With a probe, the
// temperature can overrule the clock.
test.each<[string, Cook, remainingSec: number, Event, alertCode?: string, prepare?: Event]>([
  ['fish, 3 min early', bakeFor(25), 180, whileAsleep(stop)],
  ['fish, more than 4 min early', bakeFor(25), 260, whileAsleep(stop), UNCLEAR],
  ['a small pizza, less than 2 min early', bakeFor(10), 110, whileAsleep(stop)],
  ['a small pizza, 3 min early', bakeFor(10), 180, whileAsleep(stop), UNCLEAR],
  ['a small pizza with added time, 3 min early', bakeFor(10), 180, whileAsleep(stop), undefined, extendCook],
  ['a lasagne, less than 6 min early', bakeFor(90), 330, whileAsleep(stop)],
  ['a lasagne, 7 min early', bakeFor(90), 420, whileAsleep(stop), UNCLEAR],
  ['a steak that is raw according to its probe', bakeByProbe, 180, whileAsleep(stop), UNCLEAR],
  ['a stew, 3 min early', createStew, 180, whileAsleep(stop)],
  ['fish, with the phone awake', bakeFor(25), 180, stop],
  // No alert, because an oven doesn't remember whether it lost power or was stopped.
  ['fish after a power failure', bakeFor(25), 180, whileAsleep(cutPower)],
  ['fish after a power failure, with the phone awake', bakeFor(25), 180, cutPower, POWER_LOST],
  ['a stew after a power failure', createStew, 180, whileAsleep(cutPower), POWER_LOST],
])(
  'a cook that ends a little early causes an alert only if the food may not be done: %s',
  async (_, cook, remainingSec, triggerEvent, alertCode, prepare) => {
    const { home, appliance } = await startCook(cook === createStew ? 'cookers' : 'ovens', cook, 10);
    // Must come before the waiting loop, because added time changes how much is left.
    await prepare?.(home, appliance);
    const { kitchen } = home.cloud;
    // Seconds to skip until `remainingSec` are left. If the appliance has no cook, the result is
    // negative and the loop ends at once.
    const getSpare = () => (listCooks(appliance)[0]?.left ?? 0) - remainingSec;
    // Runs the kitchen up to 100 times faster than the phone, and slower in the last step so that
    // it doesn't overshoot. With 1310 seconds to spare, 13 steps at speed 100 leave 10, and one
    // step at speed 10 leaves none.
    for (; getSpare() > 0; await home.pass(1)) kitchen.speed = Math.min(getSpare(), 100);
    kitchen.speed = 1;
    // Lets the phone receive reports at normal speed before the event. The cook therefore has
    // about ten seconds less than the row says, for example 170 instead of 180.
    await home.pass(10);
    await triggerEvent(home, appliance);
    await home.pass(30);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(
      alertCode ? [`${alertCode}_${appliance.id}`] : [],
    );
  },
);

test.each<[string, Event, alertCode?: string]>([
  ['the cooker is stopped', stop],
  ['the cooker loses power', cutPower, POWER_LOST],
])(
  'if the phone was offline just after a cook began on a cooker, the right alert appears when %s',
  async (_, triggerEvent, alertCode) => {
    // Eight hours keep the expected end far away, so a missing alert can't be explained by a cook
    // that was almost done.
    const state = { ...stew, cooking_time: 8 * 3600 };
    const longCook = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
    const { home, appliance } = await startCook('cookers', longCook, 20);
    // A gap without an event, 20 seconds after Start. The real event follows 15 seconds after the
    // network is back, so the phone has to judge it by what it learned since then.
    await whileOffline(10)(home, appliance);
    await home.pass(15);
    await triggerEvent(home, appliance);
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(
      alertCode ? [`${alertCode}_${appliance.id}`] : [],
    );
  },
);

test.each<[string, Event, alertCode?: string]>([
  ['loses power', cutPower, POWER_LOST],
  ['loses power while the app is closed', whileAway(close, cutPower), POWER_LOST],
  ['is stopped', stop],
  ['is stopped while the app is closed', whileAway(close, stop)],
])(
  'the user learns if a cooker that only keeps food warm loses power: it %s',
  async (_, triggerEvent, alertCode) => {
    const state = { cooking_method: COOKING_METHOD.KEEP_WARM, cooking_time: 4 * 3600 };
    const warmth = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
    const { home, appliance } = await startCook('cookers', warmth, 600);
    // Makes sure that the cooker is past any heating or cooking. Otherwise the test would repeat
    // the ordinary cases.
    expect(getStage(appliance)).toBe('keepWarm');
    await triggerEvent(home, appliance);
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(
      alertCode ? [`${alertCode}_${appliance.id}`] : [],
    );
  },
);

// Both numbers are hours since the start of the cook, so 1.25 lies a quarter of an hour after the
// end of a one-hour soup.
test.each<[string, hours: number, powerlessAfter: number, alertCode?: string]>([
  ['a stew has been without power since its third hour', 8, 3, UNCLEAR],
  ['a soup was done and warm when its cooker lost power', 1, 1.25],
])(
  'after the expected end, there is an alert only if the food may be spoiled: %s',
  async (_, hours, powerlessAfter, alertCode) => {
    // With `keep_warm` on, the cooker stays active after the cooking time. The soup's case depends
    // on it, because its power failure comes in that phase.
    const state = { ...stew, cooking_time: hours * 3600, keep_warm: 1 };
    const data = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
    const { home, appliance } = await startCook('cookers', data, 600);
    // The timer counts from now, but the cook is already ten minutes old, so these are subtracted:
    // 3 hours give 10,200,000 ms. It must be set before the restart, which covers the moment when
    // it fires.
    setTimeout(() => appliance.cutPower(5), powerlessAfter * 3600_000 - 600_000);
    // The app opens again 40 minutes after the expected end: the stew has then been due for 8
    // hours at 8:40, the soup for 1 hour at 1:40.
    await home.restart((hours + 0.5) * 3600);
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(
      alertCode ? [`${alertCode}_${appliance.id}`] : [],
    );
  },
);

/** Cooks for which the appliances heat up before the cooking time begins. */
const slowCooks = {
  ovens: {
    type: 'MANUAL',
    cooking_methods: [
      { method_id: 'one', cooking_method: 'METHOD_BAKE', cooking_time: 300, target_cavity_temp: 450 },
    ],
  },
  cookers: getSmartCookerCookPayload({
    device: { state: { cooking_method: COOKING_METHOD.PRESSURE, cooking_time: 600, keep_warm: 0 } },
    isSessionUUIDSupported: true,
  }),
};

// `as const` keeps the literal types, so that `kind` can be used as a key of both `slowCooks` and
// the home.
test.each([
  ['an oven', 'ovens', 'preheat', UNCLEAR],
  ['a cooker', 'cookers', 'buildPressure', POWER_LOST],
] as const)(
  '%s that was heating up when the phone went offline isn’t done after the cooking time alone',
  async (_, kind, stage, alertCode) => {
    const { home, appliance } = await startCook(kind, slowCooks[kind], 10);
    // If the appliance were already cooking, the time offline would say nothing about how heating
    // is counted.
    expect(getStage(appliance)).toBe(stage);
    const { state_remaining_time: heatingSec } =
      appliance.kind === 'oven' ? (appliance.cook?.report(appliance.cavity) ?? {}) : appliance.reportState();
    // Offline for at least 330 seconds, more than the oven's cooking time of 300. The power fails
    // two seconds into the gap, so the food was hardly heated. An alert must still appear,
    // although the cooking time alone would have passed.
    await whileOffline(Math.max(Number(heatingSec), 300) + 30, (_home, device) => device.cutPower(5))(
      home,
      appliance,
    );
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`${alertCode}_${appliance.id}`]);
  },
);

test('a hub leaves the account before it has reported its new cook: the cook’s card disappears, too', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(5);
  const data = { probe_address: hub.probes[0]?.address, target_temp: 130, cooking_category: 2 };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
  // Long enough for the hub to accept the cook, as the next check proves, and short enough that
  // the phone has no report of it yet. A longer pause would test an ordinary removal.
  await home.pass(1.5);
  expect(hub.sessions).toHaveLength(1);
  home.dispatch(deviceActionCreators.deleteDevice(hub.id));
  await home.pass(10);
  expect(home.getState().Process.uniqueProcesses).toEqual({});
});

test.each([
  ['3 s', 3],
  ['40 s', 40],
])(
  'the user learns of a cook that was lost because the hub had no power for %s after the start',
  async (_, powerlessSec) => {
    const home = await startHomeSimulation(() => 0.5);
    const [hub] = home.hubs;
    if (!hub) throw new Error('There is no hub');
    await home.pass(5);
    const { take } = hub;
    // Wraps the hub's command handler to cut the power right after the start command. The command
    // is handled first, so the hub accepts the cook and then loses it. The original handler is
    // restored before the power cut, so later commands can't cause another one.
    hub.take = (name, data, answer) => {
      // `take` was read from the hub as a plain function, so `call` has to supply the hub as
      // `this`.
      take.call(hub, name, data, answer);
      if (name !== 'start-session') return;
      hub.take = take;
      hub.cutPower(powerlessSec);
    };
    const data = { probe_address: hub.probes[0]?.address, target_temp: 130, cooking_category: 2 };
    home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
    await home.pass(20);
    // Hides the payloads of the same name at the top of the file. It is a function because the
    // state is read twice, at different times.
    const cooks = () => Object.values(home.getState().Process.uniqueProcesses);
    // With an outage of 40 seconds, the hub is still without power now, and the card must remain
    // until the phone knows more. With 3 seconds, the hub may have reported already, so nothing is
    // checked.
    if (powerlessSec > 20) expect(cooks()).toMatchObject([{ deviceId: hub.id, target_temp: 130 }]);
    await home.pass(60);
    expect([cooks(), Object.keys(home.getState().GlobalError.errors)]).toEqual([
      [],
      [`cook_interrupted_${hub.id}`],
    ]);
  },
);

test('a new steak stays visible when its hub sends an old list late, and disappears when it ends', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(5);
  // The first command is a request for the hub's cooks. Its answer will come late.
  hub.nextCommand = 'late';
  const data = { probe_address: hub.probes[0]?.address, target_temp: 130, cooking_category: 2 };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
  await home.pass(3);
  const isCookShown = () => 'steak' in home.getState().Process.uniqueProcesses;
  const observations = [isCookShown()];
  // Looks ten times, from 3 to 12 seconds after the command. A single look at the end would miss a
  // card that vanishes with the old list and then returns.
  for (; observations.length < 10; observations.push(isCookShown())) await home.pass(1);
  expect(observations).not.toContain(false);
  // The second half guards against the opposite mistake: a card that is protected from old lists
  // must still go when the cook really ends.
  hub.endSession('steak');
  await home.pass(2);
  expect(isCookShown()).toBe(false);
});

/** Alert rule for taking food off the heat. */
const createRemovalRule = (gte: number) => ({
  notification_id: 'off',
  notification_category: 0,
  condition: { internal_temp: { gte } },
});

/** Starts a steak with the hub's first probe, and waits for a minute. */
async function cookSteak() {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(5);
  const data = {
    probe_address: hub.probes[0]?.address,
    cooking_category: 2,
    cooking_state_notifications: [createRemovalRule(130)],
  };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
  await home.pass(60);
  return { home, hub };
}

test('a cook isn’t lost if another phone ends it soon after its hub is back on Wi-Fi', async () => {
  const { home, hub } = await cookSteak();
  hub.setConnectivity({ isOnWifi: false });
  await home.pass(20);
  hub.setConnectivity({ isOnWifi: true });
  // The hub has been back for just 12 seconds after 20 seconds without Wi-Fi. An end in this phase
  // must not be mistaken for a cook that the hub has lost, so neither a card nor an alert may
  // remain.
  await home.pass(12);
  hub.endSession('steak');
  await home.pass(10);
  const { GlobalError, Process } = home.getState();
  expect([Process.uniqueProcesses, Object.keys(GlobalError.errors)]).toEqual([{}, []]);
});

test('if a steak ended while the phone was offline, its page and the alert show the same outcome', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  probe.move({ food: 'steak', place: 'counter' });
  await home.pass(5);
  const data = {
    probe_address: probe.address,
    cooking_category: 2,
    cooking_state_notifications: [createRemovalRule(130)],
  };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
  await home.pass(20);
  // The command had no session id, so the id is read from the store. It has to be read now,
  // because the cook leaves `uniqueProcesses` when it ends.
  const [sessionId = ''] = Object.keys(home.getState().Process.uniqueProcesses);
  // The wrapper is typed for ovens and cookers, but it just passes the appliance on, and this
  // event ignores it. The cast is therefore enough to use it with a hub.
  await whileOffline(60, () => hub.endSession('*'))(home, hub as never);
  await home.pass(60);
  const { GlobalError, Process } = home.getState();
  expect(Object.keys(GlobalError.errors)).toEqual([`${UNCLEAR}_${hub.id}`]);
  const page = { fate: CookOutcome.Unknown, subDeviceId: probe.address };
  // The details outlive the cook's card, and must hold the same unknown outcome that the alert
  // above stands for.
  expect(Process.sessionDetails[sessionId]).toMatchObject(page);
});

const HOUR_SEC = 3600;

test.each<[string, (home: Home, hub: Hub) => unknown]>([
  ['the user sets the clock back', (home) => home.setClock(-HOUR_SEC * 1000)],
  ['the user sets the clock ahead', (home) => home.setClock(HOUR_SEC * 1000)],
  [
    'another cook uses its probe',
    ({ dispatch }, { id: deviceId, probes }) => {
      // Another session on the steak's own probe, dispatched as if the hub had reported it. The
      // steak's end must still be judged by its own record.
      const session = { session_id: 'theirs', probe_address: probes[0]?.address };
      dispatch(processActionCreators.notify({ deviceId, session }));
    },
  ],
])(
  'a power failure is still reported if %s while the app asks the hub whether it still has the cook',
  async (_, triggerEvent) => {
    const { home, hub } = await cookSteak();
    const { broker } = home.cloud;
    // `storePendingEnd` carries the process when the worker for the cook's end begins, and none
    // when it finishes. The broker is thus silent from the start of the worker, which holds it in
    // the phase that the test wants to disturb.
    home.onAction((action) => {
      if (processActionCreators.storePendingEnd.match(action))
        broker.mode = action.payload.process ? 'silent' : 'working';
    });
    hub.cutPower(5);
    // Waits for the worker in steps of half a second, for 50 seconds at most, so that the event
    // falls into its run.
    for (let attempt = 0; attempt < 100 && broker.mode !== 'silent'; attempt += 1) await home.pass(0.5);
    triggerEvent(home, hub);
    await home.pass(30);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`${POWER_LOST}_${hub.id}`]);
  },
);

test('if the phone notices over Bluetooth that a cook was lost, the user learns of it, even if Bluetooth is then switched off', async () => {
  const { home, hub } = await cookSteak();
  const { broker, radio } = home.cloud;
  await home.connectHubs();
  hub.setConnectivity({ isInRange: false });
  await home.pass(20);
  // The cloud doesn't report that the hub is offline.
  broker.mode = 'silent';
  hub.cutPower(5);
  // One second longer than the power cut, so the hub is running again, without its cook, when it
  // comes back into range.
  await home.pass(6);
  hub.setConnectivity({ isInRange: true });
  // Stops within half a second after the card is gone, so that Bluetooth is switched off while the
  // end may still be under investigation.
  while ('steak' in home.getState().Process.uniqueProcesses) await home.pass(0.5);
  radio.change({ adapter: 'off' });
  await home.pass(30);
  // The defaults stand in if there is no error, so the comparison below fails with a readable
  // difference instead of an exception.
  const [[id, { title }] = ['', { title: '' }]] = Object.entries(home.getState().GlobalError.errors);
  expect([id, title]).toEqual([`${UNCLEAR}_${hub.id}`, 'Check on Your Food']);
});

test('a possible power failure is reported, even if the phone was just connecting to the cloud', async () => {
  const { home, hub } = await cookSteak();
  const { broker } = home.cloud;
  const restoreNetwork = home.loseNetwork();
  await home.pass(20);
  // The time of the steak's last report. A change shows that a new report has arrived since the
  // network returned.
  const getReportTime = () => home.getState().Process.uniqueProcesses.steak?.timestamp;
  const reportTime = getReportTime();
  restoreNetwork();
  // Small steps, for up to 60 seconds, catch the short moment in which a report is already there
  // but the client doesn't count as connected yet.
  for (let attempt = 0; attempt < 600 && getReportTime() === reportTime; attempt += 1)
    await home.pass(0.1, 100);
  // Proves that this moment was hit. If the client were connected already, the test would cover an
  // ordinary power failure.
  expect(home.getState().Wifi.clientStatus).not.toBe('connected');
  broker.mode = 'silent';
  hub.cutPower(5);
  // The power cut of 5 seconds fits into these 8, so the hub is back before the broker works
  // again.
  await home.pass(8);
  broker.mode = 'working';
  await home.pass(60);
  expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`${UNCLEAR}_${hub.id}`]);
});

test('seven hours after the last report, the user learns that a power failure has ended long cooks', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [oven, cooker, hub] = [home.ovens[0], home.cookers[0], home.hubs[0]];
  const [probe] = hub?.probes ?? [];
  if (!oven || !cooker || !hub || !probe) throw new Error('The kitchen is empty');
  await home.pass(5);
  const start = (deviceId: string, data: Record<string, unknown>) =>
    home.dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
  const method = { method_id: 'one', cooking_method: 'METHOD_SLOW_COOK', temp_level: 1, fan_speed: 1 };
  // Twelve hours leave five to go when the app opens again, so the cooks can't pass as done.
  start(oven.id, { type: 'MANUAL', cooking_methods: [{ ...method, cooking_time: 12 * HOUR_SEC }] });
  const state = { ...stew, cooking_time: 12 * HOUR_SEC };
  start(cooker.id, getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true }));
  // The roast stays on the counter and never reaches its target, so the hub can't estimate when it will be done.
  probe.move({ food: 'roast', place: 'counter' });
  const data = { probe_address: probe.address, cooking_category: 2, target_temp: 195 };
  start(hub.id, { ...data, cooking_state_notifications: [createRemovalRule(195)] });
  await home.pass(5);
  // The oven and the cooker wait for Start to be pressed. The hub isn't in this list, because its
  // cook begins with the command.
  for (const appliance of [oven, cooker]) appliance.handle({ press: 'start' });
  await home.pass(10);
  // Not awaited until the power has been cut, so that the app is closed when all three appliances
  // lose their cooks.
  const restart = home.restart(7 * HOUR_SEC);
  for (const appliance of [oven, cooker, hub]) appliance.cutPower(5);
  await restart;
  await home.pass(60);
  const { GlobalError, Process } = home.getState();
  const expectedIds = [`${UNCLEAR}_${oven.id}`, `${POWER_LOST}_${cooker.id}`, `${UNCLEAR}_${hub.id}`];
  // The three ends are investigated independently, so both lists are sorted to make the order of
  // the alerts irrelevant.
  expect([Process.uniqueProcesses, Object.keys(GlobalError.errors).toSorted()]).toEqual([
    {},
    expectedIds.toSorted(),
  ]);
});
