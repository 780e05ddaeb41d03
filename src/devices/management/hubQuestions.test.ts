/*
 * Checks how the app questions a hub about its cooks, readings and docked probes, and how it
 * registers, renames and looks up probes through the devices service. Each test starts an app with
 * a hub on Bluetooth, on the cloud or on neither, dispatches a request, and plays the hub with
 * `settle`. It then compares the messages sent, the outcome actions and the REST calls. The clock
 * is fake, so retries and the age of an answer depend only on how far a test advances it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { logEvent } from '@/platform/analytics';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { createRestResponse, mockClockAndFetch } from '@/testing/mockClockAndFetch';
import { hub, links, nineDigits, refusalError, startAppWithAppliance, timeoutError } from './testAppliance';

vi.mock('@/platform/analytics', { spy: true });

/**
 * In milliseconds, while the probes' `time_stamp` counts seconds: the tests begin at second
 * 1,000,000.
 */
const fetched = mockClockAndFetch(1_000_000_000);
// `void` keeps the mock from being returned, as Vitest would run it as cleanup.
beforeEach(() => void vi.mocked(logEvent).mockClear());

const nearHub = { ...hub, ...links.bluetooth };
const cloudHub = { ...hub, ...links.wifi };

type App = ReturnType<typeof startAppWithAppliance>;

const requestSessions = (app: App, requestId?: number) =>
  app.dispatch(actions.getLatestSessionData({ deviceId: 'a', requestId }));
const sessionOutcomes = (app: App) =>
  app.of(actions.getLatestSessionDataSuccess, actions.getLatestSessionDataFailed);

test("a hub that doesn't report its cooks is asked five times, at growing intervals", async () => {
  const app = startAppWithAppliance(cloudHub);
  requestSessions(app, 7);
  // Each wait is 1.5 times the one before, rounded: 750, 1125, 1687.5 → 1688, 2532, 3798. Together
  // they make 9893 ms, after which the request fails instead of being sent a sixth time.
  const waits = [750, 1125, 1688, 2532, 3798];
  for (const [index, wait] of waits.entries()) {
    expect(app.sent()).toHaveLength(index + 1);
    // An earlier attempt times out while a later one is running. This must not end the later one.
    if (index === 3) app.settle({ error: timeoutError });
    // Stops 1 ms short of the wait to show that nothing is sent or decided early; the last
    // millisecond then brings the next attempt or, after the fifth, the failure.
    await vi.advanceTimersByTimeAsync(wait - 1);
    expect([app.sent().length, sessionOutcomes(app).length]).toEqual([index + 1, 0]);
    await vi.advanceTimersByTimeAsync(1);
  }
  const payload = { command: 'get-state/sessions', requestId: 7 };
  // All five attempts carry the id of the original request, so an answer can't be matched to one
  // attempt by its id.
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

// The first message serves all three requests. Its refusal leads to one repeat, not three, and the
// answer to that is given out under each request's own id.
test("simultaneous requests for a hub's cooks are sent once, and repeated after a refusal", () => {
  const app = startAppWithAppliance(cloudHub);
  for (const requestId of [1, 2, 3]) requestSessions(app, requestId);
  app.settle({ error: refusalError });
  app.settle({ data: { sessions } });
  expect(app.sent()).toHaveLength(2);
  expect(sessionOutcomes(app)).toMatchObject(
    [1, 2, 3].map((requestId) => ({ payload: sessions, meta: { requestId } })),
  );
});

test('a hub’s answer is used for ten seconds, unless a cook starts or ends on the hub', async () => {
  const app = startAppWithAppliance(cloudHub);
  // Tells whether a request reaches the hub or is met from the last answer. It compares the count
  // before and after, so messages sent earlier, such as the cancel command, don't matter. A
  // request that was sent is answered at once, which renews the stored answer.
  const triggersRequest = () => {
    const before = app.sent().length;
    requestSessions(app);
    const isRequestSent = app.sent().length > before;
    if (isRequestSent) app.settle({ data: { sessions } });
    return isRequestSent;
  };
  expect(triggersRequest()).toBe(true);
  await vi.advanceTimersByTimeAsync(3000);
  expect(triggersRequest()).toBe(false);
  // The answer is now 3 + 8 = 11 seconds old. Its reuse at 3 seconds must not have extended its
  // life, or it would count as only 8 seconds old here.
  await vi.advanceTimersByTimeAsync(8000);
  expect(triggersRequest()).toBe(true);

  // The clock stands still from here on, so the answer just received is not too old: only the
  // command can make the app ask again.
  app.dispatch(
    actions.deviceSetCommand({ deviceId: 'a', command: 'cancel-session', data: {}, requestId: 9 }),
  );
  expect(triggersRequest()).toBe(true);
  // The hub is queried again, because its last response may be from before the cook ended.
  app.settle({ data: {} }, 9);
  expect(triggersRequest()).toBe(true);
  // The end of the cook discards the stored answer once; the one fetched after it is reused as
  // usual.
  expect(triggersRequest()).toBe(false);
});

test.each([
  [[{ status: 'fulfilled', update: 'session_probe_list', value: sessions }], sessions],
  [[], undefined],
])("over Bluetooth the app reads the hub's list of cooks", (data, expected) => {
  // An empty result still counts as success, but with an undefined payload rather than an empty
  // list.
  const app = startAppWithAppliance(nearHub);
  requestSessions(app, 7);
  expect(app.sent().map(({ payload }) => payload)).toEqual([
    { deviceId: 'a', updates: ['session_probe_list'], requestId: 7, skipUpdate: true },
  ]);
  app.settle({ data });
  expect(sessionOutcomes(app)).toMatchObject([{ type: actions.getLatestSessionDataSuccess.type }]);
  expect(sessionOutcomes(app)[0]?.payload).toEqual(expected);
});

/**
 * Against a clock at second 1,000,000, this reading is one second old and the next is two, which
 * is the limit between using a reading and asking for a new one.
 */
const fresh = { p: { address: 'p', time_stamp: 999_999 } };
const old = { p: { address: 'p', time_stamp: 999_998 } };
/** A reading from before the phone's clock was set back by an hour. */
const early = { p: { address: 'p', time_stamp: 1_003_600 } };
const requestReadings = (app: App, address?: string) =>
  app.dispatch(actions.getLatestProbeData({ deviceId: 'a', address }));
const readingOutcomes = (app: App) =>
  app.of(actions.getLatestProbeDataSuccess, actions.getLatestProbeDataFailed).map(({ payload }) => payload);

test.each([
  ['the last reading is one second old', cloudHub, fresh, 'p', false],
  ['the last reading is two seconds old', cloudHub, old, 'p', true],
  ['the last reading is in the future', cloudHub, early, 'p', true],
  ['no probe is specified', cloudHub, fresh, undefined, true],
  ['the last reading is old, but the hub is on Bluetooth', nearHub, old, 'p', false],
])(
  'the hub is asked for a new reading only if necessary: %s',
  (_, device, probes, address, isRequestExpected) => {
    const app = startAppWithAppliance(device, probes);
    requestReadings(app, address);
    expect(app.sent()).toHaveLength(isRequestExpected ? 1 : 0);
    if (isRequestExpected) app.settle({ data: {} });
    // The outcome is a success either way, so whoever waits for it needn't know whether the hub
    // was asked.
    expect(readingOutcomes(app)).toEqual([true]);
  },
);

test('a new request for readings replaces the running one, and its answer counts for both', () => {
  // `q` has no reading, so its request is sent. The reading of `p` is fresh, yet its request
  // doesn't succeed at once while the other is running.
  const app = startAppWithAppliance(cloudHub, { ...fresh, q: { address: 'q' } });
  requestReadings(app, 'q');
  const first = app.lastId();
  requestReadings(app, 'p');
  // The refusal belongs to the replaced request, so it must not end the wait.
  app.settle({ error: refusalError }, first);
  expect(readingOutcomes(app)).toEqual([]);
  app.settle({ data: {} });
  expect(readingOutcomes(app)).toEqual([true]);

  requestReadings(app);
  app.settle({ error: refusalError });
  expect(readingOutcomes(app)).toEqual([true, refusalError]);
});

test('the docked probes of a hub can be requested over both connections', () => {
  const sentBy = (device: DeviceRecord) => {
    const app = startAppWithAppliance(device);
    app.dispatch(actions.getProbeDockedList({ deviceId: 'a' }));
    return app.sent().map(({ payload }) => payload);
  };
  expect(sentBy(nearHub)).toEqual([{ deviceId: 'a', updates: ['docked_list'] }]);
  expect(sentBy(cloudHub)).toMatchObject([
    { payload: { command: 'get-state/probes', requestId: nineDigits } },
  ]);
  // Without a link there is no way to ask, and nothing is sent.
  expect(sentBy(hub)).toEqual([]);
});

const requests = () => fetched.mock.calls.map(([url, { method, body }]) => [method, String(url), body]);

test('a probe is registered to the user once its hub has accepted it', async () => {
  fetched.mockImplementation(async () => createRestResponse({ probe_id: 'id' }));
  const app = startAppWithAppliance(nearHub, { p: { address: 'p', serial_number: '0042' } });
  const register = (requestId: number) =>
    app.dispatch(actions.registerProbe({ deviceId: 'a', modelNumber: 'm', address: 'p', requestId }));
  register(7);
  // After a refusal by the hub the devices service must not hear of the probe; only the second
  // attempt, with id 8, leads to a POST.
  app.settle({ error: refusalError });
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

test('a probe that its hub reports as registered is the user’s, even if the response is lost', async () => {
  fetched.mockImplementation(async () => createRestResponse({ probe_id: 'id' }));
  const app = startAppWithAppliance(nearHub, { p: { address: 'p', serial_number: '0042' } });
  app.dispatch(actions.registerProbe({ deviceId: 'a', address: 'p', requestId: 7 }));
  // The hub's own report arrives before the refusal and outweighs it: the service is still called.
  app.dispatch(actions.updateProbe({ probeAddress: 'p', probe: { registered: 1 } }));
  app.settle({ error: refusalError });
  await vi.advanceTimersByTimeAsync(1);
  expect(requests()).toHaveLength(1);
});

test('a probe that its hub has accepted is registered as soon as the devices service is back', async () => {
  fetched.mockRejectedValue(new TypeError('Failed to fetch'));
  const app = startAppWithAppliance(nearHub, { p: { address: 'p', serial_number: '0042' } });
  app.dispatch(authActionCreators.setUser({ user_id: 'U1' }));
  app.dispatch(actions.registerProbe({ deviceId: 'a', address: 'p', requestId: 7 }));
  app.settle({ data: {} });
  await vi.advanceTimersByTimeAsync(120_000);
  // `mockReset` drops the recorded calls along with the failure, so the check below counts only
  // what is sent once the service answers. One POST in the next ten minutes shows that the
  // registration is retried, and not repeated after it succeeds.
  fetched.mockReset().mockImplementation(async () => createRestResponse({}));
  await vi.advanceTimersByTimeAsync(600_000);
  expect(requests()).toEqual([
    ['POST', expect.stringMatching(/probes-register$/), '{"serial_number":"0042"}'],
  ]);
});

test('a probe without an id is looked up by its serial number before it is renamed', async () => {
  fetched.mockImplementation(async () => createRestResponse([{ probe_id: 'id' }]));
  const app = startAppWithAppliance(nearHub, { p: { address: 'p', serial_number: '0042' } });
  const rename = async () => {
    app.dispatch(actions.updateProbeName({ deviceId: 'a', address: 'p', name: 'Rôti', requestId: 7 }));
    app.settle({ data: {} });
    await vi.advanceTimersByTimeAsync(1);
  };
  await rename();
  // The `id` in the PATCH address comes from the answer to the lookup, so the order of the two
  // calls matters.
  expect(requests()).toEqual([
    ['GET', expect.stringMatching(/probes\?serial_number=0042$/), undefined],
    ['PATCH', expect.stringMatching(/probes\/id$/), '{"name":"Rôti"}'],
  ]);
  // The service now finds no probe, and a single call is expected instead of the pair above.
  fetched.mockClear().mockImplementation(async () => createRestResponse([]));
  await rename();
  expect(fetched).toHaveBeenCalledOnce();
});

test('the record of a probe uses the app’s field names', async () => {
  fetched.mockImplementation(async () =>
    createRestResponse({ probe_id: 'id', probe_number: 2, probe_color: 'red' }),
  );
  const app = startAppWithAppliance(hub);
  app.dispatch(actions.getProbeByAddress('p'));
  await vi.advanceTimersByTimeAsync(1);
  // `probe_number` and `probe_color` lose their prefix while `probe_id` keeps it. The whole map is
  // compared, so a leftover field under its old name would fail the test.
  expect(getStore().getState().Device.accessories.probes).toEqual({
    p: { probe_id: 'id', number: 2, color: 'red' },
  });
});
