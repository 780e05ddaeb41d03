/*
 * Plays situations in which the phone slept or the app was closed while appliances went on
 * cooking, in a simulated home with hubs, ovens and cookers. The MQTT library and the phone are
 * replaced by versions that run in the same process, and time only moves on through `pass`,
 * `sleep` and `restart`. Each test brings the home into a state, dispatches what the user would
 * press, lets time pass and then looks at the appliance itself, often together with the app's
 * store. The order and length of these steps make up the test, so changing one may miss the moment
 * it is about.
 */
import { expect, test, vi } from 'vitest';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

// Vitest moves these calls above the imports, so the replacements are in place before the
// simulation loads the modules. The MQTT replacement also receives the function that loads the
// real library.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const method = { method_id: 'one', cooking_method: 'METHOD_SLOW_COOK', temp_level: 1, fan_speed: 1 };
const stew = { type: 'MANUAL', keep_warm: 0, cooking_methods: [{ ...method, cooking_time: 3600 }] };

/**
 * Returns the promise of the command, so that a caller can handle its failure.
 */
const startStew = ({ ovens, dispatch }: Home) =>
  dispatch(deviceActionCreators.startCookPromise({ deviceId: ovens[0]?.id ?? '', data: stew }));

/** Starts a cook in the oven. Returns a function that checks whether the oven still has this cook. */
async function heatOven(home: Home) {
  startStew(home);
  await home.pass(5);
  // The command alone isn't enough here: the cook is started by a press on the oven itself, after
  // it had time to receive the stew.
  home.ovens[0]?.handle({ press: 'start' });
  // Reads the oven at each call, so the same function serves before and after the cook is ended.
  return () => !!home.ovens[0]?.cook;
}

/** Starts a cook on the hub. Returns a function that checks whether the hub still has this cook. */
async function beginSteak({ hubs: [hub], dispatch, connectHubs, pass }: Home, links: string[]) {
  if (!hub) throw new Error('There is no hub');
  // Bluetooth is connected before Wi-Fi is switched off below, so the hub is linked before it
  // loses the other connection.
  if (links.includes('Bluetooth')) await connectHubs();
  if (!links.includes('Wi-Fi')) hub.setConnectivity({ isOnWifi: false });
  // Without Wi-Fi much more time passes before the cook is started, 100 instead of 5.
  await pass(links.includes('Wi-Fi') ? 5 : 100);
  const data = { probe_address: hub.probes[0]?.address, cooking_category: 2, target_temp: 130 };
  dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
  return () => hub.sessions.length > 0;
}

// The second value decides how the phone was away: 'asleep' keeps the app's memory, 'closed'
// starts the app again.
test.each([
  ['a steak over Wi-Fi', 'asleep', (home: Home) => beginSteak(home, ['Wi-Fi'])],
  ['a steak over both links', 'asleep', (home: Home) => beginSteak(home, ['Wi-Fi', 'Bluetooth'])],
  ['a steak over Bluetooth', 'closed', (home: Home) => beginSteak(home, ['Bluetooth'])],
  ['a stew in the oven', 'asleep', heatOven],
])(
  '%s ends if the app was %s and the user presses End right after opening it',
  async (_, appState, startCook) => {
    const home = await startHomeSimulation(() => 0.5);
    await home.pass(5);
    const isCooking = await startCook(home);
    await home.pass(30);
    // Without this check the test would also pass if the cook had never started.
    expect(isCooking()).toBe(true);
    await (appState === 'asleep' ? home.sleep(180) : home.restart(180));
    // Read right after the return, with no time passing before the press. This is the moment at
    // which connections may not be back yet.
    const [cook] = Object.entries(home.getState().Process.uniqueProcesses);
    const [sessionId, { deviceId = '' } = {}] = cook ?? [];
    home.dispatch(processActionCreators.endCook({ deviceId, sessionId }));
    await home.pass(30);
    // The cook has to be gone from the appliance and from the app's list. One without the other
    // would leave a cook running unseen or show one that has ended.
    expect([isCooking(), Object.keys(home.getState().Process.uniqueProcesses)]).toEqual([false, []]);
  },
);

test('finished food is removed even if the user leaves the app right after pressing Done', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  const isCooking = await beginSteak(home, ['Wi-Fi']);
  await home.pass(30);
  await home.sleep(180);
  const [sessionId] = Object.keys(home.getState().Process.uniqueProcesses);
  const deviceId = home.hubs[0]?.id ?? '';
  home.dispatch(processActionCreators.endCook({ deviceId, sessionId, isFinished: true }));
  // The app stays open only briefly after the press and then sleeps for 60, so the command has to
  // get through in spite of that break.
  await home.pass(1);
  await home.sleep(60);
  await home.pass(30);
  expect([isCooking(), Object.keys(home.getState().Process.uniqueProcesses)]).toEqual([false, []]);
});

test('a hub on Bluetooth and Wi-Fi doesn’t count as offline while the phone restores its cloud connection', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  await beginSteak(home, ['Wi-Fi', 'Bluetooth']);
  await home.pass(30);
  await home.sleep(20);
  const deviceId = home.hubs[0]?.id ?? '';
  const disconnections: unknown[] = [];
  // Listens only from here on, so updates from before the sleep don't count.
  home.onAction((action) => {
    if (!deviceActionCreators.updateDevice.match(action) || action.payload.deviceId !== deviceId) return;
    // Only an explicit 0 reports the hub as disconnected. Updates that don't mention Wi-Fi are
    // left out.
    if (action.payload.device?.is_wifi_connected === 0) disconnections.push(action);
  });
  home.dispatch(deviceActionCreators.checkWifiConnection({ deviceId }));
  await home.pass(10);
  expect(disconnections).toEqual([]);
});

test('after the phone has slept, an earlier press on Start is no longer sent to the oven', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(5);
  await home.sleep(180);
  // The command is expected to fail, and a rejection that nobody handles would fail the test run.
  startStew(home).catch(() => {});
  // Long enough for the press to be taken up, but the phone falls asleep before the command is
  // through.
  await home.pass(0.5);
  await home.sleep(600);
  await home.pass(20);
  expect(home.ovens[0]?.cook).toBeUndefined();
});

test('a cook that another user has sent to the cooker is only replaced after a confirmation', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  // The spy records the calls and still runs the real `show`.
  const show = vi.spyOn(modalPortal, 'show');
  const boil = (cooking_time: number) => {
    const device = { state: { cooking_method: 2, cooking_time } };
    return getSmartCookerCookPayload({ device, isSessionUUIDSupported: true });
  };
  await home.pass(5);
  // The cooker is given the cook without its `command` field, and the same object is compared at
  // the end.
  const { command: _, ...chili } = boil(3600);
  // The other user's cook arrives halfway through the sleep, at second 30, while this app can't
  // hear of it.
  await home.sleep(60, 1000, (second) => second === 30 && cooker.takeCook(chili));
  // Kept short, so that Start is pressed when the app has hardly woken up.
  await home.pass(0.3);
  const data = boil(600);
  home.dispatch(deviceActionCreators.startCook({ deviceId: cooker.id, requestId: data.command, data }));
  await home.pass(20);
  // The chili of 3600 is still there and not the new cook of 600, because nobody has confirmed the
  // question.
  expect([cooker.state, cooker.cook]).toEqual(['pending', chili]);
  // The whole list of calls is compared, so a second question would fail too.
  expect(show.mock.calls).toEqual([['EndCookModal', { deviceId: cooker.id }]]);
});
