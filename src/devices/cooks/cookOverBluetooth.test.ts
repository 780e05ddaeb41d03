/*
 * Plays cooks against a simulated hub that is linked over Bluetooth while the app's Wi-Fi client
 * is disconnected. A start sends the session first and then its alert rules one at a time, and
 * each test disturbs that sequence differently: refusals, late answers, a dropped link or a
 * command that follows at once. The checks compare the rules that the hub holds with those in the
 * app's process state, which must agree once everything has settled. Most tests wrap the hub's
 * take method to inject their fault.
 */
import { call, takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubSession } from '@/state/device/cookReports';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { openBluetoothKitchen, PROBE } from '@/testing/bluetoothKitchen';
import { toasts } from '@/ui/design/toast/toasts';
import type { CommandAnswer, Fields } from '../../../simulator/appliances/appliance';
import { HUB } from '../../../simulator/services/appliances';
import { cookCommandSaga } from './commands/cookCommandSaga';

test('over Bluetooth, a new cook’s alert rules are sent one by one, and all are stored', async () => {
  const { dispatch, getState, actions, hub, pass } = await openBluetoothKitchen({
    families: [cookCommandSaga],
  });
  // With the Wi-Fi client disconnected, Bluetooth is the only way left to reach the hub.
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  const at = (notification_id: string, notification_category: number, gte: number) => ({
    notification_id,
    notification_category,
    condition: { internal_temp: { gte } },
  });
  const air = { notification_id: 'hot', notification_category: 12, condition: { ambient_temp: { gt: 400 } } };
  const data = {
    probe_address: PROBE,
    target_temp: 135,
    cooking_category: COOKING_CATEGORY.MANUAL,
    // The app adds a third rule: the timer that closes every manual cook.
    cooking_state_notifications: [at('flip', 1, 100), at('off', 0, 135)],
    session_notifications: [air],
  };
  // The promise is kept and awaited only after time has passed, because the exchange with the hub
  // happens during pass. Awaiting it here would stop the test from moving time on.
  const start = dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, requestId: 7, data }));
  await pass(15);
  const { sessionId } = await start;
  // The request has exactly two records under its key: one while it is loading and one when it is
  // done.
  const records = actions
    .filter(commandCenterActionCreators.addDeviceCommandResponse.match)
    .filter(({ payload }) => payload.requestId === commandResponseKey(7, HUB));
  expect(records.map(({ payload }) => payload.status.loading)).toEqual([true, false]);

  const rules = actions
    .filter(bluetoothActionCreators.writeCommand.match)
    .filter(({ payload }) => payload.command.startsWith('set-notification'))
    .map(({ payload }) => [payload.command, ...(payload.values as { session_id: string }[])]);
  // The lengths of arrays must match too, so this also proves that no rule was sent twice. The
  // order is that of the cook, with the app's own 300 timer after the given state rules and the
  // session rule last.
  expect(rules).toMatchObject([
    ['set-notification/cooking-state', { session_id: sessionId, notification_id: 'flip' }],
    ['set-notification/cooking-state', { session_id: sessionId, notification_id: 'off' }],
    ['set-notification/cooking-state', { session_id: sessionId, timer: 300 }],
    ['set-notification/session', { session_id: sessionId, notification_id: 'hot' }],
  ]);
  // A function, because the state has to be read again after each step.
  const cook = () => getState().Process.uniqueProcesses[sessionId];
  expect(cook()).toMatchObject({
    deviceId: HUB,
    probe_address: PROBE,
    cooking_state_notifications: [{ notification_id: 'flip' }, { notification_id: 'off' }, { timer: 300 }],
    session_notifications: [air],
  });
  // Three and not four, as the hub keeps the rule about the air in a separate list.
  expect(hub.sessions[0]?.rules.rules).toHaveLength(3);

  // The hub refuses to end the cook. The app asks it for its cooks over Bluetooth, and shows the cook again.
  hub.nextCommand = 'refused';
  dispatch(processActionCreators.endCook({ deviceId: HUB, sessionId }));
  // No time has passed since the dispatch, so the app removes the cook before the hub has
  // answered. The refusal then has to bring it back, together with its session rules.
  expect(cook()).toBeUndefined();
  await pass(5);
  expect(cook()?.session_notifications).toMatchObject([air]);
  // The refusal was for one command only, so this second attempt succeeds.
  dispatch(processActionCreators.endCook({ deviceId: HUB, sessionId }));
  await pass(5);
  expect([hub.sessions, cook()]).toEqual([[], undefined]);
});

test('a cook whose first alert fires right after the start continues until its last alert is over', async () => {
  const { dispatch, hub, pass } = await openBluetoothKitchen({ families: [cookCommandSaga] });
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  // The original is bound before the spy replaces it; calling hub.take inside the mock would call
  // the mock again.
  const take = hub.take.bind(hub);
  // The hub carries out each command at once and only its answer is held back for 1500 ms. That
  // leaves time for the first alert to fire before the later rules have been sent.
  vi.spyOn(hub, 'take').mockImplementation((name, data, answer) =>
    take(name, data, (response) => void setTimeout(() => answer(response), 1500)),
  );
  const data = {
    probe_address: PROBE,
    target_temp: 135,
    cooking_category: COOKING_CATEGORY.MANUAL,
    cooking_state_notifications: [
      { notification_id: 'off', notification_category: 0, condition: { internal_temp: { gte: 10 } } },
      { notification_id: 'rest', notification_category: 11, timer: 60 },
    ],
  };
  void dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, data }));
  await pass(30);
  // All three rules have arrived, although the limit of 10 is low enough to be met from the start.
  expect(hub.sessions[0]?.rules.rules).toHaveLength(3);
  // Even if the two timers run one after the other, 60 + 300 = 360 covers both, so the cook must
  // be over by then.
  await pass(360);
  expect(hub.sessions).toEqual([]);
});

test('without internet, a new cook is on the lock screen at once, and its history entry waits', async () => {
  const { dispatch, pass, times } = await openBluetoothKitchen({ families: [cookCommandSaga] });
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  const data = { probe_address: PROBE, target_temp: 135, cooking_category: COOKING_CATEGORY.CALCULATOR };
  const start = dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, data }));
  await pass(15);
  await start;
  const { postHistory, postHistorySuccess } = historyActionCreators;
  const shown = times(processActionCreators.startSessionLiveActivity);
  // The history request is made once but doesn't succeed, while the lock screen doesn't wait for
  // it.
  expect([shown, times(postHistory), times(postHistorySuccess)]).toEqual([1, 1, 0]);
});

test.each(['answer comes too late', 'link drops before the answer'])(
  'a cook whose %s is started, and gets each of its alert rules once',
  async (fault) => {
    const { dispatch, getState, cloud, hub, pass } = await openBluetoothKitchen({
      families: [cookCommandSaga],
    });
    dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
    const take = hub.take.bind(hub);
    // Only the start of the session is disturbed. In both cases the hub really starts the cook, so
    // the app has to find out about it without a timely answer.
    vi.spyOn(hub, 'take').mockImplementation((name, data, answer) => {
      if (name !== 'start-session') return take(name, data, answer);
      const isResponseLate = fault.startsWith('answer');
      // The answer comes after 12 seconds or, in the other case, is never passed on.
      take(name, data, (response) => isResponseLate && setTimeout(() => answer(response), 12_000));
      // The link drops 100 ms after the command was taken, so the hub already has the session by
      // then.
      if (!isResponseLate) setTimeout(() => cloud.radio.drop(HUB, 8), 100);
    });
    const data = {
      probe_address: PROBE,
      target_temp: 135,
      cooking_category: COOKING_CATEGORY.MANUAL,
      cooking_state_notifications: ['flip', 'off', 'rest'].map((id, index) => ({
        notification_id: id,
        notification_category: index,
        timer: 600,
      })),
      session_notifications: [{ notification_id: 'hot', condition: { ambient_temp: { gt: 400 } } }],
    };
    const start = dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, data }));
    await pass(40);
    const { sessionId } = await start;

    const ids = (rules: { notification_id?: unknown }[] = []) => rules.map((rule) => rule.notification_id);
    const [session] = hub.sessions;
    const cook = getState().Process.uniqueProcesses[sessionId];
    // The fourth id belongs to the closing timer that the app adds to a manual cook. It is
    // generated, so only its type can be checked.
    const states = ['flip', 'off', 'rest', expect.any(String)];
    expect([ids(session?.rules.rules), ids(session?.ambientRules.rules)]).toEqual([states, ['hot']]);
    expect([ids(cook?.cooking_state_notifications), ids(cook?.session_notifications)]).toEqual([
      states,
      ['hot'],
    ]);
    // Nothing may stay owed, or a rule could be sent again later.
    expect(getState().Bluetooth.owedRules).toEqual({});
  },
);

test('alert rules that Bluetooth didn’t deliver are sent through the cloud', async () => {
  // Plays the cloud: it hands each published command to the hub and returns the answer under the
  // same request id. It refers to hub before that constant is declared, which works because the
  // handler runs only once something is published, after the kitchen has opened.
  function* cloudLink() {
    yield* takeEvery(wifiActionCreators.publish, function* ({ payload: { deviceId, payload } }) {
      // The clone keeps the hub from sharing objects with the dispatched action.
      const { command, requestId, data = {} } = structuredClone(payload);
      const answer = yield* call(
        () => new Promise<CommandAnswer>((resolve) => hub.take(String(command), data as Fields, resolve)),
      );
      yield* commandRequestPromise({ deviceId, requestId: requestId as number, data: answer.data ?? {} });
    });
  }
  const kitchen = await openBluetoothKitchen({ families: [cookCommandSaga, cloudLink] });
  const { dispatch, getState, hub, pass } = kitchen;
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  const take = hub.take.bind(hub);
  vi.spyOn(hub, 'take').mockImplementation((name, data, answer) => {
    take(name, data, answer);
    // The rule is handed over first and the hub goes out of range afterwards, so 'flip' is stored
    // and the rules after it are not delivered.
    if (data.notification_id === 'flip') hub.setConnectivity({ isInRange: false });
  });
  const cooking_state_notifications = ['flip', 'off', 'rest'].map((id, index) => ({
    notification_id: id,
    notification_category: index,
    timer: 600,
  }));
  const data = { probe_address: PROBE, target_temp: 135, cooking_category: 1, cooking_state_notifications };
  const start = dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, data }));
  await pass(40);
  await start;
  const rules = () => hub.sessions[0]?.rules.rules.map(({ notification_id }) => notification_id);
  expect([rules(), kitchen.record()?.is_bt_connected]).toEqual([['flip'], 0]);

  // The app's client and the hub's own record must both show a connection before the cloud can be
  // used.
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
  dispatch(deviceActionCreators.updateDevice({ deviceId: HUB, device: { is_wifi_connected: 1 } }));
  // The hub's own reports are fed back to the app twice. The exact list below shows that the
  // second one doesn't leave a rule stored twice.
  for (let reports = 0; reports < 2; reports += 1) {
    const sessions = structuredClone(hub.reportSessions()) as HubSession[];
    dispatch(processActionCreators.notify({ deviceId: HUB, sessions }));
    await pass(10);
  }
  // The last rule closes the cook.
  expect(rules()).toEqual(['flip', 'off', 'rest', expect.any(String)]);
  expect(getState().Bluetooth.owedRules).toEqual({});
});

// Two refusals are overcome by sending the rule again, and it keeps its position. Nine are more
// than the app's attempts, so the rule disappears from the state as well and a notice is shown.
test.each([
  [2, 'is sent again, in its place', ['flip', 'off', 'rest'], undefined],
  [9, 'is not shown, and somebody is told', ['flip', 'rest'], 'Command Failed'],
])('an alert rule that the hub refuses %i times %s', async (refusals, _, alerts, notice) => {
  const show = vi.spyOn(toasts, 'show');
  const { dispatch, getState, hub, pass } = await openBluetoothKitchen({ families: [cookCommandSaga] });
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  const take = hub.take.bind(hub);
  let left = refusals;
  vi.spyOn(hub, 'take').mockImplementation((name, data, answer) => {
    if (data.notification_id === 'off' && left > 0) {
      left -= 1;
      // This must be set before the command is passed on, as it decides the fate of the next
      // command that the hub takes.
      hub.nextCommand = 'refused';
    }
    take(name, data, answer);
  });
  const data = {
    probe_address: PROBE,
    target_temp: 135,
    cooking_category: COOKING_CATEGORY.CALCULATOR,
    cooking_state_notifications: ['flip', 'off', 'rest'].map((id, index) => ({
      notification_id: id,
      notification_category: index,
      timer: 600,
    })),
  };
  const start = dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, data }));
  await pass(20);
  const { sessionId } = await start;
  // Keeps the test's own short ids. The app's generated id is longer, and a missing id becomes
  // 'undefined' with nine characters, so both are filtered out.
  const own = (rules: { notification_id?: unknown }[] = []) =>
    rules.map((rule) => rule.notification_id).filter((id) => String(id).length < 5);
  const cook = getState().Process.uniqueProcesses[sessionId];
  expect([own(hub.sessions[0]?.rules.rules), own(cook?.cooking_state_notifications)]).toEqual([
    alerts,
    alerts,
  ]);
  // Without any toast there is no last call, which gives the undefined that the first case
  // expects.
  expect(show.mock.lastCall?.[0].text1).toBe(notice);
  // The toasts object is shared by the cases, so calls left over from one would mislead the next.
  show.mockRestore();
});

test('a probe can be removed from its hub right after its cook was ended', async () => {
  const { dispatch, hub, pass } = await openBluetoothKitchen({ families: [cookCommandSaga] });
  dispatch(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  const data = { probe_address: PROBE, target_temp: 135, cooking_category: COOKING_CATEGORY.MANUAL };
  const start = dispatch(deviceActionCreators.startCookPromise({ deviceId: HUB, data }));
  await pass(15);
  const { sessionId } = await start;
  dispatch(processActionCreators.endCook({ deviceId: HUB, sessionId }));
  const command = { command: 'deregister-probe', data: { address: PROBE } };
  // Sent without waiting for the end of the cook. Both commands must take effect, so the session
  // is gone and the probe is no longer registered.
  dispatch(deviceActionCreators.deviceSetCommand({ deviceId: HUB, ...command }));
  await pass(10);
  expect([hub.sessions, hub.probes[0]?.isRegistered]).toEqual([[], false]);
});
