import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { splash } from '@/platform/splash';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { isReachableSelector } from '@/state/device/reachability';
import { networkActionCreators } from '@/state/network/actions';
import { processActionCreators } from '@/state/process/actions';
import { wifiActionCreators as actions } from '@/state/wifi/actions';
import { initialExclusionState, SOCKET_CLOSED_ERROR_CODE, SOCKET_ERROR_CODE } from '@/state/wifi/exclusion';
import type { WifiSliceState } from '@/state/wifi/types';
import { startTestStore } from '@/testing/testStore';
import { reconnectPubSubClient } from './connection';
import type * as Mqtt from './mqttConnection';
import { iotSession } from './session';
import { matchesTopic } from './topicFilter';
import { wifiRootSaga } from './wifiRootSaga';

/** A broker that returns each client's own messages, on the test's clock. */
const broker = vi.hoisted(() => ({
  isSilent: false,
  /** The broker accepts messages, but never confirms them. */
  isStuck: false,
  isDown: false,
  published: [] as { topic: string; at: number }[],
  connections: [] as {
    clientId: string;
    topics: string[];
    drop: (code: number) => void;
    closed: Promise<number>;
    deliver: (topic: string, message: string) => void;
  }[],
}));
vi.mock('./mqttConnection', () => ({
  async openMqttConnection({ clientId, onMessage }: Parameters<typeof Mqtt.openMqttConnection>[0]) {
    if (broker.isDown) throw new Error('Nobody there');
    const closed = Promise.withResolvers<number>();
    const connection = {
      clientId,
      topics: [] as string[],
      drop: closed.resolve,
      closed: closed.promise,
      deliver(topic: string, message: string) {
        if (connection.topics.some((filter) => matchesTopic(filter, topic))) onMessage(topic, message);
      },
    };
    broker.connections.push(connection);
    closed.promise.then(() => {
      broker.connections = broker.connections.filter((other) => other !== connection);
    });
    return {
      subscribe: async (topics: string[]) => connection.topics.push(...topics),
      async unsubscribe(topics: string[]) {
        connection.topics = connection.topics.filter((topic) => !topics.includes(topic));
      },
      confirm: async () => {},
      async publish(topic: string, message: string) {
        broker.published.push({ topic, at: Date.now() });
        if (broker.isStuck) await new Promise(() => {});
        if (!broker.isSilent) connection.deliver(topic, message);
      },
      close: () => closed.resolve(SOCKET_CLOSED_ERROR_CODE),
      closed: closed.promise,
    };
  },
}));

const cloud = vi.hoisted(() => ({
  asked: [] as string[],
  /** IDs of offline appliances. */
  absent: [] as string[],
  refreshToken: vi.fn(),
  logEvent: vi.fn(),
  report: vi.fn(),
}));
vi.mock('@/cloud/rest/fetchApi', () => ({
  *fetchApi({ functionName, functionParams }: { functionName: string; functionParams: string[] }) {
    cloud.asked.push(functionName);
    yield Promise.resolve();
    if (functionName === 'iotThingSearchIndex') {
      return functionParams[0]
        ?.split(',')
        .map((device_id) => ({ device_id, connected: !cloud.absent.includes(device_id) }));
    }
    return { cognito_id: 'us-east-1:ann', cognito_token: `a.${btoa('{"exp":3600}')}.c` };
  },
}));
vi.mock('./identityPool', () => ({ fetchBrokerCredentials: async () => ({}) }));
vi.mock('@/platform/identity', () => ({ authService: { refreshToken: cloud.refreshToken } }));
vi.mock('@/platform/analytics', () => ({ logEvent: cloud.logEvent, setUserAttribute: vi.fn() }));
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: cloud.report }));

beforeEach(async () => {
  await import('./mqttConnection');
  vi.useFakeTimers({ now: 0 });
  // Without jitter a client reconnects after 1500 ms.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  cloud.refreshToken.mockImplementation(async () => ({ token: `a.${btoa('{"exp":3600}')}.c` }));
  splash.hide();
});
afterEach(() => {
  Object.assign(broker, { isSilent: false, isStuck: false, isDown: false, published: [], connections: [] });
  Object.assign(cloud, { asked: [], absent: [] });
  vi.clearAllMocks();
  vi.useRealTimers();
});

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

function start(ids: string[] = [], wifi: Partial<WifiSliceState> = {}) {
  const user = { user_id: 'ann', email: 'ann@example.com', token: 'a', expires_at: 3600_000 };
  const app = startTestStore({
    families: [wifiRootSaga],
    state: {
      Auth: { user },
      Device: { uniqueDevices: Object.fromEntries(ids.map((id) => [id, { category_id: '2' }])) },
      Wifi: wifi,
    },
  });
  const count = (type: string) => app.actions.filter((action) => action.type === type).length;
  const events = () => cloud.logEvent.mock.calls.map(([name]) => name);
  return { ...app, count, events };
}

/** Returns the IDs of the subscribed appliances, sorted and joined. */
const listSubscribedIds = () =>
  broker.connections
    .flatMap(({ topics }) => topics)
    .filter((topic) => topic.endsWith('/evt/device'))
    .map((topic) => topic.split('/')[0])
    .sort()
    .join('');

async function connect(ids: string[]) {
  const app = start(ids);
  app.dispatch(actions.connectClient());
  await pass(1000);
  expect(app.count('WIFI_CONNECT_CLIENT_SUCCESS')).toBe(1);
  return app;
}

test('if a new connection gets no responses, the app tries twice, and uses it once the broker responds', async () => {
  broker.isSilent = true;
  const { dispatch, getState, count, events } = start(['a']);
  const pings = () => broker.published.map(({ at }) => at);
  dispatch(actions.connectClient());
  await pass(12_499);
  expect(pings()).toEqual([500, 3500, 6500, 9500]);
  expect(events()).toEqual([]);
  await pass(1);
  expect(events()).toEqual(['client.wifi.connect_failed']);
  expect(cloud.refreshToken).not.toHaveBeenCalled();

  await pass(1000);
  expect(cloud.refreshToken).toHaveBeenCalledOnce();
  expect(cloud.asked.filter((name) => name === 'getCognitoCredentials')).toHaveLength(2);
  expect(count('WIFI_CONNECT_CLIENT_FAILED')).toBe(0);
  await pass(12_500);
  expect(pings().slice(4)).toEqual([14_000, 17_000, 20_000, 23_000]);
  expect(events()).toEqual(['client.wifi.connect_failed', 'client.wifi.connect_failed']);
  expect(cloud.report.mock.calls.map(([{ extra }]) => extra.isRetry)).toEqual([false, true]);
  expect(count('WIFI_CONNECT_CLIENT_FAILED')).toBe(1);
  await pass(60_000);
  expect(getState().Wifi.clientStatus).toBe('disconnected');
  expect(count('WIFI_CONNECT_CLIENT')).toBe(2);

  broker.isSilent = false;
  broker.connections.at(-1)?.drop(SOCKET_ERROR_CODE);
  await pass(2100);
  expect(getState().Wifi.clientStatus).toBe('connected');
  expect(listSubscribedIds()).toBe('a');
});

test('a failed connection counts as working after any message, or is replaced after a pause', async () => {
  broker.isSilent = true;
  const { dispatch, getState, count } = start(['a']);
  const fail = async () => {
    await pass(27_000);
    expect(getState().Wifi.clientStatus).toBe('disconnected');
  };
  dispatch(actions.connectClient());
  await fail();
  broker.connections[0]?.deliver('a/evt/device', '{}');
  await pass(0);
  expect(getState().Wifi.clientStatus).toBe('connected');

  dispatch(actions.connectClient());
  await fail();
  broker.isSilent = false;
  await pass(5 * 60_000 + 1000);
  expect([getState().Wifi.clientStatus, count('WIFI_CONNECT_CLIENT_SUCCESS')]).toEqual(['connected', 1]);
});

const cooker = { category_id: '2', is_wifi_required: true, device: { model_number: 'TP21-6-WIFI' } };

test('an idle appliance that was wrongly shown as offline is back within seconds', async () => {
  const { dispatch, getState } = await connect(['a']);
  const countQueries = () => broker.published.filter(({ topic }) => topic.startsWith('a/cmd/')).length;
  const isPresent = () => getState().Device.uniqueDevices.a?.is_wifi_connected;
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'a', device: { ...cooker, is_wifi_connected: 0 } }));
  await pass(10_000);
  expect([isPresent(), countQueries()]).toEqual([0, 2]);
  broker.connections[0]?.deliver('a/evt/device', '{}');
  await pass(30_000);
  expect([isPresent(), countQueries()]).toEqual([1, 2]);
});

test.each([true, false])(
  'after a restart an appliance counts as offline only when the cloud has reported it as offline: online %s',
  async (isPresent) => {
    if (!isPresent) cloud.absent = ['a'];
    const { dispatch } = start(['a']);
    const isReachable = () => isReachableSelector(getStore().getState(), { deviceId: 'a' });
    dispatch(
      deviceActionCreators.updateDevice({ deviceId: 'a', device: { ...cooker, is_wifi_connected: 0 } }),
    );
    expect(isReachable()).toBe(false);
    broker.isDown = true;
    dispatch(actions.connectClient({ isFirstLaunch: true }));
    expect(isReachable()).toBe(true);
    await pass(1000);
    expect(isReachable()).toBe(true);
    broker.isDown = false;
    await pass(3000);
    expect(isReachable()).toBe(isPresent);
  },
);

test('appliances are subscribed and queried before the connection is checked, except excluded ones', async () => {
  const [hub, cooker, oven] = [
    { category_id: '3', device: { model_number: 'TV12-4D-HUB' } },
    { category_id: '2', device: { model_number: 'TP21-6-WIFI' } },
    { category_id: '4', device: { model_number: 'TV11' } },
  ];
  startTestStore({
    families: [wifiRootSaga],
    state: {
      Auth: { user: { user_id: 'ann', token: 'a', expires_at: 3600_000 } },
      Device: { uniqueDevices: { grill: hub, pot: cooker, bad: hub, oven } },
      Wifi: { exclusionState: { ...initialExclusionState, excludedDeviceIds: ['bad'] } },
    },
  });
  getStore().dispatch(actions.connectClient());
  await pass(100);
  const owner = 'us-east-1:ann';
  expect(broker.published.map(({ topic }) => topic).sort()).toEqual([
    'pot/cmd/get_object',
    'pot/cmd/get_object',
    `tvl-v2/cmd/thermometer/${owner}~grill/req/get-state`,
    `tvl-v3/cmd/oven/${owner}~oven/state/get`,
  ]);
  expect(broker.connections[0]?.topics).toContain(`tvl-v2/cmd/app/${owner}~grill/res/+`);
});

test('the latest request to connect wins, and nobody is connected without being signed in', async () => {
  const { dispatch, actions: all, count } = start(['a']);
  dispatch(actions.connectClient({ isFirstLaunch: true }));
  await pass(400);
  dispatch(actions.connectClient());
  await pass(20_000);
  expect([count('WIFI_CONNECT_CLIENT_SUCCESS'), count('APP_REMOVE_UTM_TAGS'), listSubscribedIds()]).toEqual([
    1,
    0,
    'a',
  ]);

  dispatch({ type: 'CLEAR_USER' });
  const before = all.length;
  dispatch(actions.connectClient());
  dispatch(actions.connectIotConnection());
  await pass(20_000);
  expect(all.slice(before).map(({ type }) => type)).toEqual([
    'WIFI_CONNECT_CLIENT',
    'WIFI_CONNECT_IOT_CONNECTION',
    'WIFI_SET_STATE',
  ]);
});

test('the next user’s connection carries nothing of the previous user', async () => {
  await connect(['a']);
  const subscribe = (topic: string) => iotSession.pubsub.subscribe([topic], { next() {}, error() {} });
  const end = subscribe('ping/ann');
  await iotSession.signOut();
  await pass(0);
  expect(broker.connections).toEqual([]);

  const message = expect(iotSession.publish('a/cmd/late', {})).rejects.toMatchObject({
    code: 'connection-failed',
  });
  // Ann's app is still connecting when Ben signs in.
  await iotSession.reconnectIot({ cognitoId: 'us-east-1:ann' });
  await iotSession.signOut();
  await iotSession.reconnectIot({ cognitoId: 'us-east-1:ben' });
  onTestFinished(subscribe('ping/ben'));
  await pass(1000);
  await message;
  end();
  await pass(0);
  expect(broker.connections.map(({ topics }) => topics)).toEqual([['ping/ben']]);
  expect(broker.connections[0]?.clientId).toMatch(/^us-east-1:ben~/);
  expect(broker.published.map(({ topic }) => topic)).not.toContain('a/cmd/late');
});

test('if a user opens the app during the login, the app subscribes to nothing without their identity', async () => {
  const { dispatch } = await connect(['a']);
  dispatch({ type: 'CLEAR_USER' });
  await iotSession.signOut();
  dispatch(authActionCreators.setUser({ user_id: 'ann', token: 'a', expires_at: 3600_000 }));
  dispatch(actions.connectClient());
  dispatch(actions.connectIotConnection());
  await pass(100);
  const pings = broker.connections.flatMap(({ topics }) => topics).filter((topic) => /^ping/.test(topic));
  expect(pings).toEqual([expect.stringContaining('ping/us-east-1:ann~')]);
});

test('a check of the connection ends when the user signs out, and sends nothing as the next user', async () => {
  const { dispatch } = await connect(['a']);
  const before = broker.published.length;
  dispatch(actions.connectIotConnection());
  dispatch({ type: 'CLEAR_USER' });
  await iotSession.signOut();
  dispatch(authActionCreators.setUser({ user_id: 'ben', token: 'b', expires_at: 3600_000 }));
  await iotSession.reconnectIot({ cognitoId: 'us-east-1:ben' });
  await pass(10_000);
  expect(broker.published.slice(before)).toEqual([]);
});

test('a message that is being sent fails if the connection drops, and one that was sent doesn’t wait for the connection to close', async () => {
  await connect(['a']);
  const [connection] = broker.connections;
  const waits = vi.spyOn(connection?.closed as Promise<number>, 'then');
  await iotSession.publish('a/cmd/one', {});
  expect(waits).not.toHaveBeenCalled();
  broker.isStuck = true;
  // This error differs from that of a message which found no connection, because this message may have arrived.
  const outcome = expect(iotSession.publish('a/cmd/two', {})).rejects.toMatchObject({
    code: 'request-failed',
  });
  connection?.drop(SOCKET_ERROR_CODE);
  await outcome;
});

test('a user who presses again and again doesn’t postpone the next attempt to connect', async () => {
  await connect(['a']);
  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  for (let presses = 0; presses < 3; presses += 1) {
    iotSession.pubsub.prepareConnection();
    await pass(1000);
  }
  expect(broker.connections).toHaveLength(1);
});

test('reconnections are counted, and after twenty the connection counts as lost', async () => {
  const { dispatch, getState, count, events } = await connect(['a']);
  const reconnections = () => getState().Wifi.pubSubAutoReconnectCount;
  const clientId = broker.connections[0]?.clientId;
  expect([reconnections(), count('WIFI_CHECK_ALL_DEVICES_STATUS')]).toEqual([1, 1]);
  for (let drops = 1; drops < 20; drops += 1) {
    broker.connections[0]?.drop(SOCKET_ERROR_CODE);
    await pass(4000);
  }
  expect([reconnections(), count('WIFI_CHECK_ALL_DEVICES_STATUS'), listSubscribedIds()]).toEqual([
    20,
    20,
    'a',
  ]);
  expect(broker.connections[0]?.clientId).toBe(clientId);
  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  await pass(60_000);
  expect([reconnections(), broker.connections]).toEqual([20, []]);
  // In this state the app uses Bluetooth to reach hubs, and the phone shows their alerts itself.
  expect(getState().Wifi.clientStatus).toBe('disconnected');
  expect(events()).toEqual(['client.wifi.subscribe_failed']);

  dispatch(actions.connectIotConnection());
  await pass(600);
  expect([reconnections(), listSubscribedIds(), getState().Wifi.clientStatus]).toEqual([1, 'a', 'connected']);
});

test.each([
  ['after five minutes', async () => pass(5 * 60_000)],
  [
    'for a command, which is then sent',
    async () => {
      const payload = { command: 'state/get', requestId: 'one', data: {} };
      getStore().dispatch(actions.publish({ deviceId: 'a', version: 'v3', payload }));
      await pass(2000);
      expect(broker.published.at(-1)?.topic).toContain('state/get');
    },
  ],
])('a connection that the app had stopped retrying is opened again %s', async (_when, wait) => {
  const { getState } = await connect(['a']);
  getStore().dispatch(actions.setWifiState({ pubSubAutoReconnectCount: 20 }));
  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  await pass(2000);
  expect([getState().Wifi.clientStatus, broker.connections]).toEqual(['disconnected', []]);
  await wait();
  expect([getState().Wifi.clientStatus, listSubscribedIds()]).toEqual(['connected', 'a']);
});

test('a long outage counts as a lost connection, a change of networks doesn’t', async () => {
  const { getState } = await connect(['a']);
  const status = () => getState().Wifi.clientStatus;
  const loseConnection = async (ms: number) => {
    broker.isDown = true;
    broker.connections[0]?.drop(SOCKET_ERROR_CODE);
    await pass(ms);
    broker.isDown = false;
  };
  await loseConnection(8000);
  expect(status()).toBe('connected');
  await pass(60_000);
  await loseConnection(30_000);
  expect(status()).toBe('disconnected');
  await pass(40_000);
  expect([status(), listSubscribedIds()]).toEqual(['connected', 'a']);
});

test('the set-up of an appliance doesn’t wait for the client’s next attempt to connect', async () => {
  const { run } = await connect(['a']);
  broker.isDown = true;
  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  await pass(60_000);
  broker.isDown = false;
  run(reconnectPubSubClient);
  await pass(100);
  expect(listSubscribedIds()).toBe('a');
});

/** The phone receives a report of the cook, over Bluetooth or through the cloud. */
function reportCook() {
  const process = { timestamp: Date.now() };
  getStore().dispatch(processActionCreators.updateUniqueProcess({ sessionId: 'steak', process }));
}

/** Starts a cook on a hub that reports for a minute. */
async function cook() {
  const app = await connect(['hub', 'idle']);
  const device = { is_wifi_connected: 1, category_id: '3' };
  const sessionId = 'steak';
  app.dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device }));
  app.dispatch(processActionCreators.startProcessSuccess({ sessionId, processObj: { deviceId: 'hub' } }));
  for (let reports = 0; reports < 7; reports += 1) {
    app.dispatch(actions.notify({ deviceId: 'hub', device }));
    reportCook();
    if (reports < 6) await pass(10_000);
  }
  app.actions.length = 0;
  return app;
}

test.each([
  ['the phone has no network', { isInternetReachable: false, isSilent: true }, 15_000, 'disconnected'],
  ['the connection is dead', { isInternetReachable: true, isSilent: true }, 27_000, 'disconnected'],
  ['only the hub has stopped reporting', { isInternetReachable: true, isSilent: false }, 27_000, 'connected'],
])(
  'when the reports of a cook stop, the app finds out whether the connection is lost: %s',
  async (_why, situation, limitMs, status) => {
    const { dispatch, getState, count } = await cook();
    const { isInternetReachable, isSilent } = situation;
    const read = () => [getState().Wifi.clientStatus, count('DEVICE_CHECK_WIFI_CONNECTION')];
    broker.isSilent = isSilent;
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable }));
    await pass(6000);
    expect(read()).toEqual(['connected', 0]);
    await pass(limitMs - 6000);
    expect(read()).toEqual([status, isSilent ? 0 : 1]);

    broker.isSilent = false;
    await pass(30_000);
    expect(getState().Wifi.clientStatus).toBe('connected');
  },
);

test.each([true, false])(
  'without a network the connection soon counts as lost, even if the only appliance is a cooker; cooking: %s',
  async (isCooking) => {
    const { dispatch, getState } = await connect(['pot']);
    const device = { is_wifi_connected: 1, category_id: '2' };
    dispatch(deviceActionCreators.updateDevice({ deviceId: 'pot', device }));
    const cook = processActionCreators.startProcessSuccess({ sessionId: 7, processObj: { deviceId: 'pot' } });
    if (isCooking) dispatch(cook);
    await pass(60_000);
    const status = () => getState().Wifi.clientStatus;
    const setNetwork = (type: 'none' | 'cellular') =>
      dispatch(networkActionCreators.setNetInfo({ type, isInternetReachable: type !== 'none' }));
    broker.isSilent = true;
    // A change from one network to another takes a moment, and doesn't count as a lost connection.
    setNetwork('none');
    await pass(5000);
    setNetwork('cellular');
    broker.isSilent = false;
    await pass(15_000);
    expect(status()).toBe('connected');
    broker.isSilent = true;
    setNetwork('none');
    await pass(15_000);
    expect(status()).toBe('disconnected');
    // The app doesn't try to connect without a network, because each failure would be reported.
    await pass(600_000);
    expect(cloud.report).not.toHaveBeenCalled();
    broker.isSilent = false;
    setNetwork('cellular');
    dispatch(actions.connectIotConnection());
    await pass(5000);
    expect(status()).toBe('connected');
  },
);

test('the app notices a Wi-Fi without internet even if nothing is cooking; a false alarm costs a single ping', async () => {
  const { dispatch, getState } = await connect(['hub']);
  const device = { is_wifi_connected: 1, category_id: '3' };
  dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device }));
  await pass(60_000);
  const setInternet = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable }));
  const status = () => getState().Wifi.clientStatus;
  const pings = () => broker.published.filter(({ topic }) => topic.startsWith('ping/')).length;
  const before = pings();
  setInternet(false);
  for (let minutes = 0; minutes < 10; minutes += 1) {
    await pass(60_000);
    setInternet(false);
  }
  expect([status(), pings() - before]).toEqual(['connected', 1]);

  setInternet(true);
  broker.isSilent = true;
  setInternet(false);
  await pass(15_000);
  expect(status()).toBe('disconnected');
  broker.isSilent = false;
  await pass(30_000);
  expect(status()).toBe('connected');
});

test('a connection that keeps breaking, and carries only pings, counts as lost within a minute', async () => {
  const { getState } = await cook();
  const device = { is_wifi_connected: 1 };
  const states: unknown[] = [];
  for (let drops = 0; drops < 15; drops += 1) {
    await pass(3500);
    broker.connections[0]?.drop(SOCKET_ERROR_CODE);
    // Each time it reconnects, the cloud reports the hub as online.
    getStore().dispatch(deviceActionCreators.updateDevice({ deviceId: 'hub', device }));
    states.push(getState().Wifi.clientStatus);
  }
  expect(states).toContain('disconnected');
});

test('a dead connection is noticed within a minute, even if the phone’s clock was set back', async () => {
  const { getState } = await cook();
  vi.setSystemTime(Date.now() - 3600_000);
  broker.isSilent = true;
  await pass(60_000);
  expect(getState().Wifi.clientStatus).toBe('disconnected');
});

test('a hub that reports over Bluetooth, but not through the cloud, is checked', async () => {
  const { count } = await cook();
  for (let reports = 0; reports < 5; reports += 1) {
    await pass(5000);
    reportCook();
  }
  expect(count('DEVICE_CHECK_WIFI_CONNECTION')).toBe(1);
});

test('an error in the check for silent appliances stops neither the check nor the connection', async () => {
  const { count } = await cook();
  const checks = () => count('DEVICE_CHECK_WIFI_CONNECTION');
  const stop = getStore().subscribe(() => {
    if (checks() === 0) return;
    stop();
    throw new Error('A view has failed');
  });
  await pass(60_000);
  expect(checks()).toBeGreaterThan(1);
});

test('a lost connection is shown even while each command starts a new attempt', async () => {
  const { dispatch, getState } = await cook();
  broker.isDown = true;
  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  for (let commands = 0; commands < 12; commands += 1) {
    dispatch(actions.connectClient());
    await pass(3000);
  }
  expect(getState().Wifi.clientStatus).toBe('disconnected');
});

test('a connection whose ping returns is kept, and after its first drop the app creates a new client', async () => {
  const { dispatch, getState, count } = await connect(['a']);
  const clientId = broker.connections[0]?.clientId;
  dispatch(actions.connectIotConnection());
  await pass(5000);
  expect([getState().Wifi.pubSubAutoReconnectCount, count('WIFI_CONNECT_CLIENT')]).toEqual([0, 1]);
  expect(broker.connections.map((connection) => connection.clientId)).toEqual([clientId]);

  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  await pass(100);
  expect(broker.connections).toHaveLength(1);
  expect(broker.connections[0]?.clientId).not.toBe(clientId);
  expect(listSubscribedIds()).toBe('a');

  broker.isSilent = true;
  dispatch(actions.connectIotConnection());
  await pass(3500);
  expect(count('WIFI_CONNECT_CLIENT')).toBe(2);
});

test.each([true, false])(
  'appliances are checked once it is known whether the connection works: %s',
  async (isAlive) => {
    const { dispatch, actions: all } = await connect(['a']);
    broker.isSilent = !isAlive;
    all.length = 0;
    dispatch(actions.checkAllDevicesStatus());
    dispatch(actions.connectIotConnection());
    await pass(3500);
    const check = all.find(({ type }) => type === 'DEVICE_CHECK_WIFI_CONNECTION');
    expect(check?.payload).toEqual({ deviceId: 'a', connected: true, pubsubDisconnected: !isAlive });
  },
);

/** The cloud closes the connection, and the client reconnects. */
async function closeSocket() {
  broker.connections[0]?.drop(SOCKET_CLOSED_ERROR_CODE);
  await pass(4000);
}

test('if the cloud keeps closing the connection, the app excludes appliances in turn', async () => {
  const { getState, count, events } = await connect(['A', 'B', 'C']);
  const steps: string[] = [];
  for (let drops = 1; drops <= 13; drops += 1) {
    await closeSocket();
    steps.push(listSubscribedIds());
  }
  const left = ['BC', 'AC', 'AB', 'C', 'B', 'A', ''];
  expect(steps).toEqual([...Array(5).fill('ABC'), ...left, 'ABC']);
  expect(getState().Wifi.exclusionState).toMatchObject({ isActive: false, excludedDeviceIds: [] });
  const checks = count('WIFI_CHECK_ALL_DEVICES_STATUS');
  await pass(60_000);
  expect(events()).toEqual(['client.wifi.subscribe_failed']);
  expect(count('WIFI_CHECK_ALL_DEVICES_STATUS')).toBe(checks);
});

test('the search for the appliance to exclude counts each drop, because the client reconnects after more than a second', async () => {
  await connect(['A', 'B', 'C']);
  for (let drops = 1; drops <= 6; drops += 1) await closeSocket();
  broker.connections[0]?.drop(SOCKET_CLOSED_ERROR_CODE);
  await pass(1000);
  expect(broker.connections).toEqual([]);
});

test('the search continues even if the phone’s clock was set back', async () => {
  await connect(['A', 'B', 'C']);
  const steps: string[] = [];
  for (let drops = 1; drops <= 8; drops += 1) {
    if (drops === 3 || drops === 7) vi.setSystemTime(Date.now() - 3600_000);
    await closeSocket();
    steps.push(listSubscribedIds());
  }
  expect(steps).toEqual([...Array(5).fill('ABC'), 'BC', 'AC', 'AB']);
});

test('an appliance stays excluded if the connection holds without it for half a minute', async () => {
  const { dispatch, getState, events } = await connect(['A', 'B', 'C']);
  for (let drops = 1; drops <= 7; drops += 1) await closeSocket();
  expect(listSubscribedIds()).toBe('AC');
  await pass(25_000);
  expect(events()).not.toContain('client.wifi.problematic_device_found');
  await pass(2000);
  expect(cloud.logEvent.mock.lastCall).toEqual([
    'client.wifi.problematic_device_found',
    { deviceIds: ['B'] },
  ]);
  expect(getState().Device.uniqueDevices.B?.is_wifi_connected).toBe(0);
  dispatch(actions.connectClient());
  await pass(600);
  expect(listSubscribedIds()).toBe('AC');
  // The app does this when the user opens it again. It ends all exclusions.
  dispatch(actions.resetExclusionState());
  await pass(0);
  expect(listSubscribedIds()).toBe('ABC');
});

test('network failures don’t exclude an appliance', async () => {
  const { getState } = await connect(['A', 'B']);
  for (let drops = 1; drops <= 6; drops += 1) {
    broker.isDown = true;
    broker.connections[0]?.drop(SOCKET_CLOSED_ERROR_CODE);
    await pass(3000);
    broker.isDown = false;
    await pass(10_000);
  }
  expect([listSubscribedIds(), getState().Wifi.exclusionState.excludedDeviceIds]).toEqual(['AB', []]);
});

test('drops that are far apart neither exclude an appliance nor end the connection', async () => {
  const { getState, events } = await connect(['A', 'B']);
  for (let drops = 1; drops <= 25; drops += 1) {
    broker.connections[0]?.drop(SOCKET_CLOSED_ERROR_CODE);
    await pass(60_000);
    expect(listSubscribedIds()).toBe('AB');
  }
  expect(getState().Wifi.exclusionState).toMatchObject({ isActive: false, errorCount: 1 });
  expect(events()).toEqual([]);
});

test('replacing a silently dead connection now and then doesn’t make the app stop connecting', async () => {
  const { getState } = await connect(['A']);
  for (let count = 1; count <= 20; count += 1) {
    await pass(60_000);
    broker.isStuck = true;
    iotSession.publish('A/cmd/one', {}).catch(() => {});
    await pass(7000);
    broker.isStuck = false;
  }
  expect([listSubscribedIds(), getState().Wifi.clientStatus]).toEqual(['A', 'connected']);
});

test('half a minute without a network doesn’t count as a stable connection', async () => {
  const { events } = await connect(['A', 'B']);
  for (let drops = 1; drops <= 6; drops += 1) await closeSocket();
  broker.isDown = true;
  broker.connections[0]?.drop(SOCKET_ERROR_CODE);
  await pass(60_000);
  expect(events()).not.toContain('client.wifi.problematic_device_found');
});

test('two subscriptions to an appliance deliver its messages once, and one request ends them', async () => {
  const { dispatch, count } = await connect(['a', 'b']);
  const sendReport = () => broker.connections[0]?.deliver('a/evt/device', '{"last_command":{"id":1}}');
  dispatch(actions.subscribeDevice('a'));
  sendReport();
  await pass(0);
  expect(count('WIFI_HANDLE_PUBSUB_UPDATE')).toBe(1);
  dispatch(actions.unsubscribeDevice('a'));
  sendReport();
  await pass(0);
  expect([listSubscribedIds(), count('WIFI_HANDLE_PUBSUB_UPDATE')]).toEqual(['b', 1]);
});
