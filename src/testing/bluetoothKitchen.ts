import type { Saga } from 'redux-saga';
import { expect, onTestFinished, vi } from 'vitest';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { bluetoothRootSaga } from '@/devices/bluetooth/bluetoothRootSaga';
import { watchBluetooth } from '@/devices/bluetooth/intake';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { bluetooth } from '@/platform/bluetooth';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { Hub } from '../../simulator/appliances/hub/hub';
import { startSimulator } from '../../simulator/server';
import { HUB } from '../../simulator/services/appliances';
import { openPhoneBluetooth, type PhoneSystem } from './phoneBluetooth';
import { startTestStore } from './testStore';

/** Address of the hub's probe, which is in a steak on the grill. */
export const PROBE = 'c0:ff:ee:00:00:01';
const START = Date.UTC(2026, 0, 1);

interface Kitchen {
  isConnected?: boolean;
  families?: Saga[];
  /**
   * Operating system whose Bluetooth implementation the app uses. By default the app uses the simulated radio directly.
   */
  system?: PhoneSystem;
}

/**
 * Starts the given sagas of the app, and a simulated kitchen in which Ann's hub is within Bluetooth range. `pass`
 * advances the time for both.
 */
export async function openBluetoothKitchen({ isConnected = true, families = [], system }: Kitchen = {}) {
  const simulator = await startSimulator({ port: 0, database: ':memory:', now: () => Date.now() });
  const cloud = simulator.control;
  const hub = cloud.kitchen.assignOwner(HUB, 'ann') as Hub;
  hub.handle({ probe: PROBE, place: 'grill', food: 'steak' });
  const central = cloud.radio.openCentral();
  Object.assign(bluetooth, system ? await openPhoneBluetooth(system, central) : central);
  vi.useFakeTimers({ now: START, toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  onTestFinished(async () => {
    vi.useRealTimers();
    await simulator.stop();
  });

  const app = startTestStore({
    families: [bluetoothRootSaga, processRootSaga, deviceCommandSaga, ...families],
    state: {
      Auth: { user: { user_id: 'ann' } },
      Device: {
        deviceCategories: CATEGORIES as never,
        uniqueDevices: {
          [HUB]: { device_id: HUB, category_id: '3', device: { model_number: 'TV12-4D-HUB' } },
        },
      },
    },
  });
  onTestFinished(watchBluetooth(getStore()));
  const pass = async (seconds: number) => {
    for (let left = seconds; left > 0; left -= 0.5) {
      await vi.advanceTimersByTimeAsync(500);
      cloud.kitchen.pass(0.5);
    }
  };
  /**
   * Advances the time with the screen off. Android then runs no timers of the app, but still delivers Bluetooth
   * messages.
   */
  const passWithScreenOff = async (seconds: number) => {
    for (let left = seconds; left > 0; left -= 0.5) {
      vi.setSystemTime(Date.now() + 500);
      cloud.kitchen.pass(0.5);
      await new Promise((resolve) => setImmediate(resolve));
    }
  };
  const record = () => app.getState().Device.uniqueDevices[HUB];
  const times = (creator: { type: string }) => app.actions.filter(({ type }) => type === creator.type).length;
  const kitchen = { ...app, cloud, hub, pass, passWithScreenOff, record, times };
  if (isConnected) {
    app.dispatch(actions.scanForDeviceAndConnect({ deviceId: HUB }));
    await pass(20);
    expect(record()?.is_bt_connected).toBe(1);
  }
  return kitchen;
}
