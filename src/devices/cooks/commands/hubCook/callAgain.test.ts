import { expect, test, vi } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { makeRules } from '@/cooking/thermometer/manual/cookingParams';
import { deviceActionCreators } from '@/state/device/actions';
import { type Home, openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** What becomes of the phone for so many seconds. */
const phones = {
  sleeps: (home: Home, sec: number) => home.sleep(sec),
  'closes the app': (home: Home, sec: number) => home.restart(sec, { isSudden: true }),
};

test.each([
  ['Wi-Fi', 'sleeps'],
  ['Wi-Fi', 'closes the app'],
  ['Bluetooth', 'sleeps'],
  ['Bluetooth', 'closes the app'],
] as const)(
  'a steak that was called is called again at its new target, sent by %s, though the phone %s a second later',
  async (link, end) => {
    const home = await openHome(() => 0.5);
    const [hub] = home.hubs;
    const [probe] = hub?.probes ?? [];
    if (!hub || !probe) throw new Error('There is no probe');
    await home.pass(5);
    if (link === 'Bluetooth') {
      await home.meetHubs();
      hub.place({ isOnWifi: false });
      await home.pass(100);
    }
    probe.put({ food: 'steak', place: 'counter' });
    const params = { targetTemp: 130, removeTemp: 125, restTime: 5, hasFlipNotification: false };
    const data = { probe_address: probe.address, cooking_category: 2, target_temp: 130, auto_cancel: true };
    home.dispatch(
      deviceActionCreators.startCook({
        deviceId: hub.id,
        sessionId: 'steak',
        data: { ...data, ...makeRules(params, undefined) },
      }),
    );
    await home.pass(10);
    probe.put({ place: 'grill' });
    const rules = () => hub.sessions[0]?.rules;
    while (!rules()?.hasReachedRemoval) await home.sleep(10);
    probe.put({ place: 'counter' });
    await home.sleep(60);
    await home.pass(10);

    const change = { targetTemp: 160, isRemovalAdjusted: true };
    home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
    await home.pass(1);
    probe.put({ place: 'grill' });
    const called: number[] = [];
    hub.listen((voice) => {
      if (voice.type !== 'event') return;
      const { notification_id, is_reminder } = (voice.data.triggered_notification ?? {}) as Record<
        string,
        unknown
      >;
      const rule = rules()?.rules.find((one) => one.notification_id === notification_id);
      if (rule?.notification_category === Category.REMOVE_FROM_HEAT && !is_reminder)
        called.push(Math.round(probe.internal));
    });
    await phones[end](home, 1200);
    expect(called).toEqual([155]);
  },
);
