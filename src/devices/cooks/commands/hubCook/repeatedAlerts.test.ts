/*
 * Runs whole cooks against a simulated home and checks at which steak temperatures the hub alerts
 * again once the target is raised after the first removal alert. Every test begins with
 * `cookUntilAlert`, which leaves the steak on the counter after its alert at 125 °F and returns
 * handles to the same running hub session. The test then disturbs the change through timing, lost
 * messages or an absent phone, puts the probe back on the grill and lets simulated time pass.
 * Comparing the complete `alertTemps` list makes a missing alert fail as well as a duplicate one.
 */
import { expect, test, vi } from 'vitest';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { deviceActionCreators } from '@/state/device/actions';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';
import type { Hub } from '../../../../../simulator/appliances/hub/hub';

// Vitest hoists these mocks above the imports, so the simulation and the app code load the
// in-process replacements from the start.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

/** What the phone does for the given number of seconds. */
const phones = {
  sleeps: (home: Home, sec: number) => home.sleep(sec),
  'closes the app': (home: Home, sec: number) => home.restart(sec, { isSudden: true }),
};

type Link = 'Wi-Fi' | 'Bluetooth';

/** Cooks a steak until its hub alerts at 125 °F, and then takes it off the grill. */
async function cookUntilAlert(home: Home, link: Link = 'Wi-Fi') {
  await home.pass(5);
  if (link === 'Bluetooth') {
    // The order matters: the hubs are connected first, and Wi-Fi goes off before the cook starts,
    // so that its start also runs without Wi-Fi.
    await home.connectHubs();
    home.hubs[0]?.setConnectivity({ isOnWifi: false });
    await home.pass(100);
  }
  const { hub, probe } = startManualCook(home, {
    place: 'counter',
    targetTemp: 130,
    removeTemp: 125,
    restTime: 5,
  });
  await home.pass(10);
  probe.move({ place: 'grill' });
  // Reads the session afresh on every call. Once the hub has dropped the cook, every helper that
  // is based on this throws instead of returning old values.
  const getSession = () => {
    const [session] = hub.sessions;
    if (!session) throw new Error('The hub has no cook');
    return session;
  };
  const getRules = () => getSession().rules;
  while (!getRules().hasReachedRemoval) await home.sleep(10);
  probe.move({ place: 'counter' });

  const alertTemps: number[] = [];
  // Listening starts only after the first alert has been reached, so the one at 125 °F isn't in
  // the list.
  hub.listen((voice) => {
    if (voice.type !== 'event') return;
    const { notification_id, is_reminder } = (voice.data.triggered_notification ?? {}) as Record<
      string,
      unknown
    >;
    // The event is matched to its category through the hub's current rules. Reminders are left
    // out, as they would look like second alerts.
    const rule = getRules().rules.find((one) => one.notification_id === notification_id);
    if (rule?.notification_category === Category.REMOVE_FROM_HEAT && !is_reminder)
      alertTemps.push(Math.round(probe.internal));
  });
  return {
    probe,
    /** The steak's temperature at each later alert, in °F. */
    alertTemps,
    hasEnded: () => getRules().hasEnded,
    /** Makes the hub keep the cook after its end, as if the last command of a start over Bluetooth was lost. */
    keepCookAfterEnd() {
      getSession().settings.auto_cancel = false;
    },
    isResting: () => getRules().current?.notification_category === Category.REST_TIME_COMPLETE,
    // Only the remaining time is read from this report, so the readings passed in are
    // placeholders. A missing time becomes NaN, which never equals the number that a loop waits
    // for.
    getSecondsLeft: () =>
      Number(getRules().report({ internal: 0, ambient: 0, secondsUntil: () => 0 }).remaining_time),
    raiseTarget(targetTemp: number) {
      const change = { targetTemp, isRemovalAdjusted: true };
      // Only dispatches the change. The test has to let time pass before the hub can receive it.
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
  'a steak gets another alert at a higher target sent by %s, though the phone %s',
  async (link, end) => {
    const home = await startHomeSimulation(() => 0.5);
    const { probe, alertTemps, raiseTarget } = await cookUntilAlert(home, link);
    await home.sleep(60);
    await home.pass(10);
    raiseTarget(160);
    await home.pass(1);
    probe.move({ place: 'grill' });
    await phones[end](home, 1200);
    // The removal temperature moves with the target: 130 to 160 is 30 degrees more, so 125 becomes
    // 155.
    expect(alertTemps).toEqual([155]);
  },
);

test('a higher target gets a new alert, even if the rest ends while it is being sent', async () => {
  let randomValue = 0.5;
  const home = await startHomeSimulation(() => randomValue);
  const { probe, alertTemps, isResting, getSecondsLeft, raiseTarget } = await cookUntilAlert(home);
  // Half-second steps keep the loop from jumping over the last full second.
  while (getSecondsLeft() !== 1) await home.pass(0.5);
  await home.pass(0.8);
  expect(isResting()).toBe(true);
  // The connection is slow for a moment.
  randomValue = 0.99;
  raiseTarget(135);
  await home.pass(0.2);
  // Together with the check before the change, this proves that the rest ended within the 0.2
  // seconds after sending. Without both, a shift in timing could make the test pass without
  // covering that case.
  expect(isResting()).toBe(false);
  randomValue = 0.5;
  probe.move({ place: 'grill' });
  await home.pass(300);
  expect(alertTemps).toEqual([135]);
});

test('a higher target gets a new alert, even if its command was lost and the rest has ended since', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const { probe, alertTemps, getSecondsLeft, raiseTarget } = await cookUntilAlert(home);
  while (getSecondsLeft() !== 12) await home.pass(0.5);
  const hub = home.hubs[0] as Hub;
  const take = hub.take.bind(hub);
  // Claims success for update commands without passing them on, so the hub never carries them out.
  // Other commands still reach it.
  hub.take = (name, ...args) => name.startsWith('update-') || take(name, ...args);
  raiseTarget(160);
  await home.pass(3);
  hub.take = take;
  home.reopenApp();
  // The app sends the change again after 25 seconds. The phone is locked soon after that.
  await home.pass(23);
  probe.move({ place: 'grill' });
  await home.sleep(1200);
  expect(alertTemps).toEqual([155]);
});

test('a higher target gets only one new alert, even if the hub’s responses are lost until it has fired', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const { probe, alertTemps, raiseTarget } = await cookUntilAlert(home);
  await home.sleep(20);
  await home.pass(10);
  const hub = home.hubs[0] as Hub;
  const take = hub.take.bind(hub);
  // The hub carries out each command, but its response goes to an empty callback. The app
  // therefore can't tell a finished change from a lost one, and a repeated command must not cause
  // a second alert.
  hub.take = (name, data) => take(name, data, () => {});
  raiseTarget(135);
  probe.move({ place: 'grill' });
  await home.pass(32);
  hub.take = take;
  home.reopenApp();
  await home.pass(90);
  expect(alertTemps).toEqual([130]);
});

test('a higher target gets a new alert, even if the cook has ended and the hub still has it', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const { probe, alertTemps, hasEnded, keepCookAfterEnd, raiseTarget } = await cookUntilAlert(home);
  // Must come before the loop, because `hasEnded` throws if the hub has already removed the
  // session.
  keepCookAfterEnd();
  while (!hasEnded()) await home.sleep(60);
  await home.pass(10);
  raiseTarget(135);
  await home.pass(60);
  probe.move({ place: 'grill' });
  await home.pass(600);
  expect(alertTemps).toEqual([130]);
});
