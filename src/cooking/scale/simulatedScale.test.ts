/*
 * Drives the Bluetooth actions against a simulated cooker and reads the outcome from the store's
 * `Scale` state. Weights and commands take simulated time to arrive, so the test calls `pass`
 * before it checks a result.
 */
import { expect, test, vi } from 'vitest';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { startWithNewAppliance } from '@/testing/newAppliances';

vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test('the scale reports weights relative to its zero point until the app stops it', async () => {
  const { deviceId, appliance, pair, dispatch, getState, pass } = await startWithNewAppliance('cooker');
  await pair();
  const weigh = async (weight: number) => {
    appliance.handle({ weight });
    await pass(1);
    return getState().Scale.weight;
  };
  // This weight is on the scale before `tare_scale` is sent, so it becomes zero: 820 then reads
  // 820 - 700 = 120, and 650 reads -50.
  appliance.handle({ weight: 700 });
  dispatch(bluetooth.startNotification({ deviceId, updates: ['weight'] }));
  const updates = ['quick_scale_update', 'tare_scale'];
  dispatch(bluetooth.write({ deviceId, updates, values: [1, 1], requestId: 7 }));
  await pass(3);
  expect(getState().Scale).toEqual({ weight: 0 });
  expect(await weigh(820)).toBe(120);
  expect(await weigh(650)).toBe(-50);

  dispatch(bluetooth.stopNotification({ deviceId, updates: ['weight'] }));
  dispatch(bluetooth.write({ deviceId, updates: ['quick_scale_update'], values: [0] }));
  await pass(3);
  expect(appliance.show()).toMatchObject({ isWeighing: false });
  // The store keeps the last reading. With updates still running, it would change to 900 - 700 =
  // 200.
  expect(await weigh(900)).toBe(-50);
});
