/*
 * Pairs and registers a new simulated hub, then cuts its Bluetooth connection 2 s after a reset
 * was requested. The app can't tell from the lost connection alone whether the reset took place,
 * so both possibilities are played through.
 */
import { expect, test, vi } from 'vitest';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { startWithNewAppliance } from '@/testing/newAppliances';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

test.each([
  ['has been reset', 'late', true],
  ['hasn’t received the command', 'ignored', false],
] as const)(
  'if a hub disconnects during a reset, the app finds out whether it %s',
  async (_, mishap, isReset) => {
    const { appliance, cloud, dispatch, getState, deviceId, pass, pair, end } =
      await startWithNewAppliance('hub');
    await pair();
    dispatch(bluetooth.registerDevice({ deviceId }));
    await end('registerDevice');
    await pass(5);
    appliance.nextCommand = mishap;
    dispatch(actions.resetDevice({ deviceId }));
    await pass(2);
    cloud.radio.drop(deviceId, 8);
    await pass(60);
    // The hub's own count shows what really happened: 1 for "late", 0 for "ignored". The app's
    // record must agree, so the hub disappears only if it was reset.
    expect(appliance.resetCount).toBe(Number(isReset));
    expect(getState().Device.resetDeviceState).toMatchObject({ loading: false, error: isReset ? null : {} });
    expect(deviceId in getState().Device.uniqueDevices).toBe(!isReset);
  },
);
