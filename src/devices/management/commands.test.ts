/*
 * Checks how commands to hubs, ovens and cookers are built, sent over Wi-Fi or Bluetooth and
 * brought to an end. A test starts an app with one appliance in a chosen connection state,
 * dispatches an action, looks at what was sent, and then answers with settle, a report or silence.
 * A response is matched by its device and request id, so several tests first send a wrong one to
 * show that it has no effect. The later tests follow changes that need more than one step, such as
 * a new name that goes to the appliance and then to the devices service, and a factory reset that
 * starts with a check of the connection.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators as wifi } from '@/state/wifi/actions';
import { createRestResponse, mockClockAndFetch } from '@/testing/mockClockAndFetch';
import { toasts } from '@/ui/design/toast/toasts';
import {
  cooker,
  hub,
  links,
  nineDigits,
  oven,
  refusalError,
  startAppWithAppliance,
  timeoutError,
} from './testAppliance';

// With spy the real functions still run, but their calls are recorded, so that logEvent can be
// checked.
vi.mock('@/platform/analytics', { spy: true });

const fetched = mockClockAndFetch(1_000_000_000);
beforeEach(() => {
  fetched.mockImplementation(async () => createRestResponse({}));
  // Clears only the recorded calls. Without it the events of earlier tests would count where
  // exactly one event is expected.
  vi.mocked(logEvent).mockClear();
});

/**
 * The form of the request ids for an oven. Hubs and cookers get nineDigits instead.
 */
const sixteenCharacters = expect.stringMatching(/^[0-9a-z]{16}$/);

test('a command to a hub is sent without estimated times of 0, and only the response to this command ends it', () => {
  const app = startAppWithAppliance({ ...hub, ...links.wifi });
  // The time of 0 must be missing from the data that is sent, while session_id stays.
  const data = { session_id: 's', estimated_cooking_time: 0 };
  app.dispatch(actions.deviceSetCommand({ deviceId: 'a', command: 'update-session', data, version: 'v2' }));
  expect(app.sent()[0]?.payload).toEqual({
    deviceId: 'a',
    version: 'v2',
    payload: { command: 'update-session', requestId: nineDigits, data: { session_id: 's' } },
  });
  // The first response has another request id, the second has the right id but comes from another
  // device. Neither may end the command.
  app.settle({ data: 1 }, 7);
  app.settle({ data: 1 }, app.lastId(), 'b');
  expect(app.of(actions.deviceSetCommandSuccess)).toEqual([]);
  app.settle({ data: { ok: 1 } });
  const requestId = app.lastId();
  expect(app.of(actions.deviceSetCommandSuccess)).toMatchObject([
    { payload: { requestId, data: { ok: 1 } }, meta: { deviceId: 'a', requestId } },
  ]);
});

// Over Bluetooth the values are always a list in these cases: a single object is wrapped, a list
// is kept as it is, and the fields of update are moved up beside the ids, so that condition stands
// next to session_id.
test.each([
  ['register-probe', { address: 'p' }, [{ address: 'p' }]],
  ['get-session-attributes', [{ session_id: 1 }, { session_id: 2 }], [{ session_id: 1 }, { session_id: 2 }]],
  [
    'update-notification/session',
    { session_id: 's', notification_id: 'n', update: { condition: 1 } },
    [{ session_id: 's', notification_id: 'n', condition: 1 }],
  ],
])('over Bluetooth the command %s sends %j as %j', (command, data, values) => {
  const app = startAppWithAppliance({ ...hub, ...links.bluetooth });
  // The request id of the caller is kept, while the version has no place in the Bluetooth message.
  app.dispatch(actions.deviceSetCommand({ deviceId: 'a', command, data, requestId: 7, version: 'v2' }));
  expect(app.sent().map(({ payload }) => payload)).toEqual([
    { deviceId: 'a', service: 'thermometer', requestId: 7, command, values },
  ]);
});

test('over Bluetooth alert rules are sent one by one, without a timeout', async () => {
  const app = startAppWithAppliance({ ...hub, ...links.bluetooth });
  const notifications = [{ notification_id: 1 }, { notification_id: 2 }];
  app.dispatch(
    actions.deviceSetCommand({
      deviceId: 'a',
      command: 'set-notification/cooking-state',
      data: { session_id: 's', notifications },
      requestId: 7,
    }),
  );
  app.settle({ data: {} }, 7);
  // The list of two rules becomes two commands, each with its own copy of session_id. The first
  // carries the caller's id 7, the second a new one, so that their responses can be told apart.
  expect(app.sent().map(({ payload }) => [payload.requestId, payload.values])).toEqual([
    [7, [{ session_id: 's', notification_id: 1 }]],
    [nineDigits, [{ session_id: 's', notification_id: 2 }]],
  ]);
  // The second rule is still unanswered here. Even after a minute that isn't a failure, unlike a
  // Wi-Fi command, which fails within 25 seconds in the next test.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.of(actions.deviceSetCommandFailed)).toEqual([]);
});

test('a command fails at once if there is no connection, and after a while if there is no response', async () => {
  const unreachable = startAppWithAppliance(hub);
  const command = { deviceId: 'a', requestId: 7, command: 'register-probe', data: {} };
  unreachable.dispatch(actions.deviceSetCommand(command));
  // The failure is already recorded, although the clock hasn't moved: without a link the app
  // doesn't wait for a timeout.
  expect(unreachable.sent()).toEqual([]);
  expect(unreachable.recorded(7)).toMatchObject({ loading: false, error: { code: 'connection-failed' } });
  expect(unreachable.of(actions.deviceSetCommandFailed)).toMatchObject([{ meta: { requestId: 7 } }]);

  const silent = startAppWithAppliance({ ...hub, ...links.wifi });
  silent.dispatch(actions.deviceSetCommand(command));
  await vi.advanceTimersByTimeAsync(25_000);
  const message = 'setCommand request timed out';
  // The failure is reported twice: as an action for those who listen, and in the state under the
  // request id for those who look it up.
  expect(silent.of(actions.deviceSetCommandFailed)).toMatchObject([{ payload: { message } }]);
  expect(silent.recorded(7)).toMatchObject({ error: { message } });
});

// The same settings take three forms. Over Wi-Fi a hub gets them nested under the name of the
// group, here audio. Over Bluetooth they are split into names and values that belong together by
// position: mute is 1 and volume is 3. For an oven the group becomes part of the command,
// display/update.
test.each([
  [
    'a hub on Wi-Fi',
    { ...hub, ...links.wifi },
    { mute: 1, volume: 3 },
    'audio',
    {
      deviceId: 'a',
      version: 'v2',
      payload: { command: 'update-system', requestId: nineDigits, data: { audio: { mute: 1, volume: 3 } } },
    },
  ],
  [
    'a hub on Bluetooth',
    { ...hub, ...links.bluetooth },
    { mute: 1, volume: 3 },
    'audio',
    { deviceId: 'a', requestId: nineDigits, updates: ['mute', 'volume'], values: [1, 3] },
  ],
  [
    'an oven',
    oven,
    { brightness: 80 },
    'display',
    {
      deviceId: 'a',
      version: 'v3',
      payload: { command: 'display/update', requestId: sixteenCharacters, data: { brightness: 80 } },
    },
  ],
] as const)('%s receives its settings', (_, device, payload, command, sent) => {
  const app = startAppWithAppliance(device);
  app.dispatch(actions.updateSystem({ deviceId: 'a', payload, command }));
  expect(app.sent().map((action) => action.payload)).toEqual([sent]);
  app.settle({ data: {} });
  expect(app.of(actions.updateSystemSuccess)).toHaveLength(1);
  // The array also fixes the number of calls, so a success is logged once and nothing else is
  // logged.
  expect(vi.mocked(logEvent).mock.calls).toMatchObject([
    ['device.settings.update_success', { device_id: 'a', screen_name: 'Settings' }],
  ]);
});

test('the record of a cooker shows new settings at once', () => {
  const app = startAppWithAppliance(cooker);
  app.dispatch(actions.updateSystem({ deviceId: 'a', payload: { temp_unit: 1 }, command: 'system' }));
  // The request id travels inside the values, as command, because a cooker gets its settings as a
  // bulk of setters.
  expect(app.of(actions.deviceSetBulk)[0]?.payload).toEqual({
    deviceId: 'a',
    setters: ['set_setting'],
    values: [{ temp_unit: 1, command: nineDigits }],
  });
  // No response has arrived yet. The comparison is exact, so the id in command must not end up in
  // the record.
  expect(app.getState().Device.uniqueDevices.a?.system).toEqual({ temp_unit: 1 });
});

// Only the first case is a success, since the wanted state is reached already. In the others the
// outcome is an error, but it is recorded just the same, so that whoever waits for request 7 isn't
// left with a loading state.
test.each([
  [
    'the hub uses it already',
    { ...hub, ...links.wifi, system: { language: 'en' } },
    'en',
    { data: { language: 'en' } },
  ],
  [
    'the hub doesn’t support it',
    { ...hub, ...links.wifi },
    'xx',
    { error: { message: 'Command not supported' } },
  ],
  ['the appliance is an oven', oven, 'en', { error: { message: 'Command not supported' } }],
  ['the hub is offline', hub, 'en', { error: { code: 'connection-failed' } }],
])('a language is not sent, and the outcome is recorded, if %s', (_, device, language, outcome) => {
  const app = startAppWithAppliance(device);
  app.dispatch(actions.updateSystem({ deviceId: 'a', payload: { language }, requestId: 7 }));
  expect(app.sent()).toEqual([]);
  expect(app.recorded(7)).toMatchObject({ loading: false, ...outcome });
});

test('the devices service receives a new name only after the appliance has accepted it', async () => {
  const app = startAppWithAppliance({ ...hub, ...links.wifi });
  app.dispatch(actions.setDeviceName({ deviceId: 'a', name: 'Pâté' }));
  // The success of another change doesn't count, so the name isn't sent to the devices service yet.
  app.dispatch(actions.updateSystemSuccess({ requestId: 7 }));
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).not.toHaveBeenCalled();
  // Only this response, to the rename itself, releases the request to the devices service.
  app.settle({ data: {} });
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).toHaveBeenCalledOnce();
  expect(fetched.mock.calls[0]?.[1]).toMatchObject({ method: 'PATCH', body: '{"name":"Pâté"}' });

  app.dispatch(actions.setDeviceName({ deviceId: 'a', name: 'Other' }));
  app.settle({ error: refusalError });
  expect(toasts.getShown()).toMatchObject({ text1: 'Failed to update', text2: 'Failed execution' });
  await vi.advanceTimersByTimeAsync(5000);
  // Still the single request from the first rename: the refused name never reaches the service,
  // not even later.
  expect(fetched).toHaveBeenCalledOnce();
});

test('an appliance that reports its new name is renamed, even if its response is lost', async () => {
  const app = startAppWithAppliance({ ...hub, ...links.wifi });
  // The toasts are shared by the tests of this file, so one from an earlier test could otherwise
  // be taken for an error of this rename.
  toasts.hide();
  app.dispatch(actions.setDeviceName({ deviceId: 'a', name: 'Stew' }));
  // The order matters: the report with the new name comes first and settles the matter, so the
  // timeout after it must neither show an error nor stop the request to the service.
  app.dispatch(actions.updateDevice({ deviceId: 'a', device: { device: { device_name: 'Stew' } } }));
  app.settle({ error: timeoutError });
  await vi.advanceTimersByTimeAsync(1);
  expect(toasts.getShown()).toBeUndefined();
  expect(fetched.mock.calls[0]?.[1]).toMatchObject({ method: 'PATCH', body: '{"name":"Stew"}' });
});

test('the latest name is sent to the devices service until that responds', async () => {
  const app = startAppWithAppliance({ ...hub, ...links.wifi });
  app.dispatch(authActionCreators.setUser({ user_id: 'U1' }));
  const rename = async (name: string) => {
    app.dispatch(actions.setDeviceName({ deviceId: 'a', name }));
    app.settle({ data: {} });
    // Two minutes leave room for repeated attempts, which fail or succeed depending on how fetch
    // is set at that time.
    await vi.advanceTimersByTimeAsync(120_000);
  };
  const failRequests = () => fetched.mockReset().mockRejectedValue(new TypeError('Failed to fetch'));
  // The reset also drops the calls recorded so far, so that the bodies below are only those sent
  // after the service has begun to respond.
  const answerRequests = () => fetched.mockReset().mockImplementation(async () => createRestResponse({}));
  const getSentBodies = () => fetched.mock.calls.map(([, { body }]) => body);
  failRequests();
  await rename('Pâté');
  answerRequests();
  await vi.advanceTimersByTimeAsync(600_000);
  // One body after ten minutes shows both that the name was sent again without a new action and
  // that the attempts stopped after the first response.
  expect(getSentBodies()).toEqual(['{"name":"Pâté"}']);

  failRequests();
  await rename('Soup');
  answerRequests();
  await rename('Stew');
  await vi.advanceTimersByTimeAsync(600_000);
  // Soup was still waiting to be sent when Stew was chosen. It must be dropped, or a late attempt
  // could overwrite the newer name.
  expect(getSentBodies()).toEqual(['{"name":"Stew"}']);
});

/** Requests a reset. The appliance must first report that it is online. */
async function reset(device: DeviceRecord, useBTOnly?: boolean) {
  const app = startAppWithAppliance(device);
  app.dispatch(actions.factoryReset({ deviceId: 'a', useBTOnly }));
  // Is also returned to the caller, because a cooker's reset asks for such a report a second time.
  const reportOnline = () => app.dispatch(wifi.notify({ deviceId: 'a', device: { is_wifi_connected: 1 } }));
  reportOnline();
  await vi.advanceTimersByTimeAsync(2000);
  // Collects both outcomes in one list, so that a test notices a reset that ends twice or in both
  // ways.
  const ended = () => app.of(actions.factoryResetSuccess, actions.factoryResetFailed);
  return { ...app, reportOnline, ended };
}

test.each([
  ['a hub on Wi-Fi', { ...hub, ...links.wifi }, 'factory-reset'],
  ['a hub on Bluetooth', { ...hub, ...links.bluetooth }, 'factory-reset'],
  ['an oven', { ...oven, is_bt_connected: 1 }, 'system/factory-reset'],
])('%s counts as reset once it has confirmed that', async (_, device, command) => {
  const getResetOutcome = async (outcome: object) => {
    const app = await reset(device);
    const { payload } = app.sent().at(-1) ?? {};
    // A Bluetooth message holds the command directly, a Wi-Fi message one level deeper. The last
    // message is taken because the check of the connection may have sent others before it.
    expect(payload?.command ?? payload?.payload.command).toBe(command);
    // A response with a foreign id comes first. If it ended the reset, the refusal in the second
    // run would go unnoticed.
    app.settle({ data: {} }, 7);
    app.settle(outcome);
    const [ended, ...others] = app.ended();
    expect(others).toEqual([]);
    expect(ended?.meta).toEqual({ deviceId: 'a' });
    return ended?.payload;
  };
  expect(await getResetOutcome({ data: {} })).toBe(true);
  expect(await getResetOutcome({ error: refusalError })).toMatchObject(refusalError);
});

test('a reset fails if its command couldn’t be sent', async () => {
  const app = await reset(oven);
  // The right request id with another device must not count. Only the failure for 'a' ends the
  // reset.
  app.dispatch(wifi.publishFailed({ deviceId: 'b', requestId: app.lastId() }));
  expect(app.ended()).toEqual([]);
  app.dispatch(wifi.publishFailed({ deviceId: 'a', requestId: app.lastId() }));
  // The reset has ended already, so this late timeout must not add a second outcome to the list.
  app.settle({ error: timeoutError });
  expect(app.ended()).toMatchObject([{ type: actions.factoryResetFailed.type }]);
});

test('a cooker can be reset over both connections, a dehydrator can’t be reset', async () => {
  const failed = [{ payload: { message: 'Failed to factoryReset' } }];
  expect((await reset({ device: { model_number: 'TP24-SQ-WIFI' } })).ended()).toMatchObject(failed);
  // Only Bluetooth is allowed here, but the cooker has no such link, so the reset fails although
  // Wi-Fi would be there.
  expect((await reset(cooker, true)).ended()).toMatchObject(failed);

  // Brings a fresh cooker to the point where the reset has been sent by way of the cloud. The id
  // is read from the bulk's values, as the cooker's answer or a failure to publish must name it.
  const resetByCloud = async () => {
    const app = await reset(cooker);
    const [bulk] = app.actions.filter(actions.deviceSetBulk.match);
    const { command } = (bulk?.payload.values[0] ?? {}) as { command?: number };
    expect(command).toEqual(nineDigits);
    return { ...app, command };
  };
  const unmoved = await resetByCloud();
  await vi.advanceTimersByTimeAsync(10_000);
  // The cooker may not have received the command. So the app asks it for a report, and the reset has failed if the
  // cooker is still online.
  expect(unmoved.ended()).toEqual([]);
  // A cooker that has really been reset would no longer be online, so this report is evidence that
  // nothing has happened.
  unmoved.reportOnline();
  await vi.advanceTimersByTimeAsync(2000);
  expect(unmoved.ended()).toMatchObject(failed);

  const refusing = await resetByCloud();
  // The refusal arrives inside an ordinary report, and is recognised by the id of the command.
  const last_command = { id: refusing.command, status: 3 };
  refusing.dispatch(wifi.notify({ deviceId: 'a', device: { last_command } }));
  // Without a translation key the user would read about the cooker's status, and always in English.
  const expectedRefusal = { code: 'request-failed', translationKey: 'errors:command.failed' };
  expect(refusing.ended()).toMatchObject([{ payload: expectedRefusal }]);

  const offline = await resetByCloud();
  // For a cooker the id in command also serves as the request id when publishing fails.
  offline.dispatch(wifi.publishFailed({ deviceId: 'a', requestId: offline.command }));
  expect(offline.ended()).toMatchObject(failed);

  const near = await reset({ ...cooker, is_bt_connected: 1 }, true);
  // The value is the text '1' and not a number.
  expect(near.sent()[0]?.payload).toMatchObject({ updates: ['factory_reset'], values: ['1'] });
  near.settle({ error: refusalError });
  expect(near.ended()).toMatchObject([{ payload: refusalError }]);

  const slow = await reset({ ...cooker, is_bt_connected: 1 }, true);
  // Over Bluetooth silence ends the reset as a timeout within five seconds, without the second
  // look that the cloud path takes after ten.
  await vi.advanceTimersByTimeAsync(5000);
  const expectedTimeout = { code: 'request-timed-out', translationKey: 'errors:requestTimedOut' };
  expect(slow.ended()).toMatchObject([{ payload: expectedTimeout }]);
});
