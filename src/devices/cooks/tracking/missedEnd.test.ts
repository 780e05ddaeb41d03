import { expect, test, vi } from 'vitest';
import { TRIGGER_START_ON_HEAT } from '@/base/catalogue/heatRemoval';
import { deviceActionCreators } from '@/state/device/actions';
import { CookOutcome } from '@/state/process/cookOutcome';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Starts a steak with a target of 130 °F. */
async function cookSteak(place: 'counter' | 'grill') {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  const off = {
    notification_id: 'off',
    notification_category: 0,
    condition: { internal_temp: { gte: 130 } },
    trigger_start: TRIGGER_START_ON_HEAT,
  };
  const data = { probe_address: probe.address, target_temp: 130, cooking_category: 2 };
  const cook = { ...data, cooking_state_notifications: [off] };
  probe.move({ food: 'steak', place });
  home.dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data: cook }));
  await home.pass(10);
  return { home, hub, probe };
}

test.each([
  ['was done', 1800, { showCookSummary: true, targetTemp: 130, internalTemp: 130 }],
  ['was taken off the heat half done', 300, {}],
])(
  'after the whole cook has passed with the app closed, the app shows that the steak %s',
  async (_, cookedSec, expected) => {
    const { home, hub, probe } = await cookSteak('counter');
    expect(home.getState().Process.uniqueProcesses.steak?.state_notification?.is_running).toBe(0);

    const isOpened = home.restart(cookedSec + 400);
    probe.move({ place: 'grill' });
    setTimeout(() => hub.endSession('*'), cookedSec * 1000);
    await isOpened;
    await home.pass(20);
    const { sessionDetails, uniqueProcesses } = home.getState().Process;
    expect(uniqueProcesses).toEqual({});
    const { showCookSummary, targetTemp, internalTemp } = sessionDetails.steak ?? {};
    expect({ showCookSummary, targetTemp, internalTemp }).toEqual({ ...expected });
  },
);

test.each([20, 50, 80])(
  'a steak done while the app was closed stays done if its probe is pulled out %i s later',
  async (pulledSec) => {
    const { home, hub, probe } = await cookSteak('counter');
    const isOpened = home.restart(2400);
    probe.move({ place: 'grill' });
    const wait = setInterval(() => {
      if (!hub.sessions[0]?.rules.hasReachedRemoval) return;
      clearInterval(wait);
      setTimeout(() => probe.move({ place: 'counter' }), 30_000);
      setTimeout(() => probe.move({ food: '' }), 30_000 + pulledSec * 1000);
    }, 1000);
    await isOpened;
    await home.pass(20);
    expect(home.getState().Process.sessionDetails.steak).toMatchObject({
      showCookSummary: true,
      internalTemp: 130,
    });
  },
);

test('a steak whose hub lost power on the grill isn’t done, even after its expected end', async () => {
  const { home, hub } = await cookSteak('grill');
  await home.pass(60);
  const isOpened = home.restart(7200);
  setTimeout(() => hub.cutPower(60), 300_000);
  await isOpened;
  await home.pass(20);
  const { sessionDetails, uniqueProcesses } = home.getState().Process;
  expect([uniqueProcesses, !!sessionDetails.steak?.showCookSummary]).toEqual([{}, false]);
});

test.each([
  ['raw', 60],
  ['nearly done', 980],
])(
  'a %s steak isn’t done if its hub loses power, even if its probe measured hot air over the grill before',
  async (_, cookedSec) => {
    const { home, hub, probe } = await cookSteak('counter');
    await home.pass(35);
    probe.move({ food: '', place: 'grill' });
    await home.pass(30);
    probe.move({ food: 'same' });
    await home.pass(120);
    const isOpened = home.restart(cookedSec + 640);
    setTimeout(() => hub.cutPower(60), cookedSec * 1000);
    await isOpened;
    await home.pass(20);
    const { GlobalError, Process } = home.getState();
    expect([Object.keys(GlobalError.errors), Process.sessionDetails.steak?.fate]).toEqual([
      [`cook_unclear_${hub.id}`],
      CookOutcome.Unknown,
    ]);
  },
);

test('a steak taken off the heat half done isn’t done, though its probe broke before', async () => {
  const { home, hub, probe } = await cookSteak('counter');
  const isOpened = home.restart(700);
  probe.move({ place: 'grill' });
  setTimeout(() => {
    probe.fault = 'sensor';
  }, 200_000);
  setTimeout(() => hub.endSession('*'), 300_000);
  await isOpened;
  await home.pass(20);
  expect(home.getState().Process.sessionDetails.steak?.showCookSummary).toBeFalsy();
});

test.each([
  ['returns an error', { status: 400 }],
  ['doesn’t respond', { silence: 'drop' as const }],
])(
  'the user soon learns that a steak was lost, even if the cloud %s when the app asks how hot it got',
  async (_, fault) => {
    const { home, hub, probe } = await cookSteak('counter');
    home.cloud.switches.add({ path: '/devices/session-graph', ...fault });
    const isOpened = home.restart(700);
    probe.move({ place: 'grill' });
    setTimeout(() => hub.endSession('*'), 600_000);
    await isOpened;
    await home.pass(20);
    const { GlobalError, Process } = home.getState();
    const expectedState = {
      unsettled: {},
      uniqueProcesses: {},
      sessionDetails: { steak: { fate: CookOutcome.Unknown } },
    };
    expect(Object.keys(GlobalError.errors)).toEqual([`cook_unclear_${hub.id}`]);
    expect(Process).toMatchObject(expectedState);
  },
);

test('a late answer from the cloud still marks the steak as complete on its page', async () => {
  const { home, hub, probe } = await cookSteak('counter');
  home.cloud.switches.add({ path: '/devices/session-graph', status: 503 });
  const isOpened = home.restart(2400);
  probe.move({ place: 'grill' });
  setTimeout(() => hub.endSession('*'), 1_800_000);
  await isOpened;
  await home.pass(60);
  const getPage = () => home.getState().Process.sessionDetails.steak;
  expect(getPage()?.fate).toBe(CookOutcome.Unknown);
  home.cloud.switches.clear();
  await home.pass(600);
  expect(getPage()).toMatchObject({ fate: CookOutcome.Done, showCookSummary: true, internalTemp: 130 });
});
