import { expect, test, vi } from 'vitest';
import { processActionCreators } from '@/state/process/actions';
import { cookByHand } from '@/testing/soak/cookByHand';
import { openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** A burger without a rest, on the grill until its hub calls. */
async function grillBurger(isAsleep = false) {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const { hub, probe } = cookByHand(home, { sessionId: 'burger', targetTemp: 150, restTime: 0 });
  await home.pass(20);
  const isCalled = () => !!hub.sessions[0]?.rules.hasReachedRemoval;
  if (isAsleep) await home.sleep(7200, 5000, isCalled);
  else while (!isCalled()) await home.pass(5);
  const countReminders = () => home.rings.filter(({ id }) => id === 'heat-burger').length;
  const read = () => {
    const { uniqueProcesses, sessionDetails } = home.getState().Process;
    const { showCookSummary = false, isOnHeat = false } = sessionDetails.burger ?? {};
    return { isClosed: !uniqueProcesses.burger, showCookSummary, isOnHeat };
  };
  const getLastTemp = () => home.getState().Process.sessionDetails.burger?.internalTemp ?? 0;
  return { ...home, hub, probe, countReminders, read, getLastTemp };
}

const left = { isClosed: true, showCookSummary: true, isOnHeat: true };
const done = { ...left, isOnHeat: false };

test('people are reminded of a burger for as long as it is on the grill, also when its hub has closed the cook', async () => {
  const { probe, pass, read, countReminders, getLastTemp } = await grillBurger();
  await pass(270);
  expect(countReminders()).toBe(4);
  await pass(150);
  expect(read()).toEqual(left);
  const before = countReminders();
  expect(before).toBeGreaterThan(5);

  await pass(300);
  const hottest = Math.floor(probe.internal);
  const reminded = countReminders();
  probe.put({ place: 'counter' });
  await pass(180);
  expect([read(), countReminders()]).toEqual([done, reminded]);
  expect(getLastTemp()).toBeGreaterThanOrEqual(hottest);
  // Somebody washes the probe.
  probe.put({ food: '', place: 'pan' });
  await pass(180);
  expect([read(), countReminders()]).toEqual([done, reminded]);
});

test('nobody is reminded of a burger any more who has said that it is off the grill', async () => {
  const { pass, read, dispatch, countReminders } = await grillBurger();
  await pass(400);
  dispatch(processActionCreators.updateSessionDetail({ sessionId: 'burger', session: { isOnHeat: false } }));
  const before = countReminders();
  await pass(300);
  expect([read(), countReminders()]).toEqual([done, before]);
});

type Kitchen = Awaited<ReturnType<typeof grillBurger>>;

test.each<[string, (kitchen: Kitchen) => void]>([
  ['is taken off', ({ probe }) => probe.put({ place: 'counter' })],
  ['is eaten, and its probe lies beside the hot pan', ({ probe }) => probe.put({ food: '', place: 'pan' })],
  ['is eaten, and its probe charges', ({ probe }) => probe.put({ place: 'dock' })],
  ['is eaten, and its hub is switched off', ({ hub }) => hub.cutPower(3600)],
])('nobody is reminded of a burger that %s', async (_, act) => {
  const kitchen = await grillBurger();
  await kitchen.pass(40);
  act(kitchen);
  await kitchen.pass(600);
  expect([kitchen.countReminders(), kitchen.read().isOnHeat]).toEqual([0, false]);
});

test.each<[string, object, (kitchen: Kitchen) => void]>([
  ['still to come off when its hub loses the power', left, ({ hub }) => hub.cutPower(8)],
  ['done when somebody ends its cook with another phone', done, ({ hub }) => hub.endSession('*')],
])('a called burger is %s', async (_, expected, act) => {
  const kitchen = await grillBurger();
  await kitchen.pass(40);
  act(kitchen);
  await kitchen.pass(60);
  expect(kitchen.read()).toEqual(expected);
});

test.each([
  ['on the grill', 'grill', left],
  ['on the table', 'counter', done],
] as const)(
  'a phone that has slept until the hub has closed the cook finds the burger %s',
  async (_, place, expected) => {
    const { probe, sleep, pass, read } = await grillBurger(true);
    probe.put({ place });
    await sleep(600, 5000);
    await pass(20);
    expect(read()).toEqual(expected);
  },
);
