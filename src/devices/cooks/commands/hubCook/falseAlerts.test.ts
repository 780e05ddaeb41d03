/*
 * Plays through cooks in a simulated home and checks that a hub still alerts at the right food
 * temperature after its probe has measured hot air. Most tests get their cook from startSteak,
 * which also records the hub's alerts, then move the probe with changeProbe and let simulated time
 * pass. Expectations compare what the hub holds and has announced with what the app's state says
 * about the same cook. The order of moves and waits matters, because each wait decides which
 * alerts have come before the next step.
 */
import { expect, test, vi } from 'vitest';
import { createAlertRules } from '@/cooking/thermometer/manual/cookingParams';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { CookOutcome } from '@/state/process/cookOutcome';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';

// A hub alerts at the temperature of whatever its probe measures, so a probe in hot air causes a false alert.

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
// Vitest moves these calls above the imports, so the app's modules get the replacements from the
// start. Both paths resolve to the same module, so the simulated phone and its network share one
// state.
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * These values are compared with the notification_category of the hub's rules, as recorded in
 * hubAlerts.
 */
const FLIP = 1;
const REMOVE = 0;

/** What happens to the phone while the probe is in the hot air. */
const phones: Record<string, (home: Home, sec: number) => Promise<void>> = {
  'looked at': (home, sec) => home.pass(sec),
  asleep: (home, sec) => home.sleep(sec),
  closed: (home, sec) => home.restart(sec),
};

/**
 * Starts a steak with a target of 135 °F, while the probe isn't in the food yet. `hubAlerts` lists the hub's alerts,
 * each with the food's temperature.
 */
async function startSteak(home: Home, restTime = 5) {
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  // The removal temperature is 5 °F below the target. The tests that change the target rely on
  // this gap.
  const params = { targetTemp: 135, removeTemp: 130, restTime, hasFlipNotification: true };
  const data = {
    probe_address: probe.address,
    cooking_category: 2,
    target_temp: params.targetTemp,
    ...createAlertRules(params, undefined),
  };
  home.dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data }));
  await home.pass(5);
  const hubAlerts: [category: unknown, food: number | undefined][] = [];
  // Listening starts after the cook has had 5 seconds to reach the hub, so earlier events aren't
  // recorded.
  hub.listen((voice) => {
    if (voice.type !== 'event') return;
    const { notification_id } = (voice.data.triggered_notification ?? {}) as { notification_id?: string };
    // An event carries only the id of its rule, so the category is looked up in the rules that the
    // hub has at that moment. Events that match no rule of the first session are ignored.
    const rule = hub.sessions[0]?.rules.rules.find((one) => one.notification_id === notification_id);
    // Without food, the second value stays undefined instead of a temperature. That is how the
    // expectations tell a false alert, [REMOVE, undefined], from a real one, [REMOVE, 130].
    if (rule) hubAlerts.push([rule.notification_category, probe.food && Math.round(probe.internal)]);
  });
  const changeProbe = (change: object) => hub.handle({ probe: probe.address, ...change });
  // Reads the state anew at each call, so that loops see progress. A cook that is no longer in the
  // state gives an empty object.
  const cook = () => home.getState().Process.uniqueProcesses.steak ?? {};
  return { hub, hubAlerts, changeProbe, cook };
}

test.each(Object.entries(phones))(
  'after a false alert, the hub alerts again when the steak is done, with the phone %s',
  async (_, wait) => {
    const home = await startHomeSimulation(() => 0.5);
    const { hub, hubAlerts, changeProbe, cook } = await startSteak(home);
    changeProbe({ place: 'grill' });
    await wait(home, 20);
    changeProbe({ food: 'steak' });
    await wait(home, 60);
    // Whatever the phone did before, the app is now looked at for 20 seconds, so it can catch up
    // before its state is checked.
    await home.pass(20);
    // The food can't have got so hot in this time, so the app doesn't need the cloud's measurements.
    expect(home.sentRequests.filter((request) => request.includes('/session-graph'))).toEqual([]);
    expect([hubAlerts, hasRemovalAlertFired(cook())]).toEqual([
      [
        [FLIP, undefined],
        [REMOVE, undefined],
      ],
      false,
    ]);

    while (!hasRemovalAlertFired(cook())) await home.pass(30);
    // The first two entries are the false alerts. With a precision of -1, closeTo accepts a
    // difference of less than 5, so the flip alert may come between 87 and 97 °F.
    expect(hubAlerts.slice(2)).toEqual([
      [FLIP, expect.closeTo(92, -1)],
      [REMOVE, 130],
    ]);
    // The hub ends up with as many rules as a correction starts from, so none are left over or
    // doubled.
    expect(hub.sessions[0]?.rules.rules).toHaveLength(4);
  },
);

test('over Bluetooth, the hub alerts again after a false alert while the phone sleeps', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.connectHubs();
  // Wait until the cloud connection works.
  await home.pass(30);
  const { hubAlerts, changeProbe } = await startSteak(home);
  changeProbe({ place: 'grill' });
  // The phone sleeps for the whole cook, so the probe has to be moved from within the callback.
  // The list is never cleared here, so it holds the false and the real alerts.
  await home.sleep(7200, 1000, (elapsedSec) => {
    if (elapsedSec === 20) changeProbe({ food: 'steak' });
  });
  expect(hubAlerts).toEqual([
    [FLIP, undefined],
    [REMOVE, undefined],
    [FLIP, expect.closeTo(92, -1)],
    [REMOVE, 130],
  ]);
});

// With isRemovalAdjusted, the removal temperature keeps its distance of 5 °F from the target: 145
// gives 140, and 85 gives 80. Without it, 130 stays. The last column is the number of rules that
// the hub should have at the end.
test.each([
  [
    'raised',
    { targetTemp: 145, isRemovalAdjusted: true },
    [
      [FLIP, expect.closeTo(92, -1)],
      [REMOVE, 140],
    ],
    4,
  ],
  [
    'raised, but not the removal temperature,',
    { targetTemp: 145, isRemovalAdjusted: false },
    [
      [FLIP, expect.closeTo(92, -1)],
      [REMOVE, 130],
    ],
    4,
  ],
  // The flip alert is left out, because its temperature is now above the removal temperature. The hub handles alerts in
  // order, so it would hold back the removal alert until the flip alert.
  ['lowered', { targetTemp: 85, isRemovalAdjusted: true }, [[REMOVE, 80]], 3],
])(
  'if the target is %s right after a false alert, the hub still alerts again at the right temperature',
  async (_, change, expected, ruleCount) => {
    const home = await startHomeSimulation(() => 0.5);
    const { hub, hubAlerts, changeProbe, cook } = await startSteak(home);
    changeProbe({ place: 'grill' });
    await home.pass(20);
    changeProbe({ food: 'steak' });
    // The wait is kept short so that the new target comes right after the false alert.
    await home.pass(4);
    home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
    await home.pass(60);
    // Empties the array in place, because the listener in startSteak keeps adding to this same
    // array.
    hubAlerts.length = 0;
    while (!hasRemovalAlertFired(cook())) await home.pass(30);
    expect(hubAlerts).toEqual(expected);
    expect(hub.sessions[0]?.rules.rules).toHaveLength(ruleCount);
  },
);

// The last two columns are the expected removal temperature and rest. One value is new in each
// case and the other must survive: a restTime of 5 minutes is 300 seconds.
test.each([
  ['removal', { removeTemp: 120 }, 120, 300],
  ['rest', { restSec: 600 }, 130, 600],
])('a new %s isn’t lost while the app corrects a false alert', async (_, change, removeTemp, restSec) => {
  const home = await startHomeSimulation(() => 0.5);
  const { hub, changeProbe } = await startSteak(home);
  changeProbe({ place: 'grill' });
  await home.pass(20);
  changeProbe({ food: 'steak' });
  const getRules = () => hub.sessions[0]?.rules.rules ?? [];
  // Checks in small steps until the number of rules is no longer 4, which shows that the app is in
  // the middle of replacing them. The change has to be dispatched at exactly this point.
  while (getRules().length === 4) await home.pass(0.1, 100);
  home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
  await home.pass(60);
  // The rules come in the order flip, removal, rest and one more, so the flip rule is skipped.
  const [, removal, rest, ...others] = getRules();
  expect([removal?.condition?.internal_temp?.gte, rest?.timer, others.length]).toEqual([
    removeTemp,
    restSec,
    1,
  ]);
});

test('a false alert doesn’t count if it comes while the hub refuses to end the cook', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const { hub, changeProbe, cook } = await startSteak(home);
  await home.pass(60);
  changeProbe({ place: 'grill' });
  const probe = hub.probes[0];
  // Stops at 115 °F, short of the removal temperature of 130, so that the alert comes only after
  // the request to end the cook.
  while ((probe?.ambient ?? 0) < 115) await home.pass(0.5);
  hub.nextCommand = 'refused';
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: 'steak' }));
  await home.pass(5);
  // The hub has reached removal, but the cook still belongs to it and the app doesn't count the
  // alert.
  expect([hub.sessions[0]?.rules.hasReachedRemoval, cook().deviceId, hasRemovalAlertFired(cook())]).toEqual([
    true,
    hub.id,
    false,
  ]);
});

test.each<[string, (home: Home, sec: number) => Promise<void>, moved: object]>([
  ['with the app in the background', (home, sec) => home.sleep(sec), { food: 'steak' }],
  ['with the app open', (home, sec) => home.pass(sec), {}],
])('after a false alert, a steak isn’t reported as done or as ended, %s', async (_, wait, moved) => {
  const home = await startHomeSimulation(() => 0.5);
  const { hub, changeProbe } = await startSteak(home, 0);
  await wait(home, 30);
  changeProbe({ place: 'grill' });
  await wait(home, 40);
  changeProbe(moved);
  await home.pass(5);
  // Longer than the five minutes for which a hub keeps a cook after its last alert, so its list of
  // sessions is empty by the end.
  await wait(home, 400);
  await home.pass(30);
  const { fate, showCookSummary } = home.getState().Process.sessionDetails.steak ?? {};
  expect([hub.sessions, fate, !!showCookSummary]).toEqual([[], CookOutcome.Unknown, false]);
});

test('with the phone asleep, the hub alerts at the target after its probe was moved to another piece of meat', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const { hub, hubAlerts, changeProbe } = await startSteak(home, 0);
  changeProbe({ food: 'chicken', place: 'grill' });
  // 115 °F lies between the flip alert at about 92 and the removal alert at 130. Clearing the list
  // afterwards therefore drops the flip alert, and only removal alerts are expected from then on.
  await home.sleep(7200, 1000, () => (hub.probes[0]?.internal ?? 0) >= 115);
  hubAlerts.length = 0;
  changeProbe({ food: '' });
  await home.sleep(12);
  changeProbe({ food: 'same' });
  await home.sleep(40);
  expect(hubAlerts).toEqual([[REMOVE, undefined]]);
  // The user opens the app for only 8 seconds.
  await home.pass(8);
  // The false alert is already in the list, so a second entry means that the real one has come.
  await home.sleep(3600, 5000, () => hubAlerts.length > 1);
  expect(hubAlerts.slice(1)).toEqual([[REMOVE, 130]]);
});

test.each([
  ['that has to rest', 5, undefined],
  // This phone doesn't know that the alert was confirmed on another one.
  ['that another phone started', 0, 'theirs'],
])(
  'the alert of a done steak %s isn’t repeated when its hot probe is put into the next food',
  async (_, restTime, startedBy) => {
    const home = await startHomeSimulation(() => 0.5);
    const { hub, changeProbe, cook } = await startSteak(home, restTime);
    const { registerRecordedData } = deviceActionCreators;
    if (startedBy) home.dispatch(registerRecordedData({ id: 'steak', data: { startedBy } }));
    changeProbe({ food: 'steak', place: 'grill' });
    while (!hasRemovalAlertFired(cook())) await home.pass(30);
    changeProbe({ place: 'counter' });
    await home.pass(120);
    // Copies the list, so that rules added or removed in place later can't change the expected
    // value too.
    const rules = [...(hub.sessions[0]?.rules.rules ?? [])];
    changeProbe({ food: 'chicken', place: 'grill' });
    await home.pass(120);
    expect(hub.sessions[0]?.rules.rules).toEqual(rules);
  },
);

test.each([
  ['in the hand', 0, 75],
  ['in the hand', 5, 75],
  ['in the pocket', 0, 75],
  ['in the pocket', 5, 75],
  // These times are longer than the five minutes for which a hub keeps a cook after its last alert.
  ['in the hand', 0, 400],
  ['in the hand', 5, 800],
])(
  'a cook started while its probe is still in the last steak alerts in time: phone %s, %i min of rest, probe moved after %i s',
  async (place, restTime, sec) => {
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    const { hub, probe } = startManualCook(home, { sessionId: 'last', targetTemp: 130, restTime });
    // Waits for the hub's own progress, not for the app's view of it.
    while (!hub.sessions[0]?.rules.hasReachedRemoval) await home.pass(5);
    await home.pass(15);
    probe.move({ place: 'counter' });
    await home.pass(10);
    home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: 'last', isFinished: true }));
    await home.pass(10);
    const { food } = probe;
    startManualCook(home, { sessionId: 'next', targetTemp: 130, restTime, place: 'counter' });
    // Makes sure that starting the next cook hasn't taken the probe out of the last steak, since
    // the test depends on that.
    expect(probe.food).toBe(food);
    await home.pass(5);
    if (place === 'in the hand') await home.pass(sec);
    else await home.sleep(sec);
    // The probe leaves the old steak before it goes into the new one.
    probe.move({ food: '' });
    probe.move({ food: 'steak', place: 'grill' });
    if (place === 'in the pocket') await home.sleep(60);
    await home.pass(100);
    // Only phone alerts from here on count. At 132 °F the food is past the target of 130, so
    // exactly one removal alert must have come.
    const from = home.phoneAlerts.length;
    await home.sleep(3600, 5000, () => probe.internal >= 132);
    expect(home.phoneAlerts.slice(from).map(({ body }) => body)).toEqual(['Remove from heat']);
  },
);
