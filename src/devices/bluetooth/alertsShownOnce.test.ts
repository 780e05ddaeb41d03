/*
 * Plays cooks in a simulated home and checks that an alert reaches the user exactly once, whatever
 * fails around the time it is due. The id `cloud` stands for a notification that the cloud sent.
 * The other ids are the `notification_id` of the cook's own alerts, which the app showed itself.
 * `cook` starts a cook and returns a function that lists the ids since then. The tests let time
 * pass, break connections or restart the app in between, and compare the ids at the end.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import type { Hub } from '../../../simulator/appliances/hub/hub';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
// This module and the next are replaced by the same one, so they share one simulated phone.
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const loseHub = ({ hubs }: Home) => hubs[0]?.setConnectivity({ hasInternet: false });

/** The hub and the phone lose the internet. The phone notices this 30 seconds later. */
function loseKitchen(home: Home) {
  loseHub(home);
  home.line.isUp = false;
  for (const connection of home.connections) connection.state = 'dead';
  // Does nothing until the 30 seconds are over, so a test may also end earlier. The clean-up below
  // calls it through an arrow function, because the variable gets its real value later.
  let restoreNetwork = () => {};
  setTimeout(() => {
    restoreNetwork = home.loseNetwork();
  }, 30_000);
  onTestFinished(() => restoreNetwork());
}

/** The hub and the phone lose the internet. Returns a function that lets the phone notice this. */
function loseKitchenAtEnd(home: Home) {
  loseHub(home);
  for (const connection of home.connections) connection.state = 'dead';
  return () => onTestFinished(home.loseNetwork());
}

/** The phone has no network for a minute. After that it receives the message that the cloud has sent meanwhile. */
function losePhone(home: Home) {
  const restoreNetwork = home.loseNetwork();
  setTimeout(restoreNetwork, 60_000);
}

/** The message broker fails for a minute. The phone still gets notifications, but no reports from appliances. */
function loseBroker({ cloud: { broker } }: Home) {
  // Refuses first and disconnects second, so that nobody can connect again in between.
  broker.mode = 'refusing';
  broker.disconnect();
  setTimeout(() => {
    broker.mode = 'working';
  }, 60_000);
}

/** The phone itself then shows the cloud's messages, and the app can't drop them. */
function lockAndLoseBroker(home: Home) {
  onTestFinished(home.lock());
  loseBroker(home);
}

/** Starts a cook with these alerts on a hub near the phone. */
async function cook(
  alerts: { cooking_state_notifications?: object[]; session_notifications?: object[] },
  options?: Parameters<typeof startHomeSimulation>[1],
) {
  const home = await startHomeSimulation(() => 0.5, options);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  await home.pass(5);
  await home.connectHubs();
  probe?.move({ food: 'steak', place: 'counter' });
  // The cook has only timers. With a target temperature the hub would first alert the user to take the food off the
  // heat.
  const data = { probe_address: probe?.address, cooking_category: 2, auto_cancel: true, ...alerts };
  home.dispatch(deviceActionCreators.startCookPromise({ deviceId: hub?.id ?? '', data }));
  // The timers belong to the session on the hub, so the tests count their seconds from here, to
  // within half a second.
  while (!hub?.sessions.length) await home.pass(0.5);
  const before = home.phoneAlerts.length;
  return { home, getAlertIds: () => home.phoneAlerts.slice(before).map(({ id }) => id) };
}

/**
 * The tests with these alerts expect a single id, so `rest` must not become due before they end.
 */
const offAndRest = {
  cooking_state_notifications: [
    { notification_id: 'off', notification_category: 0, timer: 60 },
    { notification_id: 'rest', notification_category: 11, timer: 600, trigger_start: 2 },
  ],
};

test.each([
  ['has the internet', 0, () => {}, ['cloud']],
  ['lost the internet before the alert', -5, loseHub, ['done']],
  ['loses the internet after the alert', 5, loseHub, ['cloud']],
  ['lost the internet together with the phone', -5, loseKitchen, ['done']],
  ['has the internet, but the phone doesn’t', -15, losePhone, ['done']],
  ['has the internet, but the phone stopped receiving reports long ago', -55, loseBroker, ['done']],
  ['has the internet, but the phone has just stopped receiving reports', -15, loseBroker, ['cloud']],
  [
    'has the internet, but a locked phone has just stopped receiving reports',
    -15,
    lockAndLoseBroker,
    ['cloud'],
  ],
])(
  'the last alert of a cook is shown once if the Wi-Fi of its hub %s',
  async (_, afterSec, lose, expectedIds) => {
    const { home, getAlertIds } = await cook({
      cooking_state_notifications: [{ notification_id: 'done', notification_category: 11, timer: 60 }],
    });
    // The alert is due at 60 s. With -55 the broker fails at 5 s, so the app has had no reports
    // for 55 s by then and shows `done` itself. With -15 it fails at 45 s, and the app still
    // leaves the alert to the cloud.
    await home.pass(60 + afterSec);
    lose(home);
    // Long enough for the outages of a minute to end. A phone that lost its network at 45 s gets
    // the cloud's message at 105 s and must not show it in addition to `done`.
    await home.pass(120);
    expect(getAlertIds()).toEqual(expectedIds);
  },
);

test.each([
  ['a moment after the alert, and the hub’s Wi-Fi has the internet', 0.6, () => {}, ['cloud']],
  ['3 s after the alert, and the hub’s Wi-Fi has the internet', 3, () => {}, ['cloud']],
  ['3 s after the alert, and the hub’s Wi-Fi has lost the internet', 3, loseHub, ['off']],
  ['3 s before the alert, and the hub’s Wi-Fi has lost the internet', -3, loseHub, ['off']],
  [
    '3 s after the alert, and neither the hub nor the phone has the internet from then on',
    3,
    loseKitchenAtEnd,
    ['off'],
  ],
])('an alert is shown once if the phone closes the app %s', async (_, afterSec, lose, expectedIds) => {
  const { home, getAlertIds } = await cook(offAndRest);
  await home.pass(55);
  const notifyPhone = lose(home);
  await home.pass(5 + afterSec);
  // Until the app closes, only the cloud may have shown something. An expected `off` must still be
  // missing here, so it has to come after the restart.
  expect(getAlertIds()).toEqual(expectedIds.filter((id) => id === 'cloud'));
  notifyPhone?.();
  await home.restart(30, { isSudden: true });
  await home.pass(120);
  expect(getAlertIds()).toEqual(expectedIds);
});

test.each([
  [1000, 'has', () => {}, 'cloud'],
  [1750, 'has', () => {}, 'cloud'],
  [2000, 'has', () => {}, 'cloud'],
  [2500, 'has', () => {}, 'cloud'],
  [4000, 'has', () => {}, 'cloud'],
  [5000, 'has', () => {}, 'cloud'],
  [1000, 'has lost', loseHub, 'done'],
  [1750, 'has lost', loseHub, 'done'],
  [2000, 'has lost', loseHub, 'done'],
  [2500, 'has lost', loseHub, 'done'],
  [4000, 'has lost', loseHub, 'done'],
  [5000, 'has lost', loseHub, 'done'],
])(
  'an alert is shown once if responses take %d ms, the hub’s Wi-Fi %s the internet, and the app sleeps',
  async (fromMs, _, lose, expectedId) => {
    const { home, getAlertIds } = await cook(
      { cooking_state_notifications: [{ notification_id: 'done', notification_category: 11, timer: 60 }] },
      { pace: { fromMs, toMs: fromMs + 1 } },
    );
    await home.pass(30);
    lose(home);
    // The alert at 60 s falls into the first sleep, which lasts from 30 s to 70 s. After each
    // sleep the app is awake for 6 s, which is too short for two responses of 5 s in a row.
    for (const seconds of [40, 25, 420]) {
      await home.sleep(seconds);
      await home.pass(6);
    }
    await home.pass(20);
    expect(getAlertIds()).toEqual([expectedId]);
  },
);

test('an alert that the cloud sent isn’t repeated after a restart, even if the hub is offline then', async () => {
  const { home, getAlertIds } = await cook(offAndRest);
  const countPendingAlerts = () => home.getState().Bluetooth.untoldAlerts.length;
  // The app first notes the alert as untold and later clears it. The restart has to come after
  // both, and the small steps keep the loops from missing the time in between.
  while (countPendingAlerts() === 0) await home.pass(0.1);
  while (countPendingAlerts() > 0) await home.pass(0.1);
  const isOpened = home.restart(30, { isSudden: true });
  loseHub(home);
  await isOpened;
  await home.pass(120);
  expect(getAlertIds()).toEqual(['cloud']);
});

test('an alert that the cloud sends isn’t repeated if the user tries to end the cook and fails', async () => {
  const { home, getAlertIds } = await cook(offAndRest);
  const [hub] = home.hubs;
  if (!hub) throw new Error('There is no hub');
  const take = hub.take.bind(hub);
  // The hub seems to accept the command, but it neither ends the cook nor answers.
  hub.take = (name, ...args) => name === 'cancel-session' || take(name, ...args);
  const [sessionId = ''] = Object.keys(home.getState().Process.uniqueProcesses);
  while (home.getState().Bluetooth.untoldAlerts.length === 0) await home.pass(0.1);
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId }));
  await home.pass(60);
  // Makes sure that ending the cook did fail. Otherwise the test would prove nothing.
  expect(home.getState().Process.uniqueProcesses).toHaveProperty(sessionId);
  expect(getAlertIds()).toEqual(['cloud']);
});

test('an alert for hot air is shown once, even if the user closes the app right afterwards', async () => {
  const hot = { notification_id: 'hot', notification_category: 12, condition: { ambient_temp: { gt: 200 } } };
  const { home, getAlertIds } = await cook({ session_notifications: [hot] });
  const hub = home.hubs[0] as Hub;
  // Without Wi-Fi the hub can't report to the cloud, so the app has to show this alert itself.
  hub.setConnectivity({ isOnWifi: false });
  const take = hub.take.bind(hub);
  // The hub doesn't respond when the app asks which alerts about the air are active.
  hub.take = (name, ...args) => name === 'get-session-notification-status' || take(name, ...args);
  hub.probes[0]?.move({ place: 'grill' });
  // The limit of 300 s ends the loop if the alert never comes, and the last check then fails.
  for (let second = 0; second < 300 && getAlertIds().length === 0; second += 1) await home.pass(1);
  const isOpened = home.restart(30);
  // The hub answers again while the app starts, so the app can learn that the alert is active. It
  // must not show it a second time.
  hub.take = take;
  await isOpened;
  await home.pass(60);
  expect(getAlertIds()).toEqual(['hot']);
});

test('an alert for hot air is shown once, even if the phone closes the app when the cook appears', async () => {
  const home = await startHomeSimulation(() => 0.5);
  const [hub] = home.hubs;
  const [probe] = hub?.probes ?? [];
  if (!hub || !probe) throw new Error('There is no probe');
  await home.pass(5);
  await home.connectHubs();
  probe.move({ food: 'steak', place: 'grill' });
  // The probe gets hot before there is a cook, so the alert is due as soon as the cook appears.
  probe.pass(60);
  const hot = { notification_id: 'hot', notification_category: 12, condition: { ambient_temp: { gt: 200 } } };
  // Another phone starts the cook.
  const cook = { session_id: 'steak', probe_address: probe.address, session_notifications: [hot] };
  hub.take('start-session', cook, () => undefined);
  while (home.getState().Bluetooth.untoldAlerts.length === 0) await home.pass(0.1);
  const isOpened = home.restart(30, { isSudden: true });
  // The second pair of brackets makes the phone lose its network at once. The cloud can't reach it
  // then, so the restarted app has to show the alert itself.
  loseKitchenAtEnd(home)();
  await isOpened;
  await home.pass(60);
  expect(home.phoneAlerts.map(({ id }) => id)).toEqual(['hot']);
});
