/*
 * Runs whole cooks against a simulated home and checks what the user gets to see: banner titles,
 * alerts and the cooker's own state. Each test starts its own home, takes the first cooker and
 * lets five seconds pass before it sends a cook. After that, time moves only through home.pass,
 * and the banner is computed from the device in the app's state at that moment. The MQTT client
 * and the phone's modules are replaced by in-process ones.
 */
import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { startHomeSimulation } from '@/testing/soak/homeSimulation';
import { getStatusData } from './statusData';

// Vitest hoists these mocks above the imports, so the modules imported above already get the
// replacements.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/**
 * Facts that stay the same during a cook. The device is added at each reading.
 */
const known = {
  gcConnectedDeviceId: '',
  isInternetReachable: true,
  clientStatus: 'connected',
  otaStatus: null,
  appUpdateNeeded: false,
  hasTimeDrift: false,
  showEndCook: true,
} as const;

test('the banner follows a cook from the start to keeping warm', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  await home.pass(5);
  const titles: unknown[] = [];
  // Moves in steps of one second, so that a short phase isn't skipped. A title is recorded only
  // when it differs from the last one, which is why the idle title can appear at both ends of the
  // list.
  async function follow(seconds: number) {
    for (let second = 0; second < seconds; second += 1) {
      await home.pass(1);
      const { title } = getStatusData({
        ...known,
        device: home.getState().Device.uniqueDevices[cooker?.id ?? ''] ?? {},
      }).statusObject;
      if (title !== titles.at(-1)) titles.push(title);
    }
  }
  cooker.takeCook({
    category: 2,
    session_id: 7,
    cooking_method: 0,
    pres_release: 2,
    cooking_time: 300,
    delay_time: 60,
    keep_warm: 1,
  });
  await follow(2);
  // The speed is raised only after the idle title has been recorded. A delay of 60 and a cooking
  // time of 300 wouldn't fit into the 60 seconds that are followed at normal speed.
  home.cloud.kitchen.speed = 60;
  cooker.pressStart();
  await follow(60);
  cooker.cancel();
  await follow(2);
  expect(titles).toEqual([
    'Tap To Get Started',
    'Delaying Start',
    'Building Pressure',
    'Pressure Cooking',
    'Pressure Releasing',
    'Keeping Warm',
    'Tap To Get Started',
  ]);
});

test('a delayed cook warns of an unlocked lid at once, and starts automatically when the lid is locked', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  await home.pass(5);
  // These helpers are functions because they must read the state anew after each step; a stored
  // value would go stale.
  const getAlertTitles = () => Object.values(home.getState().GlobalError.errors).map(({ title }) => title);
  const device = () => home.getState().Device.uniqueDevices[cooker.id] ?? {};
  const readTitle = () => getStatusData({ ...known, device: device() }).statusObject.title;
  cooker.handle({ lid: 'on' });
  cooker.takeCook({ category: 2, session_id: 7, cooking_method: 0, cooking_time: 300, delay_time: 600 });
  await home.pass(2);
  // The lid isn't locked yet, but nothing warns before the cook is started.
  expect(getAlertTitles()).toEqual([]);
  cooker.pressStart();
  await home.pass(2);
  expect([readTitle(), getAlertTitles()]).toEqual(['Lock Lid', ['Lock Lid']]);
  cooker.handle({ lid: 'locked' });
  await home.pass(2);
  expect([readTitle(), getAlertTitles()]).toEqual(['Delaying Start', []]);
  // The delay of 600 has partly passed already, so another 600 seconds surely end it. The cooker
  // then builds pressure without a second press.
  await home.pass(600);
  expect(cooker.state).toBe('buildPressure');
});

test('a delayed cook that stops because of its lid repeats a warning that was dismissed', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  await home.pass(5);
  const getAlerts = () => home.getState().GlobalError.errors;
  cooker.handle({ lid: 'on' });
  cooker.takeCook({ category: 2, session_id: 7, cooking_method: 0, cooking_time: 300, delay_time: 600 });
  cooker.pressStart();
  await home.pass(2);
  // Dismisses the warning that appeared right after the start, so that a later one must be new.
  for (const id of Object.keys(getAlerts())) home.dispatch(globalErrorActionCreators.deleteError(id));
  // Now 592 of the 600 seconds of delay have passed, so the cooker still waits and the dismissed
  // warning must stay away. The next 20 seconds go past the end of the delay, where the unlocked
  // lid stops the cook.
  await home.pass(590);
  expect(getAlerts()).toEqual({});
  await home.pass(20);
  expect([cooker.state, Object.values(getAlerts()).map(({ title }) => title)]).toEqual([
    'stop',
    ['Lock Lid'],
  ]);
});

test('preheated water waits until the food is in', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [cooker] = home.cookers;
  if (!cooker) throw new Error('There is no pot');
  await home.pass(5);
  cooker.takeCook({ category: 2, session_id: 7, cooking_method: 5, cooking_time: 3600, target_temp: 135 });
  cooker.pressStart();
  home.cloud.kitchen.speed = 60;
  await home.pass(60);
  // The cooker stays in this state until it is told to go on, although the simulated time runs
  // fast.
  expect(cooker.state).toBe('preheatDone');
  // Resumes through the app's store and not on the cooker itself, so the following seconds give
  // the command time to arrive.
  home.dispatch(deviceActionCreators.resumeCook({ deviceId: cooker.id }));
  await home.pass(3);
  expect(cooker.state).toBe('cooking');
});
