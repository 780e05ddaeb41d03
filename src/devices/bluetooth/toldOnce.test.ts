/*
 * Plays cooks in a simulated home with a hub, a cloud and a phone, and checks that an alert rings
 * exactly once whichever connection fails. `cook` starts a cook and returns `getTold`, which lists
 * the IDs of the rings since then. The ID 'cloud' stands for a ring by the cloud's message, and an
 * alert's own ID for one by the app. Tests advance the home's time to a moment around the alert,
 * break something or restart the app, and then wait long enough for a second ring to show.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { type Home, openHome } from '@/testing/soak/home';
import type { Hub } from '../../../simulator/appliances/hub/hub';

// Vitest moves these calls above the imports, so the factories load their replacements with a
// dynamic import.
vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const loseHub = ({ hubs }: Home) => hubs[0]?.place({ hasInternet: false });

/** A phone finds that out later. */
function loseKitchen(home: Home) {
  loseHub(home);
  home.line.isUp = false;
  for (const line of home.lines) line.state = 'dead';
  let comeBack = () => {};
  setTimeout(() => {
    comeBack = home.loseNetwork();
  }, 30_000);
  // `comeBack` is read only when the test ends, because the network is lost 30 s later. If the
  // test ends before that, the empty function is called.
  onTestFinished(() => comeBack());
}

/** Gives how the phone finds that out. */
function loseKitchenAtEnd(home: Home) {
  loseHub(home);
  for (const line of home.lines) line.state = 'dead';
  // `loseNetwork` runs when the returned function is called. Only its result, which brings the
  // network back, waits for the end of the test.
  return () => onTestFinished(home.loseNetwork());
}

/** The cloud's message waits for the phone. */
function losePhone(home: Home) {
  const comeBack = home.loseNetwork();
  setTimeout(comeBack, 60_000);
}

/** The phone gets messages, and no word of any appliance. */
function loseBroker({ cloud: { broker } }: Home) {
  // The mood changes before the disconnection, so that the broker already refuses clients when
  // they try to connect again.
  broker.mood = 'refusing';
  broker.disconnect();
  setTimeout(() => {
    broker.mood = 'working';
  }, 60_000);
}

/** Ann's hub, which is near the phone, begins a cook with these alerts. */
async function cook(
  alerts: { cooking_state_notifications?: object[]; session_notifications?: object[] },
  furnishing?: Parameters<typeof openHome>[1],
) {
  const home = await openHome(() => 0.5, furnishing);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  await home.pass(5);
  await home.meetHubs();
  probe?.put({ food: 'steak', place: 'counter' });
  // By the clock alone: with a target the hub would first call the food off the heat.
  const data = { probe_address: probe?.address, cooking_category: 2, auto_cancel: true, ...alerts };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub?.id ?? '', data }));
  // The hub's timers run from the start of its session. Waiting for it in steps of half a second
  // lets tests count seconds from here, with an error of about half a second.
  while (!hub?.sessions.length) await home.pass(0.5);
  const before = home.rings.length;
  return { home, getTold: () => home.rings.slice(before).map(({ id }) => id) };
}

/**
 * Only 'off' is due while these tests run. They end long before the 600 s of 'rest', so 'rest' is
 * in no expected list.
 */
const offAndRest = {
  cooking_state_notifications: [
    { notification_id: 'off', notification_category: 0, timer: 60 },
    { notification_id: 'rest', notification_category: 11, timer: 600, trigger_start: 2 },
  ],
};

// The number is the time of the loss relative to the alert at 60 s. With -55 the broker is away
// from 5 to 65 s, so the phone has heard nothing for 55 s when the alert is due, and tells it
// itself. With -15 it is away from 45 to 105 s, and the cloud's message is still the one that
// rings.
test.each([
  ['has the internet', 0, () => {}, ['cloud']],
  ['has lost the internet before', -5, loseHub, ['done']],
  ['loses the internet after it', 5, loseHub, ['cloud']],
  ['has lost the internet together with the phone', -5, loseKitchen, ['done']],
  ['has the internet, and the phone has lost it', -15, losePhone, ['done']],
  ['has the internet, and the phone hears no appliance for long', -55, loseBroker, ['done']],
  ['has the internet, and the phone hears no appliance through the cloud', -15, loseBroker, ['cloud']],
])('the last alert of a cook is told once when its hub’s Wi-Fi %s', async (_, afterSec, lose, told) => {
  const { home, getTold } = await cook({
    cooking_state_notifications: [{ notification_id: 'done', notification_category: 11, timer: 60 }],
  });
  await home.pass(60 + afterSec);
  lose(home);
  // This outlasts the outages of 60 s. A phone that is offline from 45 to 105 s is watched until
  // 165 s, so a late message from the cloud would show up as a second ring.
  await home.pass(120);
  expect(getTold()).toEqual(told);
});

// Here the number is the time of the restart relative to the alert. The connection is lost
// earlier, at 55 s in each case.
test.each([
  ['a moment after it, and the hub’s Wi-Fi has the internet', 0.6, () => {}, ['cloud']],
  ['soon after it, and the hub’s Wi-Fi has the internet', 3, () => {}, ['cloud']],
  ['soon after it, and the hub’s Wi-Fi has lost the internet', 3, loseHub, ['off']],
  ['before it, and the hub’s Wi-Fi has lost the internet', -3, loseHub, ['off']],
  ['as it notices that there is no internet, and finds none later either', 3, loseKitchenAtEnd, ['off']],
])('an alert is told once when the phone closes the app %s', async (_, afterSec, lose, told) => {
  const { home, getTold } = await cook(offAndRest);
  await home.pass(55);
  const notice = lose(home);
  await home.pass(5 + afterSec);
  // Before the restart, only the cloud may have told the alert. Even 3 s after it is due, the app
  // must not have rung by itself yet.
  expect(getTold()).toEqual(told.filter((id) => id === 'cloud'));
  // Only `loseKitchenAtEnd` prepares a notice. The phone learns of the loss immediately before the
  // app closes, and has no time to react.
  notice?.();
  await home.restart(30, { isSudden: true });
  await home.pass(120);
  expect(getTold()).toEqual(told);
});

test.each([
  [2000, 'has', () => {}, 'cloud'],
  [4000, 'has', () => {}, 'cloud'],
  [2000, 'has lost', loseHub, 'done'],
  [4000, 'has lost', loseHub, 'done'],
])(
  'an alert is told once when answers take %d ms, the hub’s Wi-Fi %s the internet, and people look at the phone for some seconds',
  async (fromMs, _, lose, told) => {
    const { home, getTold } = await cook(
      { cooking_state_notifications: [{ notification_id: 'done', notification_category: 11, timer: 60 }] },
      { pace: { fromMs, toMs: fromMs + 1 } },
    );
    await home.pass(30);
    lose(home);
    // The alert is due at 60 s, within the first sleep from 30 to 70 s. People then look for 6 s
    // at 70, 101 and 527 s, which is short when each answer takes 2 or 4 s.
    for (const seconds of [40, 25, 420]) {
      await home.sleep(seconds);
      await home.pass(6);
    }
    await home.pass(20);
    expect(getTold()).toEqual([told]);
  },
);

test('an alert that the cloud has told is told once when the phone goes out then, and the hub loses the internet', async () => {
  const { home, getTold } = await cook(offAndRest);
  const countOpen = () => home.getState().Bluetooth.untoldAlerts.length;
  // The first loop waits until the alert is noted as untold, the second until it is settled. Steps
  // of 0.1 s let the restart follow almost at once.
  while (countOpen() === 0) await home.pass(0.1);
  while (countOpen() > 0) await home.pass(0.1);
  // The restart isn't awaited yet, so the hub loses the internet while it is under way. An app
  // that had forgotten the cloud's ring would now add 'off'.
  const isOpened = home.restart(30, { isSudden: true });
  loseHub(home);
  await isOpened;
  await home.pass(120);
  expect(getTold()).toEqual(['cloud']);
});

test('an alert that the cloud tells is told once also when somebody tries in vain to end the cook meanwhile', async () => {
  const { home, getTold } = await cook(offAndRest);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  const take = hub.take.bind(hub);
  // Answers the cancellation with true but keeps it from the hub, so the cook goes on. Other
  // commands reach the original method, which is bound to keep its `this`.
  hub.take = (name, ...order) => name === 'cancel-session' || take(name, ...order);
  const [sessionId = ''] = Object.keys(home.getState().Process.uniqueProcesses);
  while (home.getState().Bluetooth.untoldAlerts.length === 0) await home.pass(0.1);
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId }));
  await home.pass(60);
  // Proves that the attempt to end the cook was in vain. Otherwise the single ring would say
  // nothing about this case.
  expect(home.getState().Process.uniqueProcesses).toHaveProperty(sessionId);
  expect(getTold()).toEqual(['cloud']);
});

test('air that is too hot is told of once, also when somebody closes the app as soon as they have heard it', async () => {
  // This alert has a condition and no timer. The air can still be too hot after the restart, so
  // the app has to remember that it has told the alert.
  const hot = { notification_id: 'hot', notification_category: 12, condition: { ambient_temp: { gt: 200 } } };
  const { home, getTold } = await cook({ session_notifications: [hot] });
  const hub = home.hubs[0] as Hub;
  // Without Wi-Fi the cloud can't hear of the alert, so the ring has to come from the app.
  hub.place({ isOnWifi: false });
  const take = hub.take.bind(hub);
  // It isn't asked any more how the air is.
  hub.take = (name, ...order) => name === 'get-session-notification-status' || take(name, ...order);
  hub.probes[0]?.put({ place: 'grill' });
  for (let second = 0; second < 300 && getTold().length === 0; second += 1) await home.pass(1);
  const isOpened = home.restart(30);
  // The hub answers status questions again while the app restarts, so the new run can learn that
  // the alert has gone off.
  hub.take = take;
  await isOpened;
  await home.pass(60);
  expect(getTold()).toEqual(['hot']);
});

test('air that is too hot is told of once, also when the phone goes out as it first hears of the cook', async () => {
  const home = await openHome(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  await home.meetHubs();
  probe.put({ food: 'steak', place: 'grill' });
  // Only the probe's time moves on here, so it has been on the grill for 60 s before the cook
  // begins.
  probe.pass(60);
  const hot = { notification_id: 'hot', notification_category: 12, condition: { ambient_temp: { gt: 200 } } };
  // Somebody else's phone begins it.
  const cook = { session_id: 'steak', probe_address: probe.address, session_notifications: [hot] };
  hub.take('start-session', cook, () => undefined);
  // The app learns of this cook from the hub, not from its own request. The restart comes within
  // about 0.1 s of the first untold alert.
  while (home.getState().Bluetooth.untoldAlerts.length === 0) await home.pass(0.1);
  const isOpened = home.restart(30, { isSudden: true });
  // The second call gives the phone its notice at once, while the restart is still under way.
  loseKitchenAtEnd(home)();
  await isOpened;
  await home.pass(60);
  expect(home.rings.map(({ id }) => id)).toEqual(['hot']);
});
