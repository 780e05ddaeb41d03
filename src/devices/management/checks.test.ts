/*
 * Drives deviceRootSaga with a fake clock and a mocked fetch to check what the app concludes about
 * an appliance's connection, registration, firmware updates and catalogue. A test starts an app
 * with one appliance, stored under the id 'a', dispatches actions, plays the appliance's part with
 * settle or a Wi-Fi report, and then reads the dispatched actions, the stored record or the
 * requests. Time moves only when a test advances it, so the delays and limits are exact to the
 * millisecond. The mocked fetch is shared by the tests, so its answer is set back to an empty
 * object before each of them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FeatureCompatibilityNameEnum, isFeatureSupported } from '@/base/catalogue/features';
import { iotSession } from '@/devices/iot/session';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord, NotificationCategoryRecord } from '@/state/device/types';
import { wifiActionCreators as wifi } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import { createRestResponse, mockClockAndFetch } from '@/testing/mockClockAndFetch';
import { deviceRootSaga } from './deviceRootSaga';
import { cooker, hub, links, oven, refusalError, startAppWithAppliance } from './testAppliance';

/**
 * The clock starts at 2026-01-01T18:00:00.000Z. The tests of updates rely on this instant, because
 * an update started without advancing the clock gets exactly this started_at.
 */
const fetched = mockClockAndFetch(Date.UTC(2026, 0, 1, 18));
beforeEach(() => {
  // This also replaces a rejection that an earlier test has set with mockRejectedValue, so a
  // simulated network failure doesn't reach the next test.
  mockResponse({});
  vi.spyOn(iotSession.pubsub, 'watchConnection').mockReturnValue(async () => true);
});

/**
 * The response is created inside the callback, so each request gets one of its own, even if
 * several requests are answered with the same data.
 */
const mockResponse = (data: unknown) => fetched.mockImplementation(async () => createRestResponse(data));
/**
 * Reduces each request to its method, path and parsed body, which leaves out the host and the
 * query. A request without a body keeps undefined in third place, because JSON.parse would throw
 * on it.
 */
const listRequests = () =>
  fetched.mock.calls.map(([url, options]) => [
    options.method,
    new URL(url).pathname,
    options.body && JSON.parse(options.body),
  ]);

/**
 * The record is returned as a function, so that a test reads the state at the moment of the call
 * and not the state at the start.
 */
const start = (device: DeviceRecord) => {
  const app = startAppWithAppliance(device, {}, deviceRootSaga);
  return { ...app, record: () => app.getState().Device.uniqueDevices.a };
};

const online = { connected: true };
const disconnected = { connected: true, pubsubDisconnected: true };

// The last column is the expected is_wifi_connected after four seconds. Silence counts against an
// appliance only if the app could have heard it: with pubsubDisconnected the status stays 1,
// unless the action also lacks the connected flag, as in the last row.
test.each([
  ['a response', hub, online, 'answer', 1],
  ['a refusal', hub, online, 'refusal', 0],
  ['silence', hub, online, '', 0],
  ['silence, but with another report', hub, online, 'report', 1],
  ['silence while the app itself is offline', hub, disconnected, '', 1],
  ['silence of an offline appliance while the app is offline', hub, { pubsubDisconnected: true }, '', 0],
] as const)(
  'the Wi-Fi status of an appliance is correct after %s',
  async (_, device, flags, reaction, expected) => {
    // The appliance has both links, so that Bluetooth is available as the fallback once Wi-Fi is
    // found to be gone.
    const app = start({ ...device, ...links.wifi, ...links.bluetooth });
    app.dispatch(actions.checkWifiConnection({ deviceId: 'a', ...flags }));
    // The request for the state must go out during the dispatch itself, as the clock hasn't moved
    // yet. This holds for the offline rows too.
    expect(app.sent()).toMatchObject([{ payload: { payload: { command: 'get-state' } } }]);
    // At most one of these three branches runs. With an empty reaction none does, and only the
    // four seconds below decide.
    if (reaction === 'answer') app.settle({ data: {} });
    if (reaction === 'refusal') app.settle({ error: refusalError });
    if (reaction === 'report') app.dispatch(wifi.notify({ deviceId: 'a', device: { is_wifi_connected: 1 } }));
    await vi.advanceTimersByTimeAsync(4000);
    expect(app.record()?.is_wifi_connected).toBe(expected);
    // If the hub is offline, its cooks are read over Bluetooth.
    expect(app.of({ type: 'BLUETOOTH_READ' })).toMatchObject(
      expected ? [] : [{ payload: { deviceId: 'a', updates: ['session_probe_list'] } }],
    );
  },
);

test('an appliance stays online if one response is lost or late', async () => {
  const app = start(cooker);
  app.dispatch(actions.checkWifiConnection({ deviceId: 'a', ...online }));
  await vi.advanceTimersByTimeAsync(2000);
  // Two requests within two seconds: the first stayed unanswered, so the app has asked once more
  // before it draws a conclusion.
  expect(app.sent()).toHaveLength(2);
  app.dispatch(wifi.notify({ deviceId: 'a', device: { is_wifi_connected: 1 } }));
  await vi.advanceTimersByTimeAsync(10_000);
  // The list covers the whole run, so the status wasn't even set to offline for a moment and then
  // corrected.
  expect(app.of(actions.updateDevice)).toEqual([]);
});

test('a hub with unknown firmware keeps the Wi-Fi status that the cloud has reported', async () => {
  // This device has a model number but no manifest_version, and nothing answers the request.
  // Unlike the silent hub above, which ends with 0, it must keep the 1 it started with.
  const app = start({ device: { model_number: 'TV12-1-HUB' }, ...links.wifi });
  app.dispatch(actions.checkWifiConnection({ deviceId: 'a', ...online }));
  await vi.advanceTimersByTimeAsync(2000);
  expect(app.record()?.is_wifi_connected).toBe(1);
});

// Only an explicit 0 leads to a factory reset. A missing flag is treated like 1, so an appliance
// that doesn't report its registration isn't reset by mistake.
test.each([
  [{ registered: 0 }, true],
  [{ registered: 1 }, false],
  [{}, false],
])('an appliance that reports %j is registered with factory_reset %s', async (flag, factory_reset) => {
  const app = start(hub);
  app.dispatch(actions.register({ deviceId: 'a', signature: 'sign', ...flag }));
  // One millisecond is enough here, because the mocked request resolves without a timer, and the
  // asynchronous advance also lets pending promises run.
  await vi.advanceTimersByTimeAsync(1);
  expect(listRequests()).toEqual([
    ['POST', '/devices/register', { device_id: 'a', signature: 'sign', factory_reset }],
  ]);
  expect(app.of(actions.registerSuccess)).toMatchObject([{ meta: { deviceId: 'a' } }]);
});

test("if an appliance can't be registered because there is no internet, the error says that the phone is offline", async () => {
  const app = start(hub);
  // A TypeError is what fetch rejects with when the network fails, in contrast to a response with
  // an error status, which resolves.
  fetched.mockRejectedValue(new TypeError('Failed to fetch'));
  app.dispatch(actions.register({ deviceId: 'a' }));
  await vi.advanceTimersByTimeAsync(1);
  expect(app.of(actions.registerFailed)).toMatchObject([
    { payload: { translationKey: 'common:error.offline' } },
  ]);
});

test('an active warranty isn’t activated again', async () => {
  const app = start({ ...hub, first_connected_at: '2025-01-01' });
  app.dispatch(actions.activateWarranty({ deviceId: 'a' }));
  await vi.advanceTimersByTimeAsync(1);
  // toMatchObject compares the length of arrays, so this demands no request at all and exactly one
  // success. The caller gets a success although nothing was sent.
  expect([listRequests(), app.of(actions.activateWarrantySuccess)]).toMatchObject([[], [{}]]);
});

test.each([
  ['a cooker on Wi-Fi', cooker, 1],
  ['a cooker on Bluetooth', { ...cooker, is_wifi_connected: 0, is_bt_connected: 1 }, 0],
  ['a hub on Bluetooth', { ...hub, ...links.bluetooth }, 1],
  ['an offline hub', hub, 0],
  ['an oven', oven, 0],
])('firmware checks for %s after the start: %s', async (_, device, count) => {
  const app = start(device);
  app.dispatch(actions.checkForUpdateForAll());
  await vi.advanceTimersByTimeAsync(4000);
  // The second request comes 4000 ms after the first and restarts the wait of five seconds.
  // Otherwise the first check would start at 5000 ms. Instead nothing has happened at 8999 ms, and
  // the checks start at 9000 ms, once per appliance and not once per request.
  app.dispatch(actions.checkForUpdateForAll());
  await vi.advanceTimersByTimeAsync(4999);
  expect(app.of(actions.checkForUpdate)).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(app.of(actions.checkForUpdate)).toHaveLength(count);
});

// The stored update is judged by comparing versions: 1.3.0 is behind v1.3.1, so the update is
// still of use, while an equal version means that it has been installed. This must work without
// the service, since the request fails in both rows.
test.each([
  ['keeps an available update', '1.3.0', 'v1.3.1', true],
  ['removes an update that has been installed', 'v1.3.1', 'v1.3.1', false],
])('a failed check for updates %s', async (_, manifest_version, version, isKept) => {
  const device = { ...hub.device, manifest_version };
  const app = start({ ...hub, device, system: { has_new_update: true }, manifest: { version } });
  fetched.mockRejectedValue(new TypeError('Network request failed'));
  app.dispatch(actions.checkForUpdate({ deviceId: 'a' }));
  // A whole minute passes, so the single failure below also shows that the check doesn't go on
  // failing again and again.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(app.of(actions.checkForUpdateFailed)).toHaveLength(1);
  expect(app.record()).toMatchObject({
    system: { has_new_update: isKept },
    manifest: isKept ? { version } : {},
  });
});

test('an update that can’t start reports why', async () => {
  const app = start({ ...hub, ...links.none });
  // A function, because the second update adds another failure to the list after the first.
  const failures = () => app.of(actions.otaFailed).map(({ payload }) => payload.error);
  const started_at = '2026-01-01T18:00:00.000Z';
  app.dispatch(actions.ota({ deviceId: 'a' }));
  // The appliance still has no link, but now the app's own connection is down too, and that error
  // takes precedence.
  app.dispatch(wifi.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  app.dispatch(actions.ota({ deviceId: 'a' }));
  expect(failures()).toEqual([
    expect.objectContaining({
      translationKey: 'errors:device.wifiConnectionFailed',
      ota: { ota_status: -2, started_at },
    }),
    expect.objectContaining({
      translationKey: 'errors:device.cloudConnectionFailed',
      ota: { ota_status: -2, started_at },
    }),
  ]);

  // Here no manifest is passed, so the app first asks the service. As that knows of no new update,
  // the attempt ends as a success and no command goes to the hub.
  const checked = start({ ...hub, ...links.wifi });
  mockResponse({ has_new_update: false });
  checked.dispatch(actions.ota({ deviceId: 'a' }));
  await vi.advanceTimersByTimeAsync(1);
  expect(checked.of(actions.otaSuccess)).toHaveLength(1);
  expect(checked.sent()).toEqual([]);
});

/**
 * Equals the start of the fake clock, and so the started_at of an update that a test starts at
 * once.
 */
const DURING = '2026-01-01T18:00:00.000Z';

// A status of 0 isn't enough for success: it must belong to this update. The second row has 0, but
// its started_at is a day before the update began, so it counts as a timeout, as does the
// unfinished update in the third row.
test.each([
  ['this update succeeded', { ota_status: 0, started_at: DURING }, true],
  ['only an earlier update succeeded', { ota_status: 0, started_at: '2025-12-31T18:00:00.000Z' }, false],
  ['the update hasn’t ended', { ota_status: 1, started_at: DURING }, false],
])(
  'after five minutes without a report the devices service decides how an update ended: %s',
  async (_, updateStatus, isSuccess) => {
    const app = start({ ...hub, ...links.wifi });
    mockResponse({ ota_status: 1, started_at: DURING });
    // With a manifest the command is sent during the dispatch, so the hub's answer can follow
    // without advancing the clock.
    app.dispatch(actions.ota({ deviceId: 'a', manifest: { version: '2.0.0' } }));
    app.settle({ data: {} });
    // The hub restarts during the update.
    app.dispatch(wifi.notify({ deviceId: 'a', device: { is_wifi_connected: 0, ota_status: null } }));
    // The limit is 300 seconds. At 299 nothing may have ended, although the hub went offline in
    // between. The service's answer is changed only then, and the next two seconds cross the
    // limit.
    await vi.advanceTimersByTimeAsync(299_000);
    expect(app.of(actions.otaSuccess, actions.otaFailed)).toEqual([]);
    mockResponse(updateStatus);
    await vi.advanceTimersByTimeAsync(2000);
    expect(app.of(actions.otaSuccess)).toHaveLength(isSuccess ? 1 : 0);
    if (isSuccess) return;
    expect(app.of(actions.otaFailed)).toMatchObject([
      { payload: { deviceId: 'a', error: { message: 'Error: Timeout, please try again!' } } },
    ]);
    expect(app.record()?.ota_session?.ota_status).toBe(-4);
    // The app's verdict is also written back to the service, so that both hold the same status,
    // -4, for the failed update.
    expect(listRequests().at(-1)).toEqual(['PATCH', '/devices/ota-status/a', { ota_status: -4 }]);
  },
);

test('a second update attempt isn’t ended by the timeout of the first', async () => {
  const app = start({ ...hub, ...links.wifi });
  const startUpdate = actions.ota({ deviceId: 'a', manifest: { version: '2.0.0' } });
  app.dispatch(startUpdate);
  app.settle({ error: refusalError });
  await vi.advanceTimersByTimeAsync(200_000);
  expect(app.of(actions.otaFailed)).toHaveLength(1);
  app.dispatch(startUpdate);
  app.settle({ data: {} });
  // Now 350 seconds have passed since the first attempt and 150 since the second. A timer left
  // over from the first would have fired at 300 and added a second failure.
  await vi.advanceTimersByTimeAsync(150_000);
  expect(app.of(actions.otaFailed)).toHaveLength(1);
  app.dispatch(wifi.notify({ deviceId: 'a', device: { ota_status: 0 } }));
  await vi.advanceTimersByTimeAsync(1);
  expect(app.of(actions.otaSuccess)).toHaveLength(1);
});

// In the case 'sees' the service still answers 1, so the end must come from the hub's report. In
// the case 'missed' the service already answers 0, and no report follows.
test.each(['sees', 'missed'])(
  'if the app was closed during an update and %s its end, it shows the right status',
  async (phoneState) => {
    const ota_session = { ota_status: 1, started_at: DURING, is_new: true };
    const app = start({ ...cooker, ota_session });
    mockResponse({ ...ota_session, ota_status: phoneState === 'sees' ? 1 : 0 });
    app.dispatch(actions.checkForUpdateForAll());
    // Longer than the five seconds that the app waits before its checks after the start.
    await vi.advanceTimersByTimeAsync(6000);
    if (phoneState === 'sees') {
      expect(app.record()?.ota_session?.ota_status).toBe(1);
      app.dispatch(wifi.notify({ deviceId: 'a', device: { ota_status: 0 } }));
    }
    expect(app.record()?.ota_session?.ota_status).toBe(0);
  },
);

test('after a reconnection the app asks for the end of an update that it has missed', async () => {
  const ota_session = { ota_status: 1, started_at: DURING, is_new: true };
  const app = start({ ...cooker, ota_session });
  mockResponse({ ...ota_session, ota_status: 768 });
  // Connecting alone must not cause a request. Only the step to CONNECTED does.
  app.dispatch(wifi.setWifiState({ clientStatus: ClientStatus.CONNECTING }));
  await vi.advanceTimersByTimeAsync(10);
  expect(listRequests()).toEqual([]);
  app.dispatch(wifi.setWifiState({ clientStatus: ClientStatus.CONNECTED }));
  await vi.advanceTimersByTimeAsync(10);
  // The status is taken over as the service gives it, although it is neither 0 nor 1.
  expect(app.record()?.ota_session?.ota_status).toBe(768);
});

test('the catalogue is stored by id, and kept while the service fails', async () => {
  const app = start(hub);
  // Both requests get the same list, so each entry below serves as a category and as a
  // notification category.
  const load = async (list: unknown) => {
    mockResponse(list);
    app.dispatch(actions.loadCategories());
    app.dispatch(actions.loadNotificationCategories());
    await vi.advanceTimersByTimeAsync(1);
    const { categories, notificationCategories } = app.getState().Device;
    return [
      Object.keys(categories),
      notificationCategories.map((entry: NotificationCategoryRecord) => entry.notification_category),
    ];
  };
  const list = [
    { category_id: 'c', notification_category: 3 },
    { short_code: 'SO' },
    { notification_category: 1 },
  ];
  // Entries without a category_id share the key ''. The notification categories arrive as 3,
  // undefined, 1 and are stored in ascending order, with the missing number first.
  const expectedList = [
    ['c', ''],
    [undefined, 1, 3],
  ];
  expect(await load(list)).toEqual(expectedList);
  // An answer that isn't a list must not replace what is stored, so the result is the same as
  // before.
  expect(await load({})).toEqual(expectedList);
});

test('the catalogue is requested until it arrives, and then completes earlier appliances', async () => {
  const app = start({ ...cooker, device: { ...cooker.device, manifest_version: '1.0.0' } });
  const { Preheat } = FeatureCompatibilityNameEnum;
  // Reads the state anew on each call and uses the app's own check. The feature row names only the
  // category 'pots', so the model list is needed to link a model number with it. The versions
  // pass: firmware 1.0.0 is at least 0.0.0, and app 2.0.0 at least 1.0.0.
  const isPreheatSupported = () => {
    const { featureCompatibilitiesState, uniqueDevices } = app.getState().Device;
    const compatibilities = featureCompatibilitiesState?.data ?? undefined;
    const deviceDevice = uniqueDevices.a?.device;
    return isFeatureSupported({ feature: Preheat, compatibilities, deviceDevice, appVersion: '2.0.0' });
  };
  fetched.mockRejectedValue(new Error('offline'));
  app.dispatch(actions.loadCategories());
  app.dispatch(actions.loadModels());
  app.dispatch(actions.loadNotificationCategories());
  app.dispatch(actions.retrieveFeatureCompatibilities());
  await vi.advanceTimersByTimeAsync(1000);
  // The failed attempt must end its loading state, even though the app will try again.
  expect(app.getState().Device.featureCompatibilitiesState).toMatchObject({ loading: false });

  const responses: Record<string, unknown> = {
    categories: [{ category_id: 'pots', short_code: 'SC' }],
    models: [{ model_number: 'TP21-6-WIFI', category_id: 'pots' }],
    'notification-categories': [{ notification_category: 1 }],
    'feature-compatibilities': [
      { name: Preheat, category_id: 'pots', min_app_version: '1.0.0', min_fw_version: '0.0.0' },
    ],
  };
  // Chooses the answer by the last segment of the path, so that the four requests may arrive in
  // any order.
  fetched.mockImplementation(async (url) =>
    createRestResponse(responses[new URL(url).pathname.split('/').at(-1) ?? '']),
  );
  // Nothing is dispatched again: the data can only come from the app's own further attempts.
  await vi.advanceTimersByTimeAsync(5000);
  expect(app.getState().Device).toMatchObject({
    models: { 'TP21-6-WIFI': {} },
    notificationCategories: [{ notification_category: 1 }],
  });
  expect(isPreheatSupported()).toBe(true);
});
