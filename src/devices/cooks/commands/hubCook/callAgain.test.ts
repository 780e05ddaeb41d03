import { expect, test, vi } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { deviceActionCreators } from '@/state/device/actions';
import { cookByHand } from '@/testing/soak/cookByHand';
import { type Home, openHome } from '@/testing/soak/home';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** What becomes of the phone for so many seconds. */
const phones = {
  sleeps: (home: Home, sec: number) => home.sleep(sec),
  'closes the app': (home: Home, sec: number) => home.restart(sec, { isSudden: true }),
};

type Link = 'Wi-Fi' | 'Bluetooth';

/** A steak that its hub has called at 125 °F, and that has left the grill. */
async function callSteak(home: Home, link: Link = 'Wi-Fi') {
  await home.pass(5);
  if (link === 'Bluetooth') {
    await home.meetHubs();
    home.hubs[0]?.place({ isOnWifi: false });
    await home.pass(100);
  }
  const { hub, probe } = cookByHand(home, {
    place: 'counter',
    targetTemp: 130,
    removeTemp: 125,
    restTime: 5,
  });
  await home.pass(10);
  probe.put({ place: 'grill' });
  const getSession = () => {
    const [session] = hub.sessions;
    if (!session) throw new Error('The hub has no cook');
    return session;
  };
  const getRules = () => getSession().rules;
  while (!getRules().hasReachedRemoval) await home.sleep(10);
  probe.put({ place: 'counter' });

  const called: number[] = [];
  hub.listen((voice) => {
    if (voice.type !== 'event') return;
    const { notification_id, is_reminder } = (voice.data.triggered_notification ?? {}) as Record<
      string,
      unknown
    >;
    const rule = getRules().rules.find((one) => one.notification_id === notification_id);
    if (rule?.notification_category === Category.REMOVE_FROM_HEAT && !is_reminder)
      called.push(Math.round(probe.internal));
  });
  return {
    probe,
    /** Where it's called from now on, in °F. */
    called,
    hasEnded: () => getRules().hasEnded,
    /** As when the last command of a start over Bluetooth is lost. */
    keepAfterEnd() {
      getSession().settings.auto_cancel = false;
    },
    isResting: () => getRules().current?.notification_category === Category.REST_TIME_COMPLETE,
    getSecondsLeft: () =>
      Number(getRules().report({ internal: 0, ambient: 0, secondsUntil: () => 0 }).remaining_time),
    raiseTarget(targetTemp: number) {
      const change = { targetTemp, isRemovalAdjusted: true };
      home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
    },
  };
}

test.each([
  ['Wi-Fi', 'sleeps'],
  ['Wi-Fi', 'closes the app'],
  ['Bluetooth', 'sleeps'],
  ['Bluetooth', 'closes the app'],
] as const)(
  'a steak that was called is called again at its new target, sent by %s, though the phone %s a second later',
  async (link, end) => {
    const home = await openHome(() => 0.5);
    const { probe, called, raiseTarget } = await callSteak(home, link);
    await home.sleep(60);
    await home.pass(10);
    raiseTarget(160);
    await home.pass(1);
    probe.put({ place: 'grill' });
    await phones[end](home, 1200);
    expect(called).toEqual([155]);
  },
);

test('a steak whose rest ends while its new target is on the way to the hub is called there', async () => {
  let luck = 0.5;
  const home = await openHome(() => luck);
  const { probe, called, isResting, getSecondsLeft, raiseTarget } = await callSteak(home);
  while (getSecondsLeft() !== 1) await home.pass(0.5);
  await home.pass(0.8);
  expect(isResting()).toBe(true);
  // The line is slow for a moment.
  luck = 0.99;
  raiseTarget(135);
  await home.pass(0.2);
  expect(isResting()).toBe(false);
  luck = 0.5;
  probe.put({ place: 'grill' });
  await home.pass(300);
  expect(called).toEqual([135]);
});

test('a steak whose cook has ended, and is still with its hub, is called at its new target', async () => {
  const home = await openHome(() => 0.5);
  const { probe, called, hasEnded, keepAfterEnd, raiseTarget } = await callSteak(home);
  keepAfterEnd();
  while (!hasEnded()) await home.sleep(60);
  await home.pass(10);
  raiseTarget(135);
  await home.pass(60);
  probe.put({ place: 'grill' });
  await home.pass(600);
  expect(called).toEqual([130]);
});
