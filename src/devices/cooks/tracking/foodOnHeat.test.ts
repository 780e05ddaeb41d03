import { expect, test, vi } from 'vitest';
import { processActionCreators } from '@/state/process/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Grills a burger without a resting time until its hub alerts. */
async function grillBurger(isAsleep = false) {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  const { hub, probe } = startManualCook(home, { sessionId: 'burger', targetTemp: 150, restTime: 0 });
  await home.pass(20);
  const isAlerted = () => !!hub.sessions[0]?.rules.hasReachedRemoval;
  if (isAsleep) await home.sleep(7200, 5000, isAlerted);
  else while (!isAlerted()) await home.pass(5);
  const countReminders = () => home.phoneAlerts.filter(({ id }) => id === 'heat-burger').length;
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

test('reminders continue while a burger is on the grill, even after its hub has closed the cook', async () => {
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
  probe.move({ place: 'counter' });
  await pass(180);
  expect([read(), countReminders()]).toEqual([done, reminded]);
  expect(getLastTemp()).toBeGreaterThanOrEqual(hottest);
  // The user washes the probe, which gets hot again.
  probe.move({ food: '', place: 'pan' });
  await pass(180);
  expect([read(), countReminders()]).toEqual([done, reminded]);
});

test('reminders stop when the user confirms that the burger is off the grill', async () => {
  const { pass, read, dispatch, countReminders } = await grillBurger();
  await pass(400);
  dispatch(processActionCreators.updateSessionDetail({ sessionId: 'burger', session: { isOnHeat: false } }));
  const before = countReminders();
  await pass(300);
  expect([read(), countReminders()]).toEqual([done, before]);
});

type Kitchen = Awaited<ReturnType<typeof grillBurger>>;

test.each<[string, (kitchen: Kitchen) => void]>([
  ['is taken off the heat', ({ probe }) => probe.move({ place: 'counter' })],
  ['was eaten, with its probe beside the hot pan', ({ probe }) => probe.move({ food: '', place: 'pan' })],
  ['was eaten, with its probe in the dock', ({ probe }) => probe.move({ place: 'dock' })],
  ['was eaten, with its hub switched off', ({ hub }) => hub.cutPower(3600)],
])('there are no reminders of a burger that %s', async (_, triggerEvent) => {
  const kitchen = await grillBurger();
  await kitchen.pass(40);
  triggerEvent(kitchen);
  await kitchen.pass(600);
  expect([kitchen.countReminders(), kitchen.read().isOnHeat]).toEqual([0, false]);
});

test.each<[string, object, (kitchen: Kitchen) => void]>([
  ['still on the heat if the hub loses power', left, ({ hub }) => hub.cutPower(8)],
  ['done if its cook is ended on another phone', done, ({ hub }) => hub.endSession('*')],
])('after the hub’s alert, a burger is %s', async (_, expected, triggerEvent) => {
  const kitchen = await grillBurger();
  await kitchen.pass(40);
  triggerEvent(kitchen);
  await kitchen.pass(60);
  expect(kitchen.read()).toEqual(expected);
});

test.each([
  ['on the grill', 'grill', left],
  ['on the table', 'counter', done],
] as const)(
  'a phone that slept until the hub closed the cook finds the burger %s',
  async (_, place, expected) => {
    const { probe, sleep, pass, read } = await grillBurger(true);
    probe.move({ place });
    await sleep(600, 5000);
    await pass(20);
    expect(read()).toEqual(expected);
  },
);
