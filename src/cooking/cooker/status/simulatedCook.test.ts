import { expect, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { openHome } from '@/testing/soak/home';
import { getStatusData } from './applianceStatus';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const known = {
  gcConnectedDeviceId: '',
  isInternetReachable: true,
  clientStatus: 'connected',
  otaStatus: null,
  appUpdateNeeded: false,
  hasTimeDrift: false,
  showEndCook: true,
} as const;

test('the banner follows a pot from the first press to the plate', async () => {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  await home.pass(5);
  const titles: unknown[] = [];
  async function follow(seconds: number) {
    for (let second = 0; second < seconds; second += 1) {
      await home.pass(1);
      const { title } = getStatusData({
        ...known,
        device: home.getState().Device.uniqueDevices[pot?.id ?? ''] ?? {},
      }).statusObject;
      if (title !== titles.at(-1)) titles.push(title);
    }
  }
  pot.takeCook({
    category: 2,
    session_id: 7,
    cooking_method: 0,
    pres_release: 2,
    cooking_time: 300,
    delay_time: 60,
    keep_warm: 1,
  });
  await follow(2);
  home.cloud.kitchen.speed = 60;
  pot.pressStart();
  await follow(60);
  pot.cancel();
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

test('a delayed pot whose lid isn’t locked says so while somebody is still there, and begins alone once it is', async () => {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  await home.pass(5);
  const asked = () => Object.values(home.getState().GlobalError.errors).map(({ title }) => title);
  const device = () => home.getState().Device.uniqueDevices[pot.id] ?? {};
  const readTitle = () => getStatusData({ ...known, device: device() }).statusObject.title;
  pot.handle({ lid: 'on' });
  pot.takeCook({ category: 2, session_id: 7, cooking_method: 0, cooking_time: 300, delay_time: 600 });
  await home.pass(2);
  expect(asked()).toEqual([]);
  pot.pressStart();
  await home.pass(2);
  expect([readTitle(), asked()]).toEqual(['Lock Lid', ['Lock Lid']]);
  pot.handle({ lid: 'locked' });
  await home.pass(2);
  expect([readTitle(), asked()]).toEqual(['Delaying Start', []]);
  await home.pass(600);
  expect(pot.state).toBe('buildPressure');
});

test('a delayed pot that stops for its lid asks for that again, which somebody has put off', async () => {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  await home.pass(5);
  const asked = () => home.getState().GlobalError.errors;
  pot.handle({ lid: 'on' });
  pot.takeCook({ category: 2, session_id: 7, cooking_method: 0, cooking_time: 300, delay_time: 600 });
  pot.pressStart();
  await home.pass(2);
  for (const id of Object.keys(asked())) home.dispatch(globalErrorActionCreators.deleteError(id));
  await home.pass(590);
  expect(asked()).toEqual({});
  await home.pass(20);
  expect([pot.state, Object.values(asked()).map(({ title }) => title)]).toEqual(['stop', ['Lock Lid']]);
});

test('hot water waits until the food is in', async () => {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  await home.pass(5);
  pot.takeCook({ category: 2, session_id: 7, cooking_method: 5, cooking_time: 3600, target_temp: 135 });
  pot.pressStart();
  home.cloud.kitchen.speed = 60;
  await home.pass(60);
  expect(pot.state).toBe('preheatDone');
  home.dispatch(deviceActionCreators.resumeCook({ deviceId: pot.id }));
  await home.pass(3);
  expect(pot.state).toBe('cooking');
});
