import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { type CookingParams, makeRules } from '@/cooking/thermometer/manual/cookingParams';
import { useAppSelector } from '@/state/access/hooks';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { hasReachedEnd } from '@/state/process/cookEnd';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { drawHooks, openHook } from '@/testing/openHook';
import { type Home, openHome } from '@/testing/soak/home';
import { type Answer, answerCodes, type Fields } from '../../../../../simulator/appliances/appliance';
import type { FoodKind } from '../../../../../simulator/appliances/heat';
import type { Hub } from '../../../../../simulator/appliances/hub/hub';
import type { Probe } from '../../../../../simulator/appliances/hub/probe';
import { useCookSettings } from './useCookSettings';

// What becomes of each change to a running cook, on the page, at the hub and for the alerts to come.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const STEAK = { targetTemp: 135, removeTemp: 130, restTime: 5, hasFlipNotification: false };

function orderCook(home: Home, hub: Hub, probe: Probe, params: Partial<CookingParams> = {}) {
  const data = {
    probe_address: probe.address,
    cooking_category: COOKING_CATEGORY.MANUAL,
    target_temp: STEAK.targetTemp,
    ...makeRules({ ...STEAK, ...params }, undefined),
  };
  return home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
}

/** Begins one with each of the probes. */
async function startCooks(
  home: Home,
  places: { hub: Hub; probe: Probe }[],
  { food = 'roast', ...params }: Partial<CookingParams> & { food?: FoodKind } = {},
) {
  const starts = places.map(({ hub, probe }) => {
    hub.handle({ probe: probe.address, food, place: 'grill' });
    return orderCook(home, hub, probe, params);
  });
  // By then the probes are as cold as the food.
  await home.pass(90);
  const ids = await Promise.all(starts);
  return places.map((place, index) => ({ ...place, sessionId: ids[index]?.sessionId ?? '' }));
}
type Cook = Awaited<ReturnType<typeof startCooks>>[number];

const findSession = ({ hub, sessionId }: Cook) => hub.sessions.find(({ id }) => id === sessionId);

/** Somebody looks at the cook's page. */
const openPage = ({ hub, sessionId }: Cook) =>
  openHook(() => {
    const process = useAppSelector((state) => uniqueProcessSelector(state, { processId: sessionId })) ?? {};
    return useCookSettings({
      deviceId: hub.id,
      sessionId,
      isFinished: hasReachedEnd(process),
      targetTemp: process.target_temp,
      cookingStateNotifications: process.cooking_state_notifications,
      sessionNotifications: process.session_notifications,
    });
  });
type Page = Awaited<ReturnType<typeof openPage>>['current'];

/** The alerts that the hub has yet to raise, by their temperatures in °F or their seconds. */
function listAlerts(cook: Cook) {
  const { rules, watch } = findSession(cook) ?? {};
  const { current, rules: all = [] } = rules ?? {};
  const toCome = current ? all.slice(all.indexOf(current)) : [];
  return [...toCome, ...(watch?.rules ?? [])].map(
    ({ condition, timer }) => condition?.internal_temp?.gte ?? condition?.ambient_temp?.gt ?? timer,
  );
}

/** The phone hears how the food gets as hot as its call: what jumps there is the fire. */
async function heat(home: Home, cooks: Cook[]) {
  for (const { probe } of cooks) while (probe.internal < 120) probe.food?.pass(10, probe.surroundings);
  while (cooks.some(({ probe }) => probe.internal < 131)) await home.pass(1);
}

/** Somebody takes the food off the heat when it is called. */
async function callOff(home: Home, cooks: Cook[]) {
  for (const { probe } of cooks) while (probe.internal < 131) probe.food?.pass(10, probe.surroundings);
  await home.pass(2);
  for (const { hub, probe } of cooks) hub.handle({ probe: probe.address, place: 'counter' });
}
async function rest(home: Home, cooks: Cook[]) {
  await callOff(home, cooks);
  for (const cook of cooks) {
    const { hub, sessionId } = cook;
    const alertId = findSession(cook)?.rules.current?.notification_id;
    home.dispatch(deviceActionCreators.ackCookAlert({ deviceId: hub.id, sessionId, alertId }));
  }
  await home.pass(3);
}

/** When somebody changes the cooks, the latest first, and the alerts that are still to come. */
const phases = {
  finished: {
    async reach(home: Home, cooks: Cook[]) {
      await rest(home, cooks);
      await home.pass(STEAK.restTime * 60);
    },
    alerts: [300],
  },
  resting: { reach: rest, alerts: [300, 300] },
  called: { reach: callOff, alerts: [300, 300] },
  cooking: { reach: async () => {}, alerts: [130, 300, 300] },
};
type Phase = keyof typeof phases;

interface Change {
  make(page: Page): void;
  /** What the page then shows of it. */
  shown: Partial<Page>;
  /** The alerts to come. Of a cook that is over only the target can be changed. */
  alerts: Record<Exclude<Phase, 'finished'>, number[]> & { finished?: number[] };
}

const changes: Record<string, Change> = {
  // Too raw, it goes back to the heat, and is called and rests once more.
  target: {
    make: ({ changeTarget }) => changeTarget(150, true),
    shown: { target: 150, removal: 145 },
    alerts: {
      cooking: [145, 300, 300],
      called: [145, 300, 300],
      resting: [145, 300, 300],
      finished: [145, 300, 300],
    },
  },
  removal: {
    make: ({ changeRemoval }) => changeRemoval(134),
    shown: { target: 135, removal: 134 },
    alerts: { cooking: [134, 300, 300], called: [134, 300, 300], resting: [134, 300, 300] },
  },
  rest: {
    make: ({ changeRest }) => changeRest(600),
    shown: { rest: 600 },
    alerts: { cooking: [130, 600, 300], called: [600, 300], resting: [600, 300] },
  },
  air: {
    make: ({ changeAmbientAlerts }) => changeAmbientAlerts({ top: 500, bottom: 0 }),
    shown: { rise: 500 },
    alerts: { cooking: [130, 300, 300, 500], called: [300, 300, 500], resting: [300, 300, 500] },
  },
};

interface Cell {
  change: Change;
  phase: Phase;
}

const asStarted: Partial<Page> = { target: 135, removal: 130, rest: 300, rise: undefined };
const pick = (page: Partial<Page> | undefined, names: object) =>
  Object.fromEntries(Object.keys(names).map((name) => [name, page?.[name as keyof Page]]));

type Take = (name: string, data: Fields, answer: (answer: Answer) => void) => void;

/** How a hub ends the commands that change a cook. */
const endings: Record<string, { isDone: boolean; handle(take: Take): Take }> = {
  'is done': { isDone: true, handle: (take) => take },
  'is done without an answer': {
    isDone: true,
    handle: (take) => (name, data) => take(name, data, () => {}),
  },
  'is refused': {
    isDone: false,
    handle: () => (_name, _data, answer) => answer({ code: answerCodes.failed }),
  },
  'gets lost': { isDone: false, handle: () => () => {} },
};

const links = {
  'Wi-Fi': async () => {},
  async Bluetooth(home: Home) {
    await home.meetHubs();
    for (const hub of home.hubs) hub.place({ isOnWifi: false });
    await home.pass(5);
  },
};

test.each(
  Object.entries(links).flatMap(([name, connect]) =>
    Object.entries(endings).map(([ending, how]) => ({ ending, name, connect, ...how })),
  ),
)(
  'over $name, a change that $ending leaves page, hub and alerts in step',
  async ({ connect, isDone, handle }) => {
    const home = await openHome(() => 0.5);
    await home.pass(5);
    await connect(home);
    // Each change has a hub of its own, with a probe for each phase.
    const cells = Object.values(changes).flatMap((change, index) =>
      (Object.keys(phases) as Phase[]).map((phase, place) => {
        const hub = home.hubs[index] as Hub;
        return { change, phase, hub, probe: hub.probes[place] as Probe };
      }),
    );
    const cooks = (await startCooks(home, cells)).map((cook, index) => ({
      ...cook,
      ...(cells[index] as Cell),
    }));
    for (const phase of Object.keys(phases) as Phase[]) {
      await phases[phase].reach(
        home,
        cooks.filter((cook) => cook.phase === phase),
      );
    }
    await home.pass(5);

    for (const hub of home.hubs) {
      const take: Take = hub.take.bind(hub);
      const change = handle(take);
      hub.take = (name, ...rest) => (/^(update|set|delete)-/.test(name) ? change : take)(name, ...rest);
    }
    const pages: Awaited<ReturnType<typeof openPage>>[] = [];
    for (const cook of cooks) pages.push(await openPage(cook));
    for (const [index, { change }] of cooks.entries()) if (pages[index]) change.make(pages[index].current);
    await home.pass(250);
    await drawHooks();

    const found = cooks.map((cook, index) => ({
      phase: cook.phase,
      shown: pick(pages[index]?.current, cook.change.shown),
      target: findSession(cook)?.settings.target_temp,
      alerts: listAlerts(cook),
    }));
    const expected = cooks.map(({ phase, change: { shown, alerts } }) =>
      isDone && alerts[phase]
        ? { phase, shown, target: shown.target ?? 135, alerts: alerts[phase] }
        : { phase, shown: pick(asStarted, shown), target: 135, alerts: phases[phase].alerts },
    );
    expect(found).toEqual(expected);
  },
);

/** What the hub calls for the first time from now on, at which temperatures of the food. */
function hearCalls({ hub, probe, sessionId }: Cook) {
  const calls: number[] = [];
  hub.listen((voice) => {
    if (voice.type !== 'event' || voice.data.session_id !== sessionId) return;
    const { is_reminder } = (voice.data.triggered_notification ?? {}) as Fields;
    if (is_reminder === 0) calls.push(Math.round(probe.internal));
  });
  return calls;
}

const RAISES = [3, 5, 15];
/** By the minutes that a steak has rested, at which temperature it is called again after each of these raises. */
const calledAgain = { 0: [138, 135, 145], 2: [138, 140, 145], 5: [139, 140, 145] };

test.each(Object.entries(links))(
  'over %s, food that was called and goes back for a few degrees more is called again',
  async (_, connect) => {
    const home = await openHome(() => 0.5);
    await home.pass(5);
    await connect(home);
    const places = RAISES.flatMap((_raise, index) =>
      [0, 1, 2].map((place) => ({
        hub: home.hubs[index] as Hub,
        probe: home.hubs[index]?.probes[place] as Probe,
      })),
    );
    const cooks = await startCooks(home, places, { food: 'steak', restTime: 15 });
    await heat(home, cooks);
    await rest(home, cooks);
    const calls = cooks.map(hearCalls);
    const minutes = Object.keys(calledAgain).map(Number);
    for (const [place, rested] of minutes.entries()) {
      await home.pass((rested - (minutes[place - 1] ?? 0)) * 60);
      const raised = cooks.filter(({ hub, probe }) => hub.probes[place] === probe);
      for (const [index, cook] of raised.entries()) {
        const page = await openPage(cook);
        page.current.changeTarget(STEAK.targetTemp + (RAISES[index] ?? 0), true);
      }
      await home.pass(20);
      for (const { hub, probe } of raised) hub.handle({ probe: probe.address, place: 'grill' });
    }
    await home.pass(480);
    expect(calls).toEqual(
      RAISES.flatMap((_raise, index) => Object.values(calledAgain).map((at) => [at[index]])),
    );
  },
);

async function startOne(params?: Partial<CookingParams>) {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const hub = home.hubs[0] as Hub;
  const [cook] = await startCooks(home, [{ hub, probe: hub.probes[0] as Probe }], params);
  return { home, cook: cook as Cook };
}

test.each([
  ['goes along', true],
  ['is to stay where the food was called', false],
])(
  'food that goes back to the heat is called again, and rests, when its removal %s',
  async (_, isAdjusted) => {
    const { home, cook } = await startOne();
    const { hub, probe } = cook;
    await heat(home, [cook]);
    await callOff(home, [cook]);
    (await openPage(cook)).current.changeTarget(150, isAdjusted);
    await home.pass(20);
    hub.handle({ probe: probe.address, place: 'grill' });
    const calls = hearCalls(cook);
    while (probe.internal < 146) await home.pass(1);
    expect(calls).toEqual([145]);
    expect(listAlerts(cook)).toEqual([300, 300]);
  },
);

test('the page goes on showing the rest while a hub learns of a higher target', async () => {
  const { home, cook } = await startOne();
  await rest(home, [cook]);
  const page = await openPage(cook);
  page.current.changeTarget(150, true);
  const shown = new Set<number | undefined>();
  for (let second = 0; second < 20; second += 1) {
    await home.pass(1);
    await drawHooks();
    shown.add(page.current.rest);
  }
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
  expect([...shown]).toEqual([300]);
});

test('a removal keeps its distance from the target, also after a change of which the hub said nothing', async () => {
  const { home, cook } = await startOne();
  const page = await openPage(cook);
  const take: Take = cook.hub.take.bind(cook.hub);
  cook.hub.take = (name, data) => take(name, data, () => {});
  page.current.changeTarget(140, true);
  await home.pass(250);
  cook.hub.take = take;
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([135, 300, 300]);
  await drawHooks();
  page.current.changeTarget(150, true);
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
});

test('food that goes back to the heat while nobody answers is called again, also for a person who asks twice', async () => {
  const { home, cook } = await startOne();
  await callOff(home, [cook]);
  const page = await openPage(cook);
  const take: Take = cook.hub.take.bind(cook.hub);
  cook.hub.take = (name, data) => take(name, data, () => {});
  page.current.changeTarget(150, true);
  await home.pass(250);
  cook.hub.take = take;
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
  await drawHooks();
  page.current.changeTarget(150, true);
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
});

test('food is called again for a target that is higher only since another phone had lowered it', async () => {
  const { home, cook } = await startOne();
  const { hub, probe, sessionId: session_id } = cook;
  await callOff(home, [cook]);
  hub.take('update-session', { session_id, target_temp: 100 }, () => {});
  // It has cooled off.
  hub.handle({ probe: probe.address, food: 'steak', place: 'grill' });
  await home.pass(10);
  (await openPage(cook)).current.changeTarget(110, true);
  const calls = hearCalls(cook);
  while (probe.internal < 115) await home.pass(1);
  expect(calls).toEqual([110]);
});

test('food is called again also when its target is changed before the phone has learned its alerts', async () => {
  const { home, cook } = await startOne();
  const { hub, probe, sessionId } = cook;
  await callOff(home, [cook]);
  const page = await openPage(cook);
  // As a phone knows it that has just started.
  const process = { cooking_state_notifications: undefined };
  home.dispatch(processActionCreators.updateUniqueProcess({ sessionId, process }));
  page.current.changeTarget(150, true);
  await home.pass(20);
  hub.handle({ probe: probe.address, place: 'grill' });
  const calls = hearCalls(cook);
  while (probe.internal < 152) await home.pass(1);
  expect(calls).toEqual([145]);
});

test.each([
  ['Wi-Fi', true],
  ['Bluetooth', false],
])(
  'food that was called while the app was closed is called again by %s, however soon its target is changed',
  async (_, isOnWifi) => {
    const { home, cook } = await startOne();
    const { hub, probe } = cook;
    if (!isOnWifi) await home.meetHubs();
    hub.place({ isOnWifi });
    await home.pass(20);
    while (probe.internal < 129) probe.food?.pass(10, probe.surroundings);
    await home.restart(120);
    expect(findSession(cook)?.rules.hasReachedRemoval).toBe(true);
    (await openPage(cook)).current.changeTarget(150, true);
    await home.pass(30);
    const calls = hearCalls(cook);
    while (probe.internal < 152) await home.pass(1);
    expect(calls).toEqual([145]);
  },
);

test('a target that is raised while its hub still gets the alerts by Bluetooth takes the removal along', async () => {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  await home.meetHubs();
  hub.place({ isOnWifi: false });
  await home.pass(20);
  const take: Take = hub.take.bind(hub);
  // The phone learns of the cook before it hears that the hub has taken it.
  hub.take = (name, data, answer) =>
    take(name, data, name === 'start-session' ? (word) => setTimeout(answer, 3000, word) : answer);
  void orderCook(home, hub, probe);
  while (hub.sessions.length === 0) await home.pass(0.1);
  const cook = { hub, probe, sessionId: hub.sessions[0]?.id ?? '' };
  while (!(cook.sessionId in home.getState().Process.uniqueProcesses)) await home.pass(0.1);
  (await openPage(cook)).current.changeTarget(145, true);
  await home.pass(60);
  expect(listAlerts(cook)).toEqual([140, 300, 300]);
});

test('food is called again also when its cook is only just found by Bluetooth as its target is raised', async () => {
  const { home, cook } = await startOne();
  const { hub, probe, sessionId } = cook;
  const isShown = () => sessionId in home.getState().Process.uniqueProcesses;
  await home.meetHubs();
  hub.place({ isOnWifi: false });
  await callOff(home, [cook]);
  hub.place({ isInRange: false });
  await home.pass(20);
  home.dispatch(processActionCreators.removeProcessSuccess({ sessionId, userIntended: false }));
  hub.place({ isInRange: true });
  while (!isShown()) await home.pass(0.1);
  (await openPage(cook)).current.changeTarget(150, true);
  await home.pass(30);
  const calls = hearCalls(cook);
  hub.handle({ probe: probe.address, place: 'grill' });
  while (probe.internal < 152) await home.pass(1);
  expect(calls).toEqual([145]);
});

test('a hub that doesn’t say how far a cook is keeps it as it was, and the page shows that', async () => {
  const { home, cook } = await startOne();
  const { hub } = cook;
  const take: Take = hub.take.bind(hub);
  // It is there, and says nothing of its cooks.
  hub.take = (name, data, answer) =>
    take(name, data, (given) => answer({ ...given, data: { ...given.data, sessions: undefined } }));
  Object.assign(hub, { tell() {} });
  await callOff(home, [cook]);
  home.dispatch(wifiActionCreators.checkAllDevicesStatus());
  const page = await openPage(cook);
  page.current.changeTarget(150, true);
  await home.pass(30);
  await drawHooks();
  expect([findSession(cook)?.settings.target_temp, page.current.target]).toEqual([135, 135]);
});

test.each([
  ['at once', 0],
  ['only later', 120],
])(
  'a fire that goes out under food that is back on the heat is told of, and the hub lets go of its first call %s',
  async (_, ignoringSec) => {
    const { home, cook } = await startOne({ ambientAlertsTemp: { bottom: 200, top: 0 } });
    const { hub, probe } = cook;
    await home.pass(60);
    await callOff(home, [cook]);
    const calls = hearCalls(cook);
    await home.pass(120);
    const take: Take = hub.take.bind(hub);
    const ignored = ignoringSec > 0 && 'delete-notification/cooking-state';
    hub.take = (name, ...order) => name === ignored || take(name, ...order);
    (await openPage(cook)).current.changeTarget(150, true);
    await home.pass(ignoringSec);
    hub.take = take;
    await home.pass(100);
    hub.handle({ probe: probe.address, place: 'grill' });
    await home.pass(60);
    expect(calls).toEqual([]);
    hub.handle({ probe: probe.address, place: 'counter' });
    await home.pass(60);
    expect(calls).toHaveLength(1);
  },
);

test.each(
  Object.keys(links).flatMap((link) => [
    [link, 'has just got its new target', 'update-session'],
    [link, 'has just given that alert up', 'delete-notification/session'],
    [link, 'has just forgotten its call', 'delete-notification/cooking-state'],
  ]),
)(
  'over %s, food is called again, and a fire that goes out told of, also when the phone goes out as the hub %s',
  async (link, _, last) => {
    const { home, cook } = await startOne({ ambientAlertsTemp: { bottom: 200, top: 0 } });
    const { hub, probe } = cook;
    await links[link as keyof typeof links](home);
    await home.pass(60);
    await callOff(home, [cook]);
    await home.pass(120);
    const take: Take = hub.take.bind(hub);
    let isDue = false;
    hub.take = (name, ...order) => {
      // Its call and the rest go one by one.
      isDue ||= name === last && (last.endsWith('session') || findSession(cook)?.rules.rules.length === 4);
      take(name, ...order);
    };
    (await openPage(cook)).current.changeTarget(150, true);
    while (!isDue) await home.pass(0.5);
    await home.restart(60, { isSudden: true });
    await home.pass(100);
    expect(listAlerts(cook).slice(0, 3)).toEqual([145, 300, 300]);
    const calls = hearCalls(cook);
    hub.handle({ probe: probe.address, place: 'grill' });
    await home.pass(60);
    hub.handle({ probe: probe.address, place: 'counter' });
    await home.pass(60);
    expect(calls).toHaveLength(1);
  },
);

test('food is called again also when its target is raised in the moment in which its hub calls', async () => {
  const { home, cook } = await startOne();
  const { hub, probe } = cook;
  const page = await openPage(cook);
  const calls = hearCalls(cook);
  // The phone hears of the call when its own order is on the way.
  hub.listen(() => calls.length === 1 && page.current.target === 135 && page.current.changeTarget(150, true));
  while (probe.internal < 129.9) probe.food?.pass(1, probe.surroundings);
  while (probe.internal < 147) await home.pass(1);
  expect(calls).toEqual([130, 145]);
});

test('food is called again also when its hub calls in the moment in which it hears of the new removal', async () => {
  const { home, cook } = await startOne();
  const { hub, probe } = cook;
  const calls = hearCalls(cook);
  const take: Take = hub.take.bind(hub);
  hub.take = (name, ...order) => {
    if (name.startsWith('update-notification') && calls.length === 0) {
      while (probe.internal < 130) probe.food?.pass(1, probe.surroundings);
      hub.pass(1, 1);
    }
    take(name, ...order);
  };
  (await openPage(cook)).current.changeTarget(150, true);
  while (probe.internal < 147) await home.pass(1);
  expect(calls).toEqual([130, 145]);
});

test('the removal goes along with its target also when the phone goes out as the hub has only that', async () => {
  const { home, cook } = await startOne();
  const { hub } = cook;
  const take: Take = hub.take.bind(hub);
  hub.take = (name, ...order) => name.startsWith('update-notification') || take(name, ...order);
  (await openPage(cook)).current.changeTarget(150, true);
  await home.pass(2);
  await home.restart(10, { isSudden: true });
  hub.take = take;
  await home.pass(60);
  expect([findSession(cook)?.settings.target_temp, ...listAlerts(cook)]).toEqual([150, 145, 300, 300]);
});

test('food is called again on time, also when the hub lets go of its first call only later', async () => {
  const { home, cook } = await startOne();
  await rest(home, [cook]);
  const take: Take = cook.hub.take.bind(cook.hub);
  cook.hub.take = (name, ...order) => name.startsWith('delete-') || take(name, ...order);
  (await openPage(cook)).current.changeTarget(150, true);
  await home.pass(120);
  // The end of the cook before is still there.
  expect(listAlerts(cook)).toEqual([145, 300, 300, 300]);
  cook.hub.take = take;
  await home.pass(100);
  expect(listAlerts(cook)).toEqual([145, 300, 300]);
});

test('a hub hears nothing more of a change whose cook somebody ends meanwhile', async () => {
  const { home, cook } = await startOne();
  const { hub, sessionId } = cook;
  await callOff(home, [cook]);
  (await openPage(cook)).current.changeTarget(150, true);
  // Its new alerts are on their way.
  await home.pass(1);
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId }));
  await home.pass(30);
  expect(findSession(cook)).toBeUndefined();
  const orders: string[] = [];
  const take: Take = hub.take.bind(hub);
  hub.take = (name, ...order) => {
    orders.push(name);
    take(name, ...order);
  };
  await home.pass(100);
  expect(orders.filter((name) => !name.startsWith('get-'))).toEqual([]);
});

test('a rest that a hub has taken only in part is whole when it is set once more', async () => {
  const { home, cook } = await startOne({ restTime: 0 });
  const take: Take = cook.hub.take.bind(cook.hub);
  cook.hub.take = (name, ...order) => name.startsWith('delete-') || take(name, ...order);
  const page = await openPage(cook);
  page.current.changeRest(600);
  await home.pass(250);
  expect(listAlerts(cook)).toEqual([130, 300, 600, 300]);
  cook.hub.take = take;
  await drawHooks();
  page.current.changeRest(900);
  await home.pass(30);
  expect(listAlerts(cook)).toEqual([130, 900, 300]);
});

test('two phones that change a cook at once leave no removal above its target', async () => {
  const { home, cook } = await startOne();
  const { hub, sessionId: session_id } = cook;
  const ruleId = findSession(cook)?.rules.current?.notification_id;
  const update = { condition: { internal_temp: { gte: 155 } } };
  const ignore = () => {};
  hub.take('update-session', { session_id, target_temp: 128 }, ignore);
  hub.take('update-notification/cooking-state', { session_id, notification_id: ruleId, update }, ignore);
  await home.pass(20);
  expect(listAlerts(cook)).toEqual([128, 300, 300]);
});
