import { expect, test, vi } from 'vitest';
import { FIRST_TEMPERATURE_START } from '@/base/catalogue/heatRemoval';
import { deviceActionCreators } from '@/state/device/actions';
import { CookFate } from '@/state/process/fate';
import { openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** Ann's hub, which watches a steak until it has 130 °F. */
async function cookSteak(place: 'counter' | 'grill') {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  const off = {
    notification_id: 'off',
    notification_category: 0,
    condition: { internal_temp: { gte: 130 } },
    trigger_start: FIRST_TEMPERATURE_START,
  };
  const data = { probe_address: probe.address, target_temp: 130, cooking_category: 2 };
  const cook = { ...data, cooking_state_notifications: [off] };
  probe.put({ food: 'steak', place });
  home.dispatch(deviceActionCreators.startCook({ deviceId: hub.id, sessionId: 'steak', data: cook }));
  await home.pass(10);
  return { home, hub, probe };
}

test.each([
  ['was done', 1800, { showCookSummary: true, targetTemp: 130, internalTemp: 130 }],
  ['was taken off the heat half done', 300, {}],
])(
  'a person who closes the app before the steak is on the heat finds that it %s',
  async (_, cookedSec, expected) => {
    const { home, hub, probe } = await cookSteak('counter');
    expect(home.getState().Process.uniqueProcesses.steak?.state_notification?.is_running).toBe(0);

    const isOpened = home.restart(cookedSec + 400);
    probe.put({ place: 'grill' });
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
  'a steak that got done while the app was closed stays done, though its probe was pulled out %i s after it came off the heat',
  async (pulledSec) => {
    const { home, hub, probe } = await cookSteak('counter');
    const isOpened = home.restart(2400);
    probe.put({ place: 'grill' });
    const wait = setInterval(() => {
      if (!hub.sessions[0]?.rules.hasReachedRemoval) return;
      clearInterval(wait);
      setTimeout(() => probe.put({ place: 'counter' }), 30_000);
      setTimeout(() => probe.put({ food: '' }), 30_000 + pulledSec * 1000);
    }, 1000);
    await isOpened;
    await home.pass(20);
    expect(home.getState().Process.sessionDetails.steak).toMatchObject({
      showCookSummary: true,
      internalTemp: 130,
    });
  },
);

test('a steak whose hub went out on the grill isn’t done, though it was to be by the time when somebody opens the app', async () => {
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
  'a %s steak whose hub goes out isn’t done, though its probe was held over the grill before',
  async (_, cookedSec) => {
    const { home, hub, probe } = await cookSteak('counter');
    await home.pass(35);
    probe.put({ food: '', place: 'grill' });
    await home.pass(30);
    probe.put({ food: 'same' });
    await home.pass(120);
    const isOpened = home.restart(cookedSec + 640);
    setTimeout(() => hub.cutPower(60), cookedSec * 1000);
    await isOpened;
    await home.pass(20);
    const { GlobalError, Process } = home.getState();
    expect([Object.keys(GlobalError.errors), Process.sessionDetails.steak?.fate]).toEqual([
      [`cook_unclear_${hub.id}`],
      CookFate.Unknown,
    ]);
  },
);

test('a steak whose probe breaks before it is taken off the heat half done isn’t done', async () => {
  const { home, hub, probe } = await cookSteak('counter');
  const isOpened = home.restart(700);
  probe.put({ place: 'grill' });
  setTimeout(() => {
    probe.fault = 'sensor';
  }, 200_000);
  setTimeout(() => hub.endSession('*'), 300_000);
  await isOpened;
  await home.pass(20);
  expect(home.getState().Process.sessionDetails.steak?.showCookSummary).toBeFalsy();
});

test.each([
  ['refuses to say', { status: 400 }],
  ['says nothing', { silence: 'drop' as const }],
])(
  'a person who has lost a steak hears of it soon, also when the cloud %s how hot that got',
  async (_, fault) => {
    const { home, hub, probe } = await cookSteak('counter');
    home.cloud.switches.add({ path: '/devices/session-graph', ...fault });
    const isOpened = home.restart(700);
    probe.put({ place: 'grill' });
    setTimeout(() => hub.endSession('*'), 600_000);
    await isOpened;
    await home.pass(20);
    const { GlobalError, Process } = home.getState();
    const settled = {
      unsettled: {},
      uniqueProcesses: {},
      sessionDetails: { steak: { fate: CookFate.Unknown } },
    };
    expect(Object.keys(GlobalError.errors)).toEqual([`cook_unclear_${hub.id}`]);
    expect(Process).toMatchObject(settled);
  },
);

test('a steak is complete on its page as soon as the cloud says so, be it long after people were told that nobody knows', async () => {
  const { home, hub, probe } = await cookSteak('counter');
  home.cloud.switches.add({ path: '/devices/session-graph', status: 503 });
  const isOpened = home.restart(2400);
  probe.put({ place: 'grill' });
  setTimeout(() => hub.endSession('*'), 1_800_000);
  await isOpened;
  await home.pass(60);
  const getPage = () => home.getState().Process.sessionDetails.steak;
  expect(getPage()?.fate).toBe(CookFate.Unknown);
  home.cloud.switches.clear();
  await home.pass(600);
  expect(getPage()).toMatchObject({ fate: CookFate.Done, showCookSummary: true, internalTemp: 130 });
});
