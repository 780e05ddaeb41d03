/*
 * Runs the app's store against simulated appliances and checks what remains known about a cook
 * when things go wrong right after its start. The first test restarts the phone suddenly once an
 * appliance has the cook, then reads the restarted store. The second holds back an oven's answer
 * and reads the history in the simulated cloud. Both need some time to pass after opening the home
 * before they dispatch the start.
 */
import { expect, test, vi } from 'vitest';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { deviceActionCreators } from '@/state/device/actions';
import { getCurrentCooks, whoseCook } from '@/state/process/whose';
import { openHome } from '@/testing/soak/home';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { historyOf } from '../../../simulator/services/userActivity';
import { getSmartCookerCookPayload } from './cookerCook';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const toast = { method_id: 'one', cooking_method: 'METHOD_TOAST', cooking_time: 3600 };
const stew = { cooking_method: COOKING_METHOD.SLOW_COOK, cooking_time: 3600, keep_warm: 0 };

/**
 * Looks at the appliance itself and not at the store, so it can turn true before the phone has
 * heard of the cook. A cooker counts only while its state is 'pending'.
 */
function hasCook(appliance: Hub | Oven | Cooker): boolean {
  if (appliance.kind === 'hub') return appliance.sessions.length > 0;
  return appliance.kind === 'oven' ? !!appliance.cook : appliance.state === 'pending';
}

test.each([
  ['hubs', (probe_address = '') => ({ probe_address, cooking_category: 2, target_temp: 200 })],
  ['ovens', () => ({ type: 'MANUAL', cooking_methods: [toast] })],
  [
    'cookers',
    () => getSmartCookerCookPayload({ device: { state: stew }, isSessionUUIDSupported: true }) as object,
  ],
] as const)(
  'a phone that goes out as it has sent a cook to one of the %s knows that it did',
  async (kind, describe) => {
    const home = await openHome(() => 0.5);
    const appliance = home[kind][0];
    if (!appliance) throw new Error(`There are no ${kind}`);
    await home.pass(10);
    const data = { ...describe(appliance.kind === 'hub' ? appliance.probes[0]?.address : undefined) };
    // The promise isn't awaited, because the restart below interrupts the start. The empty catch
    // keeps a rejection from failing the run as an unhandled one.
    home.dispatch(deviceActionCreators.startCookPromise({ deviceId: appliance.id, data })).catch(() => {});
    while (!hasCook(appliance)) await home.pass(0.5);
    await home.restart(10, { isSudden: true });
    await home.pass(20);
    const { id: deviceId } = appliance;
    expect(getCurrentCooks(home.getState(), { deviceId })).toHaveLength(1);
    expect(whoseCook(home.getState(), { deviceId })).toBe('phone');
  },
);

test('a cook that runs before its oven has answered is in the history once', async () => {
  const home = await openHome(() => 0.5);
  const [oven] = home.ovens;
  if (!oven) throw new Error('There is no oven');
  await home.pass(10);
  const { take } = oven;
  // The oven gets the command at once, and only its answer is held back by 8000 ms. `take` was
  // detached from the oven above, so it needs `call` to keep its `this`.
  oven.take = (name, sent, answer) =>
    take.call(oven, name, sent, (...words) => void setTimeout(() => answer(...words), 8000));
  const data = { type: 'MANUAL', cooking_methods: [toast] };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: oven.id, data })).catch(() => {});
  await home.pass(4);
  oven.handle({ press: 'start' });
  await home.pass(30);
  // An array in toMatchObject must also match in length, so a second entry for the same cook would
  // fail here.
  expect(historyOf(home.cloud).all()).toMatchObject([{ data: { session_id: oven.cook?.id } }]);
});
