import { expect, onTestFinished, test, vi } from 'vitest';
import { watchAppliances } from '@/devices/alerts/changes/watchAppliances';
import { bluetoothAlertSaga } from '@/devices/bluetooth/bluetoothAlerts';
import { processRootSaga } from '@/devices/cooks/tracking/processRootSaga';
import { deviceRootSaga } from '@/devices/management/deviceRootSaga';
import { bluetooth } from '@/platform/bluetooth';
import type { LocalNotification } from '@/platform/notifications/types';
import { getStore } from '@/state/access/store';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { openBluetoothKitchen, PROBE } from '@/testing/bluetoothKitchen';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { COOKER, HUB, OVEN } from '../../../simulator/services/appliances';
import { smartDeviceRootSaga } from './changes/smartDeviceRootSaga';
import { ErrorTypeEnum, getCookingErrorType } from './cookErrors/errorTypes';
import { globalErrorRootSaga } from './queue/globalErrorRootSaga';

const shown = vi.hoisted((): LocalNotification[] => []);
vi.mock('@/platform/notifications', () => ({
  notifications: {
    createChannel: async ({ id }: { id: string }) => id,
    display: async (notification: LocalNotification) => void shown.push(notification),
    schedule: async () => undefined,
    getScheduledIds: async () => [],
    getDisplayed: async () => [],
    cancelDisplayed: async () => undefined,
    cancel: async () => undefined,
  },
}));

const families = [bluetoothAlertSaga, globalErrorRootSaga, smartDeviceRootSaga];

const steak = { session_id: 'steak', probe_address: PROBE, cooking_category: 2, target_temp: 135 };

test('without the cloud, the phone notifies the user of a disconnected probe every five minutes, not every minute', async () => {
  const { hub, pass, getState, record } = await openBluetoothKitchen({ families });
  hub.take('start-session', steak, () => undefined);
  await pass(10);
  expect(getState().Process.uniqueProcesses).toHaveProperty('steak');
  hub.handle({ probe: PROBE, fault: 'lost' });
  await pass(70);
  expect([record()?.is_wifi_connected, shown]).toEqual([1, []]);

  // Take the hub off Wi-Fi. Its warnings now reach the phone only over Bluetooth, so the phone has to notify the user.
  hub.setConnectivity({ isOnWifi: false });
  await pass(290);
  expect(shown.map(({ title, body }) => [title, body])).toEqual([
    ['Disconnected', expect.stringContaining('Your hub has lost connection with Probe 1.')],
  ]);
  await pass(130);
  expect(shown).toHaveLength(2);
});

test('an alert is shown even if it arrives while the phone still reads the data of a newly connected hub', async () => {
  shown.length = 0;
  const { hub, pass, record, dispatch } = await openBluetoothKitchen({ families, isConnected: false });
  const done = { notification_id: 'done', notification_category: 0, timer: 30 };
  hub.take('start-session', { ...steak, cooking_state_notifications: [done] }, () => undefined);
  const { read } = bluetooth;
  const isRead = Promise.withResolvers<void>();
  vi.spyOn(bluetooth, 'read').mockImplementation(async (address) => {
    const value = await read(address);
    if (record()?.is_wifi_connected) await isRead.promise;
    return value;
  });
  dispatch(bluetoothActionCreators.scanForDeviceAndConnect({ deviceId: HUB }));
  await pass(20);
  // Take the hub off Wi-Fi, so that the cloud can't notify the phone of the alert.
  hub.setConnectivity({ isOnWifi: false });
  await pass(11);
  isRead.resolve();
  await pass(20);
  expect(shown.map(({ id }) => id)).toEqual(['done']);
});

test('an alert also reaches an Android phone whose screen is off', async () => {
  shown.length = 0;
  const { hub, pass, passWithScreenOff } = await openBluetoothKitchen({ families });
  const done = { notification_id: 'done', notification_category: 0, timer: 30 };
  hub.setConnectivity({ isOnWifi: false });
  hub.take('start-session', { ...steak, cooking_state_notifications: [done] }, () => undefined);
  await pass(10);
  await passWithScreenOff(25);
  expect(shown.map(({ id }) => id)).toEqual(['done']);
});

test.each(['there', 'away'])(
  'a phone that is %s shows one notification when the air around the food gets too hot',
  async (phoneLocation) => {
    shown.length = 0;
    const { hub, pass } = await openBluetoothKitchen({ families });
    hub.setConnectivity({ isOnWifi: false });
    const hot = {
      notification_id: 'hot',
      notification_category: 12,
      condition: { ambient_temp: { gt: 350 } },
    };
    hub.take('start-session', { ...steak, session_notifications: [hot] }, () => undefined);
    await pass(5);
    hub.setConnectivity({ isInRange: phoneLocation === 'there' });
    await pass(200);
    hub.setConnectivity({ isInRange: true });
    await pass(120);
    expect(shown.map(({ id }) => id)).toEqual(['hot']);
  },
);

test.each([
  ['the last alert of a cook', 60, true],
  ['an alert before an automatic step', 60, false],
  ['an alert that was received before', 30, false],
])(
  'a phone that was out of Bluetooth range for a while shows each alert of the hub once: %s',
  async (session_id, first, isLast) => {
    shown.length = 0;
    const { hub, pass } = await openBluetoothKitchen({ families });
    hub.setConnectivity({ isOnWifi: false });
    const rules = [
      { notification_id: 'turn', notification_category: 1, timer: first },
      ...(isLast ? [] : [{ notification_id: 'off', notification_category: 0, timer: 900 }]),
    ];
    hub.take(
      'start-session',
      { ...steak, session_id, cooking_category: 4, cooking_state_notifications: rules },
      () => undefined,
    );
    await pass(40);
    expect(shown.map(({ id }) => id)).toEqual(first < 40 ? ['turn'] : []);
    hub.setConnectivity({ isInRange: false });
    await pass(120);
    hub.setConnectivity({ isInRange: true });
    await pass(120);
    expect(shown.map(({ id }) => id)).toEqual(['turn']);
  },
);

test('the app shows problems that appliances report through the cloud, without a notification of its own', async () => {
  const app = await startAppWithAppliances({
    owned: [COOKER, HUB, OVEN],
    families: [...families, processRootSaga, deviceRootSaga],
  });
  onTestFinished(watchAppliances(getStore()));
  shown.length = 0;
  const { kitchen } = app.cloud;
  const cooker = kitchen.find(COOKER) as Cooker;
  const hub = kitchen.find(HUB) as Hub;
  const oven = kitchen.find(OVEN) as Oven;
  const alerts = () => Object.keys(app.getState().GlobalError.errors);
  // Wait until all appliances have reported their state.
  await app.until(
    () => app.record(COOKER)?.status && app.record(HUB)?.battery && app.record(OVEN)?.device_state,
  );

  cooker.handle({ error: 4 });
  hub.handle({ probe: PROBE, fault: 'sensor' });
  await app.until(() => alerts().length === 2);
  expect(alerts().sort()).toEqual([`oe_4_${COOKER}`, `sa_2_2_${HUB}_${PROBE}`]);

  const cooking_methods = [{ cooking_method: 'METHOD_BROIL', cooking_time: 600 }];
  oven.start('toast', { cooking_methods });
  const cook = () => app.getState().Process.uniqueProcesses.toast?.cookingSessions?.[0];
  await app.until(cook);
  oven.handle({ ending: 'sensor' });
  await app.until(() => cook()?.operating_error);
  const errorType = getCookingErrorType({ operatingError: cook()?.operating_error });
  expect(errorType).toBe(ErrorTypeEnum.TempSensorFailure);
  expect(shown).toEqual([]);
});
