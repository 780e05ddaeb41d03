import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { CookFate } from '@/state/process/fate';
import { type Home, openHome } from '@/testing/soak/home';
import { listCooks } from '@/testing/soak/places';
import type { Cooker } from '../../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../../simulator/appliances/oven/oven';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const COOKING_SEC = 1800;
const toast = { method_id: 'one', cooking_method: 'METHOD_TOAST', cooking_time: COOKING_SEC };
const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: COOKING_SEC, keep_warm: 0 };
const cooks = {
  ovens: { type: 'MANUAL', cooking_methods: [{ ...toast, target_cavity_temp: 350 }] },
  cookers: getSmartCookerCookPayload({ device: { state: stew }, isSessionUUIDSupported: true }),
};

type Event = (home: Home, appliance: Oven | Cooker) => unknown;
const stop: Event = (_, appliance) => appliance.handle({ press: 'cancel' });
const cut: Event = (_, appliance) => appliance.cutPower(5);

/** The phone has no network for so long, and something happens at home. */
const offline =
  (seconds: number, happen: Event = () => {}): Event =>
  async (home, appliance) => {
    const comeBack = home.loseNetwork();
    await home.pass(2);
    happen(home, appliance);
    await home.pass(seconds);
    comeBack();
  };

/** The cloud keeps to itself for some seconds which appliances come and go, and nobody notices. */
const unheard =
  (happen: Event): Event =>
  async (home, appliance) => {
    const { broker } = home.cloud;
    broker.mood = 'silent';
    happen(home, appliance);
    await home.pass(5);
    broker.mood = 'working';
  };

const finishAlone: Event = async (home, appliance) => {
  appliance.place({ isOnWifi: false });
  await home.pass(COOKING_SEC + 900);
  appliance.place({ isOnWifi: true });
};

/** The same while the app is closed, or the phone sleeps. */
const away =
  (leave: (home: Home) => Promise<void>, happen: Event): Event =>
  async (home, appliance) => {
    const isBack = leave(home);
    happen(home, appliance);
    await isBack;
  };
const close = (home: Home) => home.restart(600);
const sleep = (home: Home) => home.sleep(600);

/** Its power was gone, as far as the phone can know. */
const LOST = 'cook_interrupted';
/** Somebody may have stopped it, or the oven itself because of an open door. A pot knows how far it had come, and says so. */
const UNCLEAR = 'cook_unclear';

const events: [string, Event, ofOven?: string, ofPot?: string][] = [
  ['loses its power and is back before the phone is online', offline(60, cut), UNCLEAR, LOST],
  ['loses its power for a moment, as does the network', offline(6, cut), UNCLEAR, LOST],
  ['loses its power while the cloud carries no message', unheard((_, it) => it.cutPower(20)), LOST, LOST],
  [
    'loses its power while the cloud carries no message, soon after the phone was offline',
    async (home, appliance) => {
      await offline(5)(home, appliance);
      await home.pass(10);
      await unheard((_, it) => it.cutPower(10))(home, appliance);
    },
    LOST,
    LOST,
  ],
  ['is stopped while the cloud carries no message', unheard(stop)],
  ['has been done for long when the phone is online', offline(COOKING_SEC + 60, stop)],
  [
    'is stopped soon after the phone is online',
    async (home, appliance) => {
      await offline(60)(home, appliance);
      await home.pass(15);
      stop(home, appliance);
    },
  ],
  [
    'is stopped while the phone sleeps, which has no network at first when it wakes',
    async (home, appliance) => {
      stop(home, appliance);
      await home.sleep(120);
      await offline(5)(home, appliance);
    },
    UNCLEAR,
  ],
];

type Cook = (home: Home) => Record<string, unknown>;

/** Somebody has sent a cook, and pressed Start so many seconds ago. */
async function begin(kind: keyof typeof cooks, cook: Record<string, unknown> | Cook, agoSec: number) {
  const home = await openHome(() => 0.5);
  const [appliance] = home[kind];
  if (!appliance) throw new Error(`There are no ${kind}`);
  const data = typeof cook === 'function' ? cook(home) : cook;
  await home.pass(5);
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: appliance.id, data }));
  await home.pass(5);
  appliance.handle({ press: 'start' });
  await home.pass(agoSec);
  return { home, appliance };
}

const getStage = (appliance: Oven | Cooker) =>
  appliance.kind === 'oven' ? appliance.cook?.stage : appliance.state;

test.each<[string, keyof typeof cooks, Event, news?: string]>([
  ...events.flatMap(([what, event, ofOven, ofPot]): [string, keyof typeof cooks, Event, news?: string][] => [
    [`an oven ${what}`, 'ovens', event, ofOven],
    [`a pot ${what}`, 'cookers', event, ofPot],
  ]),
  ['a pot is stopped while the phone is offline', 'cookers', offline(60, stop)],
  ['a pot loses its power while the app is closed', 'cookers', away(close, cut), LOST],
  ['a pot is stopped while the app is closed', 'cookers', away(close, stop)],
  ['an oven is stopped while the app is closed', 'ovens', away(close, stop), UNCLEAR],
  ['a pot loses its power while the phone sleeps', 'cookers', away(sleep, cut), LOST],
  ['a pot comes to its end while it has no Wi-Fi', 'cookers', finishAlone],
  ['an oven comes to its end while it has no Wi-Fi', 'ovens', finishAlone, UNCLEAR],
])(
  'a person who has set a cook by hand is told only of what nobody wanted: %s',
  async (_, kind, happen, news) => {
    const { home, appliance } = await begin(kind, cooks[kind], 60);
    expect(Object.values(home.getState().Process.uniqueProcesses)).toMatchObject([
      { deviceId: appliance.id },
    ]);
    await happen(home, appliance);
    await home.pass(60);
    const { GlobalError, Process } = home.getState();
    expect([Process.uniqueProcesses, Object.keys(GlobalError.errors)]).toEqual([
      {},
      news ? [`${news}_${appliance.id}`] : [],
    ]);
  },
);

const bakeFor = (minutes: number) => () => ({
  ...cooks.ovens,
  cooking_methods: [{ ...toast, target_cavity_temp: 350, cooking_time: minutes * 60 }],
});
const stewIt = () => cooks.cookers;
/** The oven counts down by the food, too. */
function bakeByProbe({ hubs: [hub] }: Home) {
  const [probe] = hub?.probes ?? [];
  probe?.put({ food: 'steak', place: 'mini oven' });
  return { ...bakeFor(60)(), probe: { probe_address: probe?.address, target_temp: 165 } };
}

const prolong: Event = (_, oven) => oven.take('cooking-session/add-time', { duration: 1800 }, () => {});
/** Somebody takes up the phone a minute later. */
const asleep = (happen: Event) => away((home) => home.sleep(60), happen);

test.each<[string, Cook, leftSec: number, Event, news?: string, prepare?: Event]>([
  ['fish that looked done', bakeFor(25), 180, asleep(stop)],
  ['fish that can’t have looked done', bakeFor(25), 260, asleep(stop), UNCLEAR],
  ['a small pizza', bakeFor(10), 110, asleep(stop)],
  ['a pale small pizza', bakeFor(10), 180, asleep(stop), UNCLEAR],
  ['a small pizza that was to take longer', bakeFor(10), 180, asleep(stop), undefined, prolong],
  ['a lasagne', bakeFor(90), 330, asleep(stop)],
  ['a lasagne that is cold inside', bakeFor(90), 420, asleep(stop), UNCLEAR],
  ['a steak that its probe finds raw', bakeByProbe, 180, asleep(stop), UNCLEAR],
  ['a stew', stewIt, 180, asleep(stop)],
  ['fish, and the phone is awake', bakeFor(25), 180, stop],
  // An oven remembers no more of that.
  ['fish without power', bakeFor(25), 180, asleep(cut)],
  ['fish without power, and the phone is awake', bakeFor(25), 180, cut, LOST],
  ['a stew without power', stewIt, 180, asleep(cut), LOST],
])(
  'people hear only what they need of a dinner that ends a little early: %s',
  async (_, cook, leftSec, happen, news, prepare) => {
    const { home, appliance } = await begin(cook === stewIt ? 'cookers' : 'ovens', cook, 10);
    await prepare?.(home, appliance);
    const { kitchen } = home.cloud;
    const getSpare = () => (listCooks(appliance)[0]?.left ?? 0) - leftSec;
    for (; getSpare() > 0; await home.pass(1)) kitchen.speed = Math.min(getSpare(), 100);
    kitchen.speed = 1;
    await home.pass(10);
    await happen(home, appliance);
    await home.pass(30);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(news ? [`${news}_${appliance.id}`] : []);
  },
);

test.each<[string, Event, news?: string]>([
  ['somebody stops it', stop],
  ['it loses its power', cut, LOST],
])(
  'people hear the truth of a pot that had hardly begun when the phone is online again, and %s',
  async (_, happen, news) => {
    const state = { ...stew, cooking_time: 8 * 3600 };
    const longCook = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
    const { home, appliance } = await begin('cookers', longCook, 20);
    await offline(10)(home, appliance);
    await home.pass(15);
    await happen(home, appliance);
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(news ? [`${news}_${appliance.id}`] : []);
  },
);

test.each<[string, Event, news?: string]>([
  ['loses its power', cut, LOST],
  ['loses its power while the app is closed', away(close, cut), LOST],
  ['is stopped', stop],
  ['is stopped while the app is closed', away(close, stop)],
])(
  'people hear that food gets cold in a pot that was only to keep it warm: it %s',
  async (_, happen, news) => {
    const state = { cooking_method: COOKING_METHOD.KEEP_WARM, cooking_time: 4 * 3600 };
    const warmth = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
    const { home, appliance } = await begin('cookers', warmth, 600);
    expect(getStage(appliance)).toBe('keepWarm');
    await happen(home, appliance);
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual(news ? [`${news}_${appliance.id}`] : []);
  },
);

test.each<[string, hours: number, powerlessAfter: number, news?: string]>([
  ['a stew has stood without power since its third hour', 8, 3, UNCLEAR],
  ['a soup was done and warm when its pot lost its power', 1, 1.25],
])('people who open the app after the planned end hear when %s', async (_, hours, powerlessAfter, news) => {
  const state = { ...stew, cooking_time: hours * 3600, keep_warm: 1 };
  const data = getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true });
  const { home, appliance } = await begin('cookers', data, 600);
  setTimeout(() => appliance.cutPower(5), powerlessAfter * 3600_000 - 600_000);
  await home.restart((hours + 0.5) * 3600);
  await home.pass(60);
  expect(Object.keys(home.getState().GlobalError.errors)).toEqual(news ? [`${news}_${appliance.id}`] : []);
});

/** By what each appliance heats up before the cooking time begins. */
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

test.each([
  ['an oven', 'ovens', 'preheat', UNCLEAR],
  ['a pot', 'cookers', 'buildPressure', LOST],
] as const)(
  '%s that was still heating up when the phone went offline can’t be done after the cooking time alone',
  async (_, kind, stage, news) => {
    const { home, appliance } = await begin(kind, slowCooks[kind], 10);
    expect(getStage(appliance)).toBe(stage);
    const { state_remaining_time: heatingSec } =
      appliance.kind === 'oven' ? (appliance.cook?.report(appliance.cavity) ?? {}) : appliance.reportState();
    await offline(Math.max(Number(heatingSec), 300) + 30, (_home, it) => it.cutPower(5))(home, appliance);
    await home.pass(60);
    expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`${news}_${appliance.id}`]);
  },
);

test('a hub that leaves the account before it can tell of its new cook leaves no card behind', async () => {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(5);
  const data = { probe_address: hub.probes[0]?.address, target_temp: 130, cooking_category: 2 };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
  await home.pass(1.5);
  expect(hub.sessions).toHaveLength(1);
  home.dispatch(deviceActionCreators.deleteDevice(hub.id));
  await home.pass(10);
  expect(home.getState().Process.uniqueProcesses).toEqual({});
});

test.each([
  ['a moment', 3],
  ['a while', 40],
])(
  'a person who starts a cook on a hub that loses its power for %s before it can tell of that hears of it',
  async (_, awaySec) => {
    const home = await openHome(() => 0.5);
    const [hub] = home.hubs;
    if (!hub) throw new Error('There is no hub');
    await home.pass(5);
    const { take } = hub;
    hub.take = (name, data, answer) => {
      take.call(hub, name, data, answer);
      if (name !== 'start-session') return;
      hub.take = take;
      hub.cutPower(awaySec);
    };
    const data = { probe_address: hub.probes[0]?.address, target_temp: 130, cooking_category: 2 };
    home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
    await home.pass(20);
    const cooks = () => Object.values(home.getState().Process.uniqueProcesses);
    if (awaySec > 20) expect(cooks()).toMatchObject([{ deviceId: hub.id, target_temp: 130 }]);
    await home.pass(60);
    expect([cooks(), Object.keys(home.getState().GlobalError.errors)]).toEqual([
      [],
      [`cook_interrupted_${hub.id}`],
    ]);
  },
);

test('a new steak stays in sight when its hub sends an old list late, and goes as soon as somebody ends it', async () => {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(5);
  // It is asked for its cooks before it gets one.
  hub.nextCommand = 'late';
  const data = { probe_address: hub.probes[0]?.address, target_temp: 130, cooking_category: 2 };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
  await home.pass(3);
  const isSeen = () => 'steak' in home.getState().Process.uniqueProcesses;
  const looks = [isSeen()];
  for (; looks.length < 10; looks.push(isSeen())) await home.pass(1);
  expect(looks).not.toContain(false);
  hub.endSession('steak');
  await home.pass(2);
  expect(isSeen()).toBe(false);
});

/** The alert that calls food off the heat. */
const callAt = (gte: number) => ({
  notification_id: 'off',
  notification_category: 0,
  condition: { internal_temp: { gte } },
});

/** A hub has told for a minute of the steak by its first probe. */
async function cookSteak() {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  await home.pass(5);
  const data = {
    probe_address: hub.probes[0]?.address,
    cooking_category: 2,
    cooking_state_notifications: [callAt(130)],
  };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, sessionId: 'steak', data }));
  await home.pass(60);
  return { home, hub };
}

test('a cook that somebody ends on another phone soon after its hub is back on the Wi-Fi isn’t lost', async () => {
  const { home, hub } = await cookSteak();
  hub.place({ isOnWifi: false });
  await home.pass(20);
  hub.place({ isOnWifi: true });
  await home.pass(12);
  hub.endSession('steak');
  await home.pass(10);
  const { GlobalError, Process } = home.getState();
  expect([Process.uniqueProcesses, Object.keys(GlobalError.errors)]).toEqual([{}, []]);
});

test('the page of a steak whose phone was offline when it ended knows no more than the alert does', async () => {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  probe.put({ food: 'steak', place: 'counter' });
  await home.pass(5);
  const data = {
    probe_address: probe.address,
    cooking_category: 2,
    cooking_state_notifications: [callAt(130)],
  };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
  await home.pass(20);
  const [sessionId = ''] = Object.keys(home.getState().Process.uniqueProcesses);
  await offline(60, () => hub.endSession('*'))(home, hub as never);
  await home.pass(60);
  const { GlobalError, Process } = home.getState();
  expect(Object.keys(GlobalError.errors)).toEqual([`${UNCLEAR}_${hub.id}`]);
  const page = { fate: CookFate.Unknown, subDeviceId: probe.address };
  expect(Process.sessionDetails[sessionId]).toMatchObject(page);
});

const HOUR_SEC = 3600;

test.each<[string, (home: Home, hub: Hub) => unknown]>([
  ['somebody sets the clock back', (home) => home.setClock(-HOUR_SEC * 1000)],
  ['somebody sets the clock ahead', (home) => home.setClock(HOUR_SEC * 1000)],
  [
    'others take its probe',
    ({ dispatch }, { id: deviceId, probes }) => {
      const session = { session_id: 'theirs', probe_address: probes[0]?.address };
      dispatch(processActionCreators.notify({ deviceId, session }));
    },
  ],
])('a steak has lost its power also when %s while its hub is asked about it', async (_, happen) => {
  const { home, hub } = await cookSteak();
  const { broker } = home.cloud;
  home.onAction((action) => {
    if (processActionCreators.oweEnd.match(action))
      broker.mood = action.payload.process ? 'silent' : 'working';
  });
  hub.cutPower(5);
  for (let turn = 0; turn < 100 && broker.mood !== 'silent'; turn += 1) await home.pass(0.5);
  happen(home, hub);
  await home.pass(30);
  expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`${LOST}_${hub.id}`]);
});

test('a steak has lost its power also when the phone hears that by Bluetooth alone, which is then switched off', async () => {
  const { home, hub } = await cookSteak();
  const { broker, radio } = home.cloud;
  await home.meetHubs();
  hub.place({ isInRange: false });
  await home.pass(20);
  // Nobody says that the hub has gone.
  broker.mood = 'silent';
  hub.cutPower(5);
  await home.pass(6);
  hub.place({ isInRange: true });
  while ('steak' in home.getState().Process.uniqueProcesses) await home.pass(0.5);
  radio.change({ adapter: 'off' });
  await home.pass(30);
  const [[id, { title }] = ['', { title: '' }]] = Object.entries(home.getState().GlobalError.errors);
  expect([id, title]).toEqual([`${UNCLEAR}_${hub.id}`, 'Check on Your Food']);
});

test('a steak may have lost its power also when the phone heard of it while its link to the cloud was being made', async () => {
  const { home, hub } = await cookSteak();
  const { broker } = home.cloud;
  const comeBack = home.loseNetwork();
  await home.pass(20);
  const getHeardAt = () => home.getState().Process.uniqueProcesses.steak?.timestamp;
  const heardAt = getHeardAt();
  comeBack();
  for (let turn = 0; turn < 600 && getHeardAt() === heardAt; turn += 1) await home.pass(0.1, 100);
  expect(home.getState().Wifi.clientStatus).not.toBe('connected');
  broker.mood = 'silent';
  hub.cutPower(5);
  await home.pass(8);
  broker.mood = 'working';
  await home.pass(60);
  expect(Object.keys(home.getState().GlobalError.errors)).toEqual([`${UNCLEAR}_${hub.id}`]);
});

test('a person who takes the phone up seven hours after it last heard of a day’s cooks hears that a power cut has ended them', async () => {
  const home = await openHome(() => 0.5);
  const [oven, pot, hub] = [home.ovens[0], home.cookers[0], home.hubs[0]];
  const [probe] = hub?.probes ?? [];
  if (!oven || !pot || !hub || !probe) throw new Error('The kitchen is empty');
  await home.pass(5);
  const start = (deviceId: string, data: Record<string, unknown>) =>
    home.dispatch(deviceActionCreators.startCookPromise({ deviceId, data }));
  const method = { method_id: 'one', cooking_method: 'METHOD_SLOW_COOK', temp_level: 1, fan_speed: 1 };
  start(oven.id, { type: 'MANUAL', cooking_methods: [{ ...method, cooking_time: 12 * HOUR_SEC }] });
  const state = { ...stew, cooking_time: 12 * HOUR_SEC };
  start(pot.id, getSmartCookerCookPayload({ device: { state }, isSessionUUIDSupported: true }));
  // On the counter it never gets there, and the hub can't say when it is done.
  probe.put({ food: 'roast', place: 'counter' });
  const data = { probe_address: probe.address, cooking_category: 2, target_temp: 195 };
  start(hub.id, { ...data, cooking_state_notifications: [callAt(195)] });
  await home.pass(5);
  for (const appliance of [oven, pot]) appliance.handle({ press: 'start' });
  await home.pass(10);
  const isBack = home.restart(7 * HOUR_SEC);
  for (const appliance of [oven, pot, hub]) appliance.cutPower(5);
  await isBack;
  await home.pass(60);
  const { GlobalError, Process } = home.getState();
  const told = [`${UNCLEAR}_${oven.id}`, `${LOST}_${pot.id}`, `${UNCLEAR}_${hub.id}`];
  expect([Process.uniqueProcesses, Object.keys(GlobalError.errors).toSorted()]).toEqual([
    {},
    told.toSorted(),
  ]);
});
