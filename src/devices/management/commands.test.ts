import { beforeEach, expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { wifiActionCreators as wifi } from '@/state/wifi/actions';
import { answerWith, holdClockAndFetch } from '@/testing/fetched';
import { toasts } from '@/ui/design/toast/toasts';
import { cooker, hub, links, nineDigits, openApp, oven, refusal, silence } from './testAppliance';

vi.mock('@/platform/analytics', { spy: true });

const fetched = holdClockAndFetch(1_000_000_000);
beforeEach(() => {
  fetched.mockImplementation(async () => answerWith({}));
  vi.mocked(logEvent).mockClear();
});

const sixteenCharacters = expect.stringMatching(/^[0-9a-z]{16}$/);

test('a hub’s command goes through the cloud without estimates of nothing, and its answer is its own', () => {
  const app = openApp({ ...hub, ...links.wifi });
  const data = { session_id: 's', estimated_cooking_time: 0 };
  app.dispatch(actions.deviceSetCommand({ deviceId: 'a', command: 'update-session', data, version: 'v2' }));
  expect(app.sent()[0]?.payload).toEqual({
    deviceId: 'a',
    version: 'v2',
    payload: { command: 'update-session', requestId: nineDigits, data: { session_id: 's' } },
  });
  app.settle({ data: 1 }, 7);
  app.settle({ data: 1 }, app.lastId(), 'b');
  expect(app.of(actions.deviceSetCommandSuccess)).toEqual([]);
  app.settle({ data: { ok: 1 } });
  const requestId = app.lastId();
  expect(app.of(actions.deviceSetCommandSuccess)).toMatchObject([
    { payload: { requestId, data: { ok: 1 } }, meta: { deviceId: 'a', requestId } },
  ]);
});

test.each([
  ['register-probe', { address: 'p' }, [{ address: 'p' }]],
  ['get-session-attributes', [{ session_id: 1 }, { session_id: 2 }], [{ session_id: 1 }, { session_id: 2 }]],
  [
    'update-notification/session',
    { session_id: 's', notification_id: 'n', update: { condition: 1 } },
    [{ session_id: 's', notification_id: 'n', condition: 1 }],
  ],
])('over Bluetooth %s carries %j as %j', (command, data, values) => {
  const app = openApp({ ...hub, ...links.bluetooth });
  app.dispatch(actions.deviceSetCommand({ deviceId: 'a', command, data, requestId: 7, version: 'v2' }));
  expect(app.sent().map(({ payload }) => payload)).toEqual([
    { deviceId: 'a', service: 'thermometer', requestId: 7, command, values },
  ]);
});

test('over Bluetooth alert rules go one by one, and nobody waits for them', async () => {
  const app = openApp({ ...hub, ...links.bluetooth });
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
  expect(app.sent().map(({ payload }) => [payload.requestId, payload.values])).toEqual([
    [7, [{ session_id: 's', notification_id: 1 }]],
    [nineDigits, [{ session_id: 's', notification_id: 2 }]],
  ]);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.of(actions.deviceSetCommandFailed)).toEqual([]);
});

test('a command that reaches nobody fails at once, one without an answer in the end', async () => {
  const unreachable = openApp(hub);
  const command = { deviceId: 'a', requestId: 7, command: 'register-probe', data: {} };
  unreachable.dispatch(actions.deviceSetCommand(command));
  expect(unreachable.sent()).toEqual([]);
  expect(unreachable.recorded(7)).toMatchObject({ loading: false, error: { code: 'connection-failed' } });
  expect(unreachable.of(actions.deviceSetCommandFailed)).toMatchObject([{ meta: { requestId: 7 } }]);

  const silent = openApp({ ...hub, ...links.wifi });
  silent.dispatch(actions.deviceSetCommand(command));
  await vi.advanceTimersByTimeAsync(25_000);
  const message = 'setCommand request timed out';
  expect(silent.of(actions.deviceSetCommandFailed)).toMatchObject([{ payload: { message } }]);
  expect(silent.recorded(7)).toMatchObject({ error: { message } });
});

test.each([
  [
    'a hub in the cloud',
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
] as const)('%s gets its settings', (_, device, payload, command, sent) => {
  const app = openApp(device);
  app.dispatch(actions.updateSystem({ deviceId: 'a', payload, command }));
  expect(app.sent().map((action) => action.payload)).toEqual([sent]);
  app.settle({ data: {} });
  expect(app.of(actions.updateSystemSuccess)).toHaveLength(1);
  expect(vi.mocked(logEvent).mock.calls).toMatchObject([
    ['device.settings.update_success', { device_id: 'a', screen_name: 'Settings' }],
  ]);
});

test('a cooker shows its new settings at once', () => {
  const app = openApp(cooker);
  app.dispatch(actions.updateSystem({ deviceId: 'a', payload: { temp_unit: 1 }, command: 'system' }));
  expect(app.of(actions.deviceSetBulk)[0]?.payload).toEqual({
    deviceId: 'a',
    setters: ['set_setting'],
    values: [{ temp_unit: 1, command: nineDigits }],
  });
  expect(app.getState().Device.uniqueDevices.a?.system).toEqual({ temp_unit: 1 });
});

test.each([
  ['the same', { ...hub, ...links.wifi, system: { language: 'en' } }, 'en', { data: { language: 'en' } }],
  ['an unknown', { ...hub, ...links.wifi }, 'xx', { error: { message: 'Command not supported' } }],
  ['any for an oven', oven, 'en', { error: { message: 'Command not supported' } }],
  ['any without a link', hub, 'en', { error: { code: 'connection-failed' } }],
])('%s language is not sent, and who waits is told', (_, device, language, outcome) => {
  const app = openApp(device);
  app.dispatch(actions.updateSystem({ deviceId: 'a', payload: { language }, requestId: 7 }));
  expect(app.sent()).toEqual([]);
  expect(app.recorded(7)).toMatchObject({ loading: false, ...outcome });
});

test('the devices service learns a name only when the appliance has it, and the user when it has not', async () => {
  const app = openApp({ ...hub, ...links.wifi });
  app.dispatch(actions.setDeviceName({ deviceId: 'a', name: 'Pâté' }));
  // Another change that succeeds meanwhile is none of its business.
  app.dispatch(actions.updateSystemSuccess({ requestId: 7 }));
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).not.toHaveBeenCalled();
  app.settle({ data: {} });
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).toHaveBeenCalledOnce();
  expect(fetched.mock.calls[0]?.[1]).toMatchObject({ method: 'PATCH', body: '{"name":"Pâté"}' });

  app.dispatch(actions.setDeviceName({ deviceId: 'a', name: 'Other' }));
  app.settle({ error: refusal });
  expect(toasts.getShown()).toMatchObject({ text1: 'Failed to update', text2: 'Failed execution' });
  await vi.advanceTimersByTimeAsync(5000);
  expect(fetched).toHaveBeenCalledOnce();
});

test('an appliance that reports its new name has it, even if its answer gets lost', async () => {
  const app = openApp({ ...hub, ...links.wifi });
  toasts.hide();
  app.dispatch(actions.setDeviceName({ deviceId: 'a', name: 'Stew' }));
  app.dispatch(actions.updateDevice({ deviceId: 'a', device: { device: { device_name: 'Stew' } } }));
  app.settle({ error: silence });
  await vi.advanceTimersByTimeAsync(1);
  expect(toasts.getShown()).toBeUndefined();
  expect(fetched.mock.calls[0]?.[1]).toMatchObject({ method: 'PATCH', body: '{"name":"Stew"}' });
});

test('the devices service is told the latest name until it has heard it', async () => {
  const app = openApp({ ...hub, ...links.wifi });
  app.dispatch(authActionCreators.setUser({ user_id: 'U1' }));
  const rename = async (name: string) => {
    app.dispatch(actions.setDeviceName({ deviceId: 'a', name }));
    app.settle({ data: {} });
    await vi.advanceTimersByTimeAsync(120_000);
  };
  const lose = () => fetched.mockReset().mockRejectedValue(new TypeError('Failed to fetch'));
  const hear = () => fetched.mockReset().mockImplementation(async () => answerWith({}));
  const told = () => fetched.mock.calls.map(([, { body }]) => body);
  lose();
  await rename('Pâté');
  hear();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(told()).toEqual(['{"name":"Pâté"}']);

  lose();
  await rename('Soup');
  hear();
  await rename('Stew');
  await vi.advanceTimersByTimeAsync(600_000);
  expect(told()).toEqual(['{"name":"Stew"}']);
});

/** Orders a reset, for which the appliance must first say how it is. */
async function reset(device: DeviceRecord, useBTOnly?: boolean) {
  const app = openApp(device);
  app.dispatch(actions.factoryReset({ deviceId: 'a', useBTOnly }));
  const say = () => app.dispatch(wifi.notify({ deviceId: 'a', device: { is_wifi_connected: 1 } }));
  say();
  await vi.advanceTimersByTimeAsync(2000);
  const ended = () => app.of(actions.factoryResetSuccess, actions.factoryResetFailed);
  return { ...app, say, ended };
}

test.each([
  ['a hub in the cloud', { ...hub, ...links.wifi }, 'factory-reset'],
  ['a hub on Bluetooth', { ...hub, ...links.bluetooth }, 'factory-reset'],
  ['an oven', { ...oven, is_bt_connected: 1 }, 'system/factory-reset'],
])('%s is reset when it says so', async (_, device, command) => {
  const settle = async (outcome: object) => {
    const app = await reset(device);
    const { payload } = app.sent().at(-1) ?? {};
    expect(payload?.command ?? payload?.payload.command).toBe(command);
    app.settle({ data: {} }, 7);
    app.settle(outcome);
    const [ended, ...others] = app.ended();
    expect(others).toEqual([]);
    expect(ended?.meta).toEqual({ deviceId: 'a' });
    return ended?.payload;
  };
  expect(await settle({ data: {} })).toBe(true);
  expect(await settle({ error: refusal })).toMatchObject(refusal);
});

test('an appliance is not reset by a command that never left the phone', async () => {
  const app = await reset(oven);
  app.dispatch(wifi.publishFailed({ deviceId: 'b', requestId: app.lastId() }));
  expect(app.ended()).toEqual([]);
  app.dispatch(wifi.publishFailed({ deviceId: 'a', requestId: app.lastId() }));
  app.settle({ error: silence });
  expect(app.ended()).toMatchObject([{ type: actions.factoryResetFailed.type }]);
});

test('a cooker is reset over both links, and a dehydrator never', async () => {
  const failed = [{ payload: { message: 'Failed to factoryReset' } }];
  expect((await reset({ device: { model_number: 'TP24-SQ-WIFI' } })).ended()).toMatchObject(failed);
  expect((await reset(cooker, true)).ended()).toMatchObject(failed);

  const resetByCloud = async () => {
    const app = await reset(cooker);
    const [bulk] = app.actions.filter(actions.deviceSetBulk.match);
    const { command } = (bulk?.payload.values[0] ?? {}) as { command?: number };
    expect(command).toEqual(nineDigits);
    return { ...app, command };
  };
  const unmoved = await resetByCloud();
  await vi.advanceTimersByTimeAsync(10_000);
  // It may not have heard the command, and is asked how it is.
  expect(unmoved.ended()).toEqual([]);
  unmoved.say();
  await vi.advanceTimersByTimeAsync(2000);
  expect(unmoved.ended()).toMatchObject(failed);

  const refusing = await resetByCloud();
  const last_command = { id: refusing.command, status: 3 };
  refusing.dispatch(wifi.notify({ deviceId: 'a', device: { last_command } }));
  // Without a key, people would read of the cooker's status, in English whatever their language.
  const refused = { code: 'request-failed', translationKey: 'errors:command.failed' };
  expect(refusing.ended()).toMatchObject([{ payload: refused }]);

  const offline = await resetByCloud();
  offline.dispatch(wifi.publishFailed({ deviceId: 'a', requestId: offline.command }));
  expect(offline.ended()).toMatchObject(failed);

  const near = await reset({ ...cooker, is_bt_connected: 1 }, true);
  expect(near.sent()[0]?.payload).toMatchObject({ updates: ['factory_reset'], values: ['1'] });
  near.settle({ error: refusal });
  expect(near.ended()).toMatchObject([{ payload: refusal }]);

  const slow = await reset({ ...cooker, is_bt_connected: 1 }, true);
  await vi.advanceTimersByTimeAsync(5000);
  const isLate = { code: 'request-timed-out', translationKey: 'errors:requestTimedOut' };
  expect(slow.ended()).toMatchObject([{ payload: isLate }]);
});
