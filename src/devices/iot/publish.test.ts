import type { Saga } from 'redux-saga';
import { takeEvery } from 'typed-redux-saga';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OPERATING_COMMAND, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { Errors } from '@/base/errors';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { hubProtocol } from '@/devices/protocol/hubProtocol';
import { ovenProtocol } from '@/devices/protocol/ovenProtocol';
import { monotonicClock } from '@/platform/monotonicClock';
import { getStore } from '@/state/access/store';
import { commandCenterActionCreators } from '@/state/commandCenter/actions';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators as actions } from '@/state/wifi/actions';
import { startTestStore } from '@/testing/testStore';
import { publish } from './publish';
import { iotSession } from './session';

const logEvent = vi.hoisted(() => vi.fn());
vi.mock('@/platform/analytics', () => ({ logEvent, setUserAttribute: vi.fn() }));
vi.mock('@/platform/identity', () => ({ authService: {} }));

const send = vi.spyOn(iotSession, 'publish');
const currentUser = vi.spyOn(iotSession, 'currentUser');

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  send.mockResolvedValue();
  currentUser.mockResolvedValue({ identityId: 'us-east-1:ann' });
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
});

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const topics = () => send.mock.calls.map(([topic]) => topic);

function* publisher() {
  yield* takeEvery(actions.publish, publish);
}

function start(families: Saga[] = [publisher]) {
  const app = startTestStore({
    families,
    state: {
      Auth: { user: { user_id: 'ann', cognito_id: 'us-east-1:ann' } },
      UserClient: { clientId: 'phone' },
      Device: {
        uniqueDevices: {
          hub: { is_wifi_connected: 1, device: { model_number: 'TV12-4D-HUB', manifest_version: '1.1.0' } },
          cooker: { device: { model_number: 'TP21-6-WIFI' } },
        },
      },
    },
  });
  const outcomes = () =>
    app.actions.filter(({ type }) => type === 'DEVICE_REQUEST_NOTIFY').map(({ payload }) => payload);
  const answer = (deviceId: string, requestId: string | number, code: number, data?: object) =>
    app.dispatch(actions.notify({ deviceId, status: { code, requestId, data } }));
  const count = (type: string) => app.actions.filter((action) => action.type === type).length;
  return { ...app, outcomes, answer, count };
}

const command = (data?: object) =>
  actions.publish({
    deviceId: 'hub',
    version: 'v2',
    payload: { command: 'update-system', requestId: 7, data },
  });

test('a cooker gets one message for each setting, in order', async () => {
  const { dispatch } = start();
  const payload = { updates: ['set_setting', 'cook'], values: [{ volume: 3 }, { command: 5 }] };
  dispatch(actions.publish({ deviceId: 'cooker', version: 'v1', payload }));
  await pass(499);
  expect(topics()).toEqual([]);
  await pass(1);
  expect(send.mock.calls.map(([topic, body]) => [topic, body])).toEqual([
    ['cooker/cmd/set_setting', { volume: 3, command: expect.any(Number) }],
    ['cooker/cmd/cook', { command: 5 }],
  ]);
});

test.each([
  ['with what was sent', { config: {} }, 0, { data: { config: {} }, error: null }],
  ['with what the hub says', undefined, 0, { data: { ok: 1 }, error: null }],
  ['refused', undefined, -3, { data: null, error: { code: -3 } }],
])('a hub’s answer counts though the sending isn’t over: %s', async (_case, data, code, outcome) => {
  const { dispatch, outcomes, answer } = start();
  send.mockReturnValue(new Promise(() => {}));
  dispatch(command(data));
  await pass(500);
  answer('hub', 8, 0);
  answer('oven', 7, 0);
  expect(outcomes()).toEqual([]);
  answer('hub', 7, code, { ok: 1 });
  expect(outcomes()).toMatchObject([{ requestId: 7, ...outcome }]);
});

test('an appliance that doesn’t answer in time has failed, whatever comes later', async () => {
  const { dispatch, outcomes, answer } = start();
  dispatch(command());
  await pass(23_999);
  expect(outcomes()).toEqual([]);
  await pass(1);
  answer('hub', 7, 0);
  expect(outcomes()).toMatchObject([{ error: { code: 'request-timed-out' } }]);
});

test.each([
  ['in time', 4999, 2],
  ['too late', 5000, 1],
])(
  'a message that couldn’t go out goes once more when the link comes back %s',
  async (_case, after, times) => {
    const { dispatch, count } = start();
    send.mockRejectedValue(new Error('No connection'));
    dispatch(command());
    await pass(500);
    expect(count('WIFI_CONNECT_CLIENT')).toBe(1);
    await pass(after);
    dispatch(actions.connectClientSuccess());
    await pass(20_000);
    const ids = send.mock.calls.map(([, body]) => (body as { request_id: number }).request_id);
    expect(ids).toEqual(Array(times).fill(7));
    expect(count('WIFI_CONNECT_CLIENT')).toBe(1);
    const failure = { device_id: 'hub', error: 'No connection', version: 'v2' };
    expect(logEvent.mock.calls).toEqual(Array(times).fill(['client.wifi.publish_failed', failure]));
  },
);

test('a cooker’s command that has failed is not carried out after that', async () => {
  const { dispatch, count } = start();
  const ends: unknown[] = [];
  send.mockImplementation(async (_topic, _message, _limitMs, sendBy = 0) => {
    const isFirst = ends.length === 0;
    ends.push(isFirst ? 'No connection' : monotonicClock.now() < sendBy);
    if (isFirst) throw new Error('No connection');
    if (monotonicClock.now() >= sendBy) throw Errors.RequestTimedOut();
  });
  const { START, CANCEL } = OPERATING_COMMAND;
  for (const [action, after, isSent, setBackMs] of [
    [START, 2499, true, 0],
    [START, 2500, false, 0],
    // The phone's clock was set back meanwhile.
    [START, 2500, false, 3_600_000],
    // Somebody waits for the end, and the pot heats on.
    [CANCEL, 4900, true, 0],
  ] as const) {
    ends.length = 0;
    const payload = { updates: ['set_operation'], values: [{ command: 5, action }] };
    dispatch(actions.publish({ deviceId: 'cooker', version: 'v1', payload }));
    vi.setSystemTime(Date.now() - setBackMs);
    await pass(500 + after);
    dispatch(actions.connectClientSuccess());
    await pass(1);
    expect(ends).toEqual(['No connection', isSent]);
  }
  expect(count('WIFI_PUBLISH_FAILED')).toBe(2);
});

const enveloped = (command: string) =>
  ({ deviceId: 'oven', version: 'v3', payload: { command, requestId: 'a' } }) as const;
const endPot = {
  deviceId: 'cooker',
  version: 'v1',
  payload: { updates: ['set_operation'], values: [{ command: 5, action: OPERATING_COMMAND.CANCEL }] },
} as const;

test.each([
  ['an end', enveloped('cooking-session/cancel'), [], 2],
  ['added time', enveloped('cooking-session/add-time'), [], 1],
  ['an added alert', enveloped('set-notification/session'), [], 1],
  ['the end of a pot’s cook', endPot, ['stew', 'stew'], 2],
  ['the end of a pot’s cook that the phone had not heard of', endPot, ['', 'stew'], 2],
  ['the end of a pot’s cook that has made way for another', endPot, ['stew', 'soup'], 1],
])('what got lost with its connection goes out again where that does no harm: %s', async (...row) => {
  const [, order, [before = '', after = ''], times] = row;
  const { dispatch, count } = start();
  const report = (session_id: string) => {
    const state = { operating_state: OPERATING_STATE.COOKING, session_id };
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'cooker', device: { state } }));
  };
  report(before);
  send.mockRejectedValueOnce(Errors.RequestFailed());
  dispatch(actions.publish(order as never));
  await pass(500);
  report(after);
  dispatch(actions.connectClientSuccess());
  await pass(1);
  expect([send.mock.calls.length, count('WIFI_PUBLISH_FAILED')]).toEqual([times, 0]);
});

const heat = (target_cavity_temp: number) => ({ method_id: 'one', settings: { target_cavity_temp } });

test.each<[string, [string, object?], [string, object?], again: object[]]>([
  ['a start after the end', ['start'], ['cancel'], []],
  ['an end after the start', ['cancel'], ['start'], []],
  ['an end that is pressed again', ['cancel'], ['cancel'], [{}]],
  ['a heat that has changed since', ['update', heat(375)], ['update', heat(400)], [heat(400)]],
  [
    'the heat of another method',
    ['update', heat(375)],
    ['update', { ...heat(400), method_id: 'two' }],
    [heat(375)],
  ],
])('a lost order goes out again only as it is meant by now: %s', async (_case, first, second, again) => {
  const { dispatch } = start();
  send.mockRejectedValueOnce(Errors.RequestFailed());
  for (const [name, data] of [first, second]) {
    const payload = { command: `cooking-session/${name}`, data: { session_id: 'pie', ...data } };
    dispatch(actions.publish({ deviceId: 'oven', version: 'v3', payload }));
    await pass(1000);
  }
  dispatch(actions.connectClientSuccess());
  await pass(1);
  const sent = send.mock.calls.slice(2).map(([, body]) => (body as { data: object }).data);
  expect(sent).toEqual(again.map((data) => ({ session_id: 'pie', ...data })));
});

test('an end that has failed long ago doesn’t go out again, though nobody remembers its outcome', async () => {
  const { dispatch } = start();
  const record = (id: string | number, loading: boolean) => {
    const status = { loading, data: null, error: undefined };
    dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId: `${id}_oven`, status }));
  };
  record('a', true);
  send.mockImplementationOnce(async () => {
    record('a', false);
    for (let id = 0; id < 200; id++) record(id, false);
    throw Errors.RequestFailed();
  });
  dispatch(actions.publish(enveloped('cooking-session/cancel')));
  await pass(500);
  dispatch(actions.connectClientSuccess());
  await pass(1);
  expect(send).toHaveBeenCalledOnce();
});

test('an end that can’t go out hasn’t failed while the one before it may come through', async () => {
  const { dispatch, count } = start();
  send.mockRejectedValue(Errors.ConnectionFailed());
  send.mockRejectedValueOnce(Errors.RequestFailed());
  for (const requestId of ['a', 'b']) {
    const payload = { command: 'cooking-session/cancel', requestId, data: { session_id: 'pie' } };
    dispatch(actions.publish({ deviceId: 'oven', version: 'v3', payload }));
    await pass(1000);
  }
  send.mockReturnValueOnce(new Promise(() => {}));
  dispatch(actions.connectClientSuccess());
  await pass(1);
  expect([send.mock.calls.length, count('WIFI_PUBLISH_FAILED')]).toEqual([4, 0]);
});

test('an oven’s late answer is no failure: its protocol alone says how a cook’s command ended', async () => {
  const { outcomes, answer } = start([
    publisher,
    function* cook() {
      const action = CookingSessionCommand.pauseCook;
      yield* ovenProtocol.request({ deviceId: 'oven', action, requestId: 'a', payload: { sessionId: 's' } });
    },
  ]);
  await pass(7500);
  expect([topics().length, outcomes()]).toEqual([1, []]);
  answer('oven', 'a', 0, {});
  await pass(20_000);
  expect(outcomes()).toMatchObject([{ requestId: 'a', error: null }]);
});

test.each([
  ['answers', 0, 0, { data: { session_id: 's' }, error: null }],
  ['refuses', 0, -5, { data: null, error: { code: -5 } }],
  ['says nothing', 23_500, 0, { data: null, error: { code: 'request-timed-out' } }],
])(
  'a hub’s cook command is recorded as sent and once more when the hub %s',
  async (_case, after, code, end) => {
    const { actions: all, answer } = start([
      publisher,
      function* cook() {
        const action = CookingSessionCommand.cancelCook;
        yield* hubProtocol.request({ deviceId: 'hub', action, requestId: 7, payload: { sessionId: 's' } });
      },
    ]);
    const records = () =>
      all
        .filter(commandCenterActionCreators.addDeviceCommandResponse.match)
        .map(({ payload }) => payload.status);
    await pass(500 + after);
    answer('hub', 7, code);
    expect(records()).toMatchObject([{ loading: true }, { loading: false, ...end }]);
  },
);

test('a cook that its hub has shown began, though no answer comes and many orders have followed', async () => {
  const { dispatch, outcomes } = start([
    publisher,
    function* cook() {
      const action = CookingSessionCommand.startCook;
      yield* hubProtocol.request({ deviceId: 'hub', action, requestId: 7, payload: { session_id: 's' } });
    },
  ]);
  await pass(1000);
  dispatch(processActionCreators.notify({ deviceId: 'hub', session: { session_id: 's' } }));
  for (let id = 0; id < 300; id += 1) {
    const status = { loading: false, data: {}, error: null };
    dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId: `${id}_oven`, status }));
  }
  await pass(30_000);
  expect(outcomes()).toMatchObject([{ requestId: 7, error: null }]);
});

test('an oven’s setting has no protocol that waits for it, and is recorded here', async () => {
  const { dispatch, answer } = start();
  const payload = { command: 'system/update', requestId: 'b', data: { temp_unit: 1 } };
  dispatch(actions.publish({ deviceId: 'oven', version: 'v3', payload }));
  await pass(500);
  answer('oven', 'b', 0);
  const record = deviceCommandResponseSelector(getStore().getState(), { requestId: 'b', deviceId: 'oven' });
  expect(record).toMatchObject({ loading: false, data: { temp_unit: 1 } });
});

test('without an identity the link is renewed, and the command goes out meanwhile', async () => {
  const { dispatch, count } = start();
  currentUser.mockRejectedValue(new Error('Nobody'));
  dispatch(command());
  await pass(500);
  expect([count('WIFI_CONNECT_CLIENT'), topics().length]).toEqual([1, 1]);
});
