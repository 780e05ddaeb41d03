import { expect, test, vi } from 'vitest';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { type Home, openHome } from '@/testing/soak/home';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const method = { method_id: 'one', cooking_method: 'METHOD_SLOW_COOK', temp_level: 1, fan_speed: 1 };
const stew = { type: 'MANUAL', keep_warm: 0, cooking_methods: [{ ...method, cooking_time: 3600 }] };

const startStew = ({ ovens, dispatch }: Home) =>
  dispatch(deviceActionCreators.startCookPromise({ deviceId: ovens[0]?.id ?? '', data: stew }));

/** Gives whether the oven still heats. */
async function heatOven(home: Home) {
  startStew(home);
  await home.pass(5);
  home.ovens[0]?.handle({ press: 'start' });
  return () => !!home.ovens[0]?.cook;
}

/** Gives whether the hub still has its cook. */
async function beginSteak({ hubs: [hub], dispatch, meetHubs, pass }: Home, links: string[]) {
  if (!hub) throw new Error('There is no hub');
  if (links.includes('Bluetooth')) await meetHubs();
  if (!links.includes('Wi-Fi')) hub.place({ isOnWifi: false });
  await pass(links.includes('Wi-Fi') ? 5 : 100);
  const data = { probe_address: hub.probes[0]?.address, cooking_category: 2, target_temp: 130 };
  dispatch(deviceActionCreators.startCookPromise({ deviceId: hub.id, data }));
  return () => hub.sessions.length > 0;
}

test.each([
  ['A steak by Wi-Fi', 'asleep', (home: Home) => beginSteak(home, ['Wi-Fi'])],
  ['A steak by both links', 'asleep', (home: Home) => beginSteak(home, ['Wi-Fi', 'Bluetooth'])],
  ['A steak by Bluetooth', 'closed', (home: Home) => beginSteak(home, ['Bluetooth'])],
  ['A stew in the oven', 'asleep', heatOven],
])('%s ends when somebody takes up a phone that was %s, and presses at once', async (_, where, begin) => {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const isCooking = await begin(home);
  await home.pass(30);
  expect(isCooking()).toBe(true);
  await (where === 'asleep' ? home.sleep(180) : home.restart(180));
  const [cook] = Object.entries(home.getState().Process.uniqueProcesses);
  const [sessionId, { deviceId = '' } = {}] = cook ?? [];
  home.dispatch(processActionCreators.endCook({ deviceId, sessionId }));
  await home.pass(30);
  expect([isCooking(), Object.keys(home.getState().Process.uniqueProcesses)]).toEqual([false, []]);
});

test('food that is done is put away also by who presses Done and puts the phone away at once', async () => {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  const isCooking = await beginSteak(home, ['Wi-Fi']);
  await home.pass(30);
  await home.sleep(180);
  const [sessionId] = Object.keys(home.getState().Process.uniqueProcesses);
  const deviceId = home.hubs[0]?.id ?? '';
  home.dispatch(processActionCreators.endCook({ deviceId, sessionId, isFinished: true }));
  await home.pass(1);
  await home.sleep(60);
  await home.pass(30);
  expect([isCooking(), Object.keys(home.getState().Process.uniqueProcesses)]).toEqual([false, []]);
});

test('a hub that is heard by both links doesn’t count as away from the cloud while the phone looks for its own way there', async () => {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  await beginSteak(home, ['Wi-Fi', 'Bluetooth']);
  await home.pass(30);
  await home.sleep(20);
  const deviceId = home.hubs[0]?.id ?? '';
  const lost: unknown[] = [];
  home.onAction((action) => {
    if (!deviceActionCreators.updateDevice.match(action) || action.payload.deviceId !== deviceId) return;
    if (action.payload.device?.is_wifi_connected === 0) lost.push(action);
  });
  home.dispatch(deviceActionCreators.checkWifiConnection({ deviceId }));
  await home.pass(10);
  expect(lost).toEqual([]);
});

test('an oven doesn’t wait for Start because of what somebody pressed before the phone slept', async () => {
  const home = await openHome(() => 0.5);
  await home.pass(5);
  await home.sleep(180);
  startStew(home).catch(() => {});
  await home.pass(0.5);
  await home.sleep(600);
  await home.pass(20);
  expect(home.ovens[0]?.cook).toBeUndefined();
});

test('a pot keeps the cook with which it waits for a partner, until who presses Start has been asked about that', async () => {
  const home = await openHome(() => 0.5);
  const [pot] = home.cookers;
  if (!pot) throw new Error('There is no pot');
  const show = vi.spyOn(modalPortal, 'show');
  const boil = (cooking_time: number) => {
    const device = { state: { cooking_method: 2, cooking_time } };
    return getSmartCookerCookPayload({ device, isSessionUUIDSupported: true });
  };
  await home.pass(5);
  const { command: _, ...chili } = boil(3600);
  await home.sleep(60, 1000, (second) => second === 30 && pot.takeCook(chili));
  await home.pass(0.3);
  const data = boil(600);
  home.dispatch(deviceActionCreators.startCook({ deviceId: pot.id, requestId: data.command, data }));
  await home.pass(20);
  expect([pot.state, pot.cook]).toEqual(['pending', chili]);
  expect(show.mock.calls).toEqual([['EndCookModal', { deviceId: pot.id }]]);
});
