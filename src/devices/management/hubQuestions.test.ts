import { beforeEach, expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { answerWith, holdClockAndFetch } from '@/testing/fetched';
import { hub, links, nineDigits, openApp, refusal, silence } from './testAppliance';

vi.mock('@/platform/analytics', { spy: true });

const fetched = holdClockAndFetch(1_000_000_000);
beforeEach(() => void vi.mocked(logEvent).mockClear());

const nearHub = { ...hub, ...links.bluetooth };
const cloudHub = { ...hub, ...links.wifi };

type App = ReturnType<typeof openApp>;

const askForSessions = (app: App, requestId?: number) =>
  app.dispatch(actions.getLatestSessionData({ deviceId: 'a', requestId }));
const sessionOutcomes = (app: App) =>
  app.of(actions.getLatestSessionDataSuccess, actions.getLatestSessionDataFailed);

test('a hub that never tells its sessions is asked five times, more and more patiently', async () => {
  const app = openApp(cloudHub);
  askForSessions(app, 7);
  const waits = [750, 1125, 1688, 2532, 3798];
  for (const [index, wait] of waits.entries()) {
    expect(app.sent()).toHaveLength(index + 1);
    // The link gives up an earlier attempt while a later one is under way.
    if (index === 3) app.settle({ error: silence });
    await vi.advanceTimersByTimeAsync(wait - 1);
    expect([app.sent().length, sessionOutcomes(app).length]).toEqual([index + 1, 0]);
    await vi.advanceTimersByTimeAsync(1);
  }
  const payload = { command: 'get-state/sessions', requestId: 7 };
  expect(app.sent().map((message) => message.payload)).toEqual(
    waits.map(() => ({ deviceId: 'a', version: 'v2', payload })),
  );
  expect(sessionOutcomes(app)).toMatchObject([
    {
      payload: { code: 'request-timed-out', message: 'Error: Timeout, please try again!' },
      meta: { deviceId: 'a', requestId: 7 },
    },
  ]);
});

const sessions = [{ session_id: 's', probe_address: 'p' }];

test('probes that are started together ask their hub once, and a refusal is no answer', () => {
  const app = openApp(cloudHub);
  for (const requestId of [1, 2, 3]) askForSessions(app, requestId);
  app.settle({ error: refusal });
  app.settle({ data: { sessions } });
  expect(app.sent()).toHaveLength(2);
  expect(sessionOutcomes(app)).toMatchObject(
    [1, 2, 3].map((requestId) => ({ payload: sessions, meta: { requestId } })),
  );
});

test('an answer holds for ten seconds, unless a cook starts or ends on the hub', async () => {
  const app = openApp(cloudHub);
  const ask = () => {
    const before = app.sent().length;
    askForSessions(app);
    const isAsked = app.sent().length > before;
    if (isAsked) app.settle({ data: { sessions } });
    return isAsked;
  };
  expect(ask()).toBe(true);
  await vi.advanceTimersByTimeAsync(3000);
  expect(ask()).toBe(false);
  await vi.advanceTimersByTimeAsync(8000);
  expect(ask()).toBe(true);

  app.dispatch(
    actions.deviceSetCommand({ deviceId: 'a', command: 'cancel-session', data: {}, requestId: 9 }),
  );
  expect(ask()).toBe(true);
  // The hub may have answered that before it ended the cook.
  app.settle({ data: {} }, 9);
  expect(ask()).toBe(true);
  expect(ask()).toBe(false);
});

test.each([
  [[{ status: 'fulfilled', update: 'session_probe_list', value: sessions }], sessions],
  [[], undefined],
])('over Bluetooth the sessions are read', (data, expected) => {
  const app = openApp(nearHub);
  askForSessions(app, 7);
  expect(app.sent().map(({ payload }) => payload)).toEqual([
    { deviceId: 'a', updates: ['session_probe_list'], requestId: 7, skipUpdate: true },
  ]);
  app.settle({ data });
  expect(sessionOutcomes(app)).toMatchObject([{ type: actions.getLatestSessionDataSuccess.type }]);
  expect(sessionOutcomes(app)[0]?.payload).toEqual(expected);
});

const fresh = { p: { address: 'p', time_stamp: 999_999 } };
const old = { p: { address: 'p', time_stamp: 999_998 } };
/** Noted before the phone's clock was set back by an hour. */
const early = { p: { address: 'p', time_stamp: 1_003_600 } };
const askForReadings = (app: App, address?: string) =>
  app.dispatch(actions.getLatestProbeData({ deviceId: 'a', address }));
const readingOutcomes = (app: App) =>
  app.of(actions.getLatestProbeDataSuccess, actions.getLatestProbeDataFailed).map(({ payload }) => payload);

test.each([
  ['one second old', cloudHub, fresh, 'p', false],
  ['two seconds old', cloudHub, old, 'p', true],
  ['still to come', cloudHub, early, 'p', true],
  ['of no probe in particular', cloudHub, fresh, undefined, true],
  ['old, but the hub is near', nearHub, old, 'p', false],
])('a reading that is %s', (_, device, probes, address, isAsked) => {
  const app = openApp(device, probes);
  askForReadings(app, address);
  expect(app.sent()).toHaveLength(isAsked ? 1 : 0);
  if (isAsked) app.settle({ data: {} });
  expect(readingOutcomes(app)).toEqual([true]);
});

test('a caller that asks for readings while a hub is being asked gets the answer for both', () => {
  const app = openApp(cloudHub, { ...fresh, q: { address: 'q' } });
  askForReadings(app, 'q');
  const first = app.lastId();
  askForReadings(app, 'p');
  app.settle({ error: refusal }, first);
  expect(readingOutcomes(app)).toEqual([]);
  app.settle({ data: {} });
  expect(readingOutcomes(app)).toEqual([true]);

  askForReadings(app);
  app.settle({ error: refusal });
  expect(readingOutcomes(app)).toEqual([true, refusal]);
});

test('a hub lists its docked probes over both links', () => {
  const sentBy = (device: DeviceRecord) => {
    const app = openApp(device);
    app.dispatch(actions.getProbeDockedList({ deviceId: 'a' }));
    return app.sent().map(({ payload }) => payload);
  };
  expect(sentBy(nearHub)).toEqual([{ deviceId: 'a', updates: ['docked_list'] }]);
  expect(sentBy(cloudHub)).toMatchObject([
    { payload: { command: 'get-state/probes', requestId: nineDigits } },
  ]);
  expect(sentBy(hub)).toEqual([]);
});

const requests = () => fetched.mock.calls.map(([url, { method, body }]) => [method, String(url), body]);

test('a probe belongs to the user once its hub has taken it', async () => {
  fetched.mockImplementation(async () => answerWith({ probe_id: 'id' }));
  const app = openApp(nearHub, { p: { address: 'p', serial_number: '0042' } });
  const register = (requestId: number) =>
    app.dispatch(actions.registerProbe({ deviceId: 'a', modelNumber: 'm', address: 'p', requestId }));
  register(7);
  app.settle({ error: refusal });
  await vi.advanceTimersByTimeAsync(1);
  expect(fetched).not.toHaveBeenCalled();
  register(8);
  app.settle({ data: {} });
  await vi.advanceTimersByTimeAsync(1);
  expect(requests()).toEqual([
    ['POST', expect.stringMatching(/probes-register$/), '{"serial_number":"0042"}'],
  ]);
  const probe = { address: 'p', device_id: 'a', model_number: 'm' };
  expect(vi.mocked(logEvent).mock.calls).toEqual([
    ['accessory.registered_failed', { ...probe, error: 'Failed execution' }],
    ['accessory.registered_success', probe],
  ]);
});

test('a probe that its hub reports as registered is the user’s, also when the hub’s answer is lost', async () => {
  fetched.mockImplementation(async () => answerWith({ probe_id: 'id' }));
  const app = openApp(nearHub, { p: { address: 'p', serial_number: '0042' } });
  app.dispatch(actions.registerProbe({ deviceId: 'a', address: 'p', requestId: 7 }));
  app.dispatch(actions.updateProbe({ probeAddress: 'p', probe: { registered: 1 } }));
  app.settle({ error: refusal });
  await vi.advanceTimersByTimeAsync(1);
  expect(requests()).toHaveLength(1);
});

test('a probe that its hub has taken becomes the user’s as soon as the devices service is back', async () => {
  fetched.mockRejectedValue(new TypeError('Failed to fetch'));
  const app = openApp(nearHub, { p: { address: 'p', serial_number: '0042' } });
  app.dispatch(authActionCreators.setUser({ user_id: 'U1' }));
  app.dispatch(actions.registerProbe({ deviceId: 'a', address: 'p', requestId: 7 }));
  app.settle({ data: {} });
  await vi.advanceTimersByTimeAsync(120_000);
  fetched.mockReset().mockImplementation(async () => answerWith({}));
  await vi.advanceTimersByTimeAsync(600_000);
  expect(requests()).toEqual([
    ['POST', expect.stringMatching(/probes-register$/), '{"serial_number":"0042"}'],
  ]);
});

test('a probe without an id is found by its serial number to be renamed', async () => {
  fetched.mockImplementation(async () => answerWith([{ probe_id: 'id' }]));
  const app = openApp(nearHub, { p: { address: 'p', serial_number: '0042' } });
  const rename = async () => {
    app.dispatch(actions.updateProbeName({ deviceId: 'a', address: 'p', name: 'Rôti', requestId: 7 }));
    app.settle({ data: {} });
    await vi.advanceTimersByTimeAsync(1);
  };
  await rename();
  expect(requests()).toEqual([
    ['GET', expect.stringMatching(/probes\?serial_number=0042$/), undefined],
    ['PATCH', expect.stringMatching(/probes\/id$/), '{"name":"Rôti"}'],
  ]);
  fetched.mockClear().mockImplementation(async () => answerWith([]));
  await rename();
  expect(fetched).toHaveBeenCalledOnce();
});

test('a probe is stored under the app’s names', async () => {
  fetched.mockImplementation(async () => answerWith({ probe_id: 'id', probe_number: 2, probe_color: 'red' }));
  const app = openApp(hub);
  app.dispatch(actions.getProbeByAddress('p'));
  await vi.advanceTimersByTimeAsync(1);
  expect(getStore().getState().Device.accessories.probes).toEqual({
    p: { probe_id: 'id', number: 2, color: 'red' },
  });
});
