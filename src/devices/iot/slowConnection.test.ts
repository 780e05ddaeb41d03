import { expect, onTestFinished, test, vi } from 'vitest';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { historyActionCreators } from '@/state/history/actions';
import { processActionCreators } from '@/state/process/actions';
import { cookConnectionSelector, isCookConnectedSelector } from '@/state/process/cookConnection';
import { wifiActionCreators } from '@/state/wifi/actions';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { startManualCook } from '@/testing/soak/startManualCook';
import { iotSession } from './session';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

const SLOW = { fromMs: 6000, toMs: 6000 };

test('a connection with responses after 6 s works, and is kept when the user opens the app', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11', pace: SLOW });
  const [oven] = home.ovens;
  const isConnected = () => isCookConnectedSelector(home.getState(), { deviceId: oven?.id });
  const count = (creator: { type: string }) =>
    home.actions.filter(({ type }) => type === creator.type).length;
  await home.pass(60);
  const { connectClient, connectClientSuccess } = wifiActionCreators;
  expect([count(connectClient), count(connectClientSuccess), isConnected()]).toEqual([1, 1, true]);

  home.reopenApp();
  // Old readings don't look current until something has arrived over the connection.
  await home.pass(5);
  expect(isConnected()).toBe(false);
  await home.pass(10);
  expect([count(connectClient), isConnected()]).toEqual([1, true]);
});

test('an idle appliance isn’t called offline if its responses take 4.5 s', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  home.cloud.networkDelay.range = { fromMs: 4500, toMs: 4500 };
  home.reopenApp();
  for (let second = 0; second < 60; second += 1) {
    await home.pass(1);
    expect(home.getState().Device.uniqueDevices[home.ovens[0]?.id ?? '']?.is_wifi_connected).toBe(1);
  }
});

test('if a slow connection drops while the app checks it, the app doesn’t sign in to the cloud again', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11', pace: SLOW });
  await home.pass(60);
  home.reopenApp();
  await home.pass(5);
  home.cloud.broker.disconnect();
  await home.pass(60);
  expect(home.actions.filter(wifiActionCreators.connectClient.match)).toHaveLength(1);
});

test('a dead connection is replaced as soon as other requests get responses', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  for (const { phone } of home.connections) phone.connection.state = 'dead';
  home.reopenApp();
  await home.pass(4.5);
  expect(home.actions.filter(wifiActionCreators.connectClient.match)).toHaveLength(2);
});

test.each([
  [
    'the connection hangs while it is being opened',
    ({ cloud }: Home) => {
      vi.spyOn(cloud.broker, 'serve').mockImplementationOnce(() => {});
      cloud.broker.disconnect();
    },
    5,
  ],
  [
    'the login hangs when the app starts',
    (home: Home) => {
      const { fetch } = globalThis;
      const until = home.now() + 4000;
      vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) =>
        home.now() < until ? new Promise(() => {}) : fetch(...request),
      );
      return home.restart();
    },
    8,
  ],
  [
    'the connection is dead',
    ({ connections }: Home) => {
      for (const connection of connections) connection.state = 'dead';
    },
    3,
  ],
  [
    'the connection is dead, and the next one is slow',
    ({ cloud, connections }: Home) => {
      for (const connection of connections) connection.state = 'dead';
      cloud.networkDelay.range = { fromMs: 2000, toMs: 2000 };
    },
    20,
  ],
])('a command soon reaches the oven even if %s', async (_case, causeFault, withinSec) => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const [oven] = home.ovens;
  await home.pass(20);
  await causeFault(home);
  const light = { led: 'blink' };
  const racks = { top: light, middle: light, bottom: light };
  const commandIds = { deviceId: oven?.id ?? '', requestId: 'light' };
  home.dispatch(deviceActionCreators.setDeviceOvenIO({ ...commandIds, data: { racks } }));
  await home.pass(withinSec);
  expect(oven?.groups.oven_io).toMatchObject({ racks });
  expect(deviceCommandResponseSelector(home.getState(), commandIds)).toMatchObject({
    loading: false,
    error: null,
  });
  // The broker accepts only client IDs of this form.
  const names = home.cloud.broker.clientIds();
  expect(names.filter((name) => !/^us-east-1:[\da-f-]{36}~[\da-f-]{36}$/.test(name))).toEqual([]);
});

const bake = (target_cavity_temp: number) => {
  const method = { cooking_method: 'METHOD_BAKE', target_cavity_temp, cooking_time: 3600, method_id: 'one' };
  return { type: 'MANUAL', cooking_methods: [method] };
};

/** Makes new connections hang. Returns a function that ends this. */
function blockConnections({ cloud }: Home) {
  const serve = vi.spyOn(cloud.broker, 'serve');
  serve.mockImplementation((connection) => void connection.on('error', () => {}));
  return () => serve.mockRestore();
}

/** The next command with this name arrives, but the connection dies before the response. */
function loseResponse({ cloud, connections }: Home, name: string) {
  let isOver = false;
  cloud.broker.onMessage(({ topic }) => {
    if (isOver || !topic.endsWith(name)) return;
    isOver = true;
    for (const connection of connections) connection.state = 'dead';
  });
}

test('a lost command doesn’t undo what somebody else has changed since', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const [oven] = home.ovens;
  const cook = { deviceId: oven?.id ?? '', sessionId: 'gratin' };
  const heat = (target_cavity_temp: number) => ({ method_id: 'one', settings: { target_cavity_temp } });
  await home.pass(20);
  home.dispatch(deviceActionCreators.startCook({ ...cook, data: bake(350) }));
  await home.pass(5);
  loseResponse(home, 'cooking-session/update');
  home.dispatch(deviceActionCreators.updateCook({ ...cook, data: heat(375) }));
  await home.pass(2);
  expect(oven?.cook?.run.current).toMatchObject({ target_cavity_temp: 375 });
  oven?.take('cooking-session/update', { session_id: 'gratin', ...heat(400) }, () => {});
  await home.pass(30);
  expect(oven?.cook?.run.current).toMatchObject({ target_cavity_temp: 400 });
});

test('an oven’s cook whose response was lost is in the history, and another cook can replace it', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const [oven] = home.ovens;
  const begin = (sessionId: string, heat: number, insteadOf: string[] = []) => {
    const order = { deviceId: oven?.id ?? '', sessionId, data: bake(heat), insteadOf };
    return Promise.resolve(home.dispatch(deviceActionCreators.startCookPromise(order))).catch(() => {});
  };
  const listHistory = () => home.actions.filter(historyActionCreators.postHistory.match);
  await home.pass(20);
  loseResponse(home, 'cooking-session/start');
  const allowConnections = blockConnections(home);
  begin('first', 350);
  await home.pass(30);
  allowConnections();
  oven?.handle({ press: 'start' });
  await home.pass(40);
  expect([oven?.cook?.id, listHistory().length]).toEqual(['first', 1]);
  begin('second', 400, ['first']);
  await home.pass(10);
  expect(oven?.cook?.id).toBe('second');
});

test('after the phone slept, a pending start isn’t sent to an oven, but a pending end is', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const [oven] = home.ovens;
  const cook = { deviceId: oven?.id ?? '', sessionId: 'gratin' };
  const sleepOffline = async () => {
    // Make new connections hang, so that the phone has none when it falls asleep.
    const allowConnections = blockConnections(home);
    for (const { phone } of home.connections) phone.connection.state = 'dead';
    await home.pass(2);
    allowConnections();
    await home.sleep(600);
    await home.pass(10);
  };
  const begin = () => home.dispatch(deviceActionCreators.startCook({ ...cook, data: bake(350) }));
  await home.pass(20);
  begin();
  await sleepOffline();
  expect(oven?.cook).toBeUndefined();
  begin();
  await home.pass(5);
  expect(oven?.cook).toBeDefined();
  home.dispatch(deviceActionCreators.cancelCook(cook));
  await sleepOffline();
  expect(oven?.cook).toBeUndefined();
});

test('after the phone slept, an oven doesn’t start a cook that was to replace an earlier attempt', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const [oven] = home.ovens;
  const order = { deviceId: oven?.id ?? '', sessionId: 'second', data: bake(400), insteadOf: ['first'] };
  await home.pass(20);
  const outcome = Promise.resolve(home.dispatch(deviceActionCreators.startCookPromise(order))).catch(
    ({ code }) => code,
  );
  // The app is still asking the oven for the earlier cook.
  await home.pass(0.1, 100);
  await home.sleep(600);
  await home.pass(20);
  expect([await outcome, oven?.cook]).toEqual(['request-timed-out', undefined]);
});

function disconnectCloud({ cloud }: Home) {
  cloud.broker.mode = 'refusing';
  cloud.broker.disconnect();
}

test('after an outage, a connection that carries no messages at first counts as working with the first one', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV12-4D-HUB' });
  const { broker } = home.cloud;
  await home.pass(60);
  disconnectCloud(home);
  await home.pass(25);
  broker.mode = 'silent';
  await home.pass(25);
  expect(home.getState().Wifi.clientStatus).toBe('disconnected');
  broker.mode = 'working';
  await home.pass(60);
  expect(home.getState().Wifi.clientStatus).toBe('connected');
});

async function startSteak() {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV12-4D-HUB' });
  await home.pass(20);
  const { hub } = startManualCook(home, { targetTemp: 135, restTime: 0 });
  await home.pass(20);
  return { home, hub };
}

test('a changed target reaches the hub even if the phone falls asleep right after the press', async () => {
  const { home, hub } = await startSteak();
  const change = { targetTemp: 165, isRemovalAdjusted: true };
  home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
  await home.pass(0.3);
  await home.sleep(60);
  await home.pass(20);
  const [{ settings, rules } = {}] = hub.sessions;
  expect([settings?.target_temp, rules?.rules[0]?.condition?.internal_temp?.gte]).toEqual([165, 165]);
});

test.each<[string, (home: Home) => void, number]>([
  ['the cloud refuses connections', disconnectCloud, 30],
  ['the phone is offline', (home) => onTestFinished(home.loseNetwork()), 5],
])('if %s, a changed target reaches a nearby hub over Bluetooth', async (_, cut, limitSec) => {
  const { home, hub } = await startSteak();
  await home.connectHubs();
  cut(home);
  const change = { targetTemp: 165, isRemovalAdjusted: true };
  home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
  await home.pass(limitSec);
  expect(hub.sessions[0]?.settings.target_temp).toBe(165);
});

test('a changed target that was sent late doesn’t replace a newer one from another phone', async () => {
  const { home, hub } = await startSteak();
  const restoreNetwork = blockConnections(home);
  for (const connection of home.connections) connection.state = 'dead';
  const change = { targetTemp: 150, isRemovalAdjusted: true };
  home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
  await home.pass(4);
  hub.take('update-session', { session_id: 'steak', target_temp: 165 }, () => {});
  restoreNetwork();
  await home.pass(30);
  const shown = home.getState().Process.uniqueProcesses.steak?.target_temp;
  expect([hub.sessions[0]?.settings.target_temp, shown]).toEqual([165, 165]);
});

test('a target that was set right after the phone woke up replaces one that another phone had set before', async () => {
  const { home, hub } = await startSteak();
  home.cloud.networkDelay.range = { fromMs: 1000, toMs: 1000 };
  await home.sleep(600, 1000, (elapsedSec) => {
    if (elapsedSec === 300) hub.take('update-session', { session_id: 'steak', target_temp: 150 }, () => {});
  });
  await home.pass(4);
  const change = { targetTemp: 165, isRemovalAdjusted: true };
  home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
  await home.pass(60);
  expect(hub.sessions[0]?.settings.target_temp).toBe(165);
});

test('a target that was set right after the phone woke up reaches the hub even if every response takes 8 s', async () => {
  const { home, hub } = await startSteak();
  home.cloud.networkDelay.range = { fromMs: 4000, toMs: 4000 };
  await home.sleep(600);
  const change = { targetTemp: 165, isRemovalAdjusted: true };
  home.dispatch(deviceActionCreators.changeHubCook({ deviceId: hub.id, sessionId: 'steak', change }));
  await home.pass(60);
  expect(hub.sessions[0]?.settings.target_temp).toBe(165);
});

test('a command that had to wait for the sign-in isn’t sent hours later', async () => {
  const { home, hub } = await startSteak();
  let finishSignIn = () => {};
  const signIn = new Promise<never>((_, reject) => {
    finishSignIn = () => reject(new Error('Signed in too late'));
  });
  vi.spyOn(iotSession, 'currentUser').mockReturnValueOnce(signIn);
  const data = { session_id: 'steak', target_temp: 165 };
  const payload = { command: 'update-session', requestId: 7, data };
  home.dispatch(wifiActionCreators.publish({ deviceId: hub.id, version: 'v2', payload }));
  await home.pass(60);
  finishSignIn();
  await home.pass(10);
  expect(hub.sessions[0]?.settings.target_temp).toBe(135);
});

test('a probe can start another cook while the end of the last one is still being sent', async () => {
  const { home, hub } = await startSteak();
  const restoreNetwork = blockConnections(home);
  for (const connection of home.connections) connection.state = 'dead';
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: 'steak' }));
  await home.pass(4);
  startManualCook(home, { sessionId: 'again', targetTemp: 165, restTime: 0 });
  await home.pass(4);
  restoreNetwork();
  await home.pass(20);
  expect(hub.sessions.map(({ id }) => id)).toEqual(['again']);
});

test('a cook that its hub ends only after the command has failed counts as ended by the user', async () => {
  const { home, hub } = await startSteak();
  home.cloud.networkDelay.range = { fromMs: 18_000, toMs: 20_000 };
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: 'steak' }));
  const getCooks = () => Object.keys(home.getState().Process.uniqueProcesses);
  await home.pass(30);
  expect([hub.sessions, getCooks()]).toEqual([[], ['steak']]);
  home.cloud.broker.disconnect();
  await home.pass(60);
  home.cloud.networkDelay.range = { fromMs: 50, toMs: 50 };
  await home.pass(60);
  expect([getCooks(), home.actions.filter(globalErrorActionCreators.processErrorMessage.match)]).toEqual([
    [],
    [],
  ]);
});

test('the user is alerted if a hub on Bluetooth loses power long after it has refused to end its cook', async () => {
  const { home, hub } = await startSteak();
  await home.connectHubs();
  hub.setConnectivity({ isOnWifi: false });
  hub.nextCommand = 'refused';
  home.dispatch(processActionCreators.endCook({ deviceId: hub.id, sessionId: 'steak' }));
  await home.pass(60);
  expect(Object.keys(home.getState().Process.uniqueProcesses)).toEqual(['steak']);
  hub.cutPower(60);
  await home.pass(120);
  const alerts = home.actions.filter(globalErrorActionCreators.processErrorMessage.match);
  expect(alerts.map(({ payload }) => payload.code)).toEqual(['cook_unclear']);
});

test.each([
  [{ fromMs: 50, toMs: 50 }, ['phoneOffline', 'connected']],
  [{ fromMs: 2000, toMs: 2000 }, ['phoneOffline', 'connected']],
  [undefined, ['phoneOffline', 'cloudLost']],
])(
  'a phone that comes back online blames the cloud only if it can’t connect (%o)',
  async (pace, expected) => {
    const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
    const [oven] = home.ovens;
    await home.pass(20);
    const restore = home.loseNetwork();
    await home.pass(40);
    if (pace) home.cloud.networkDelay.range = pace;
    else home.cloud.broker.mode = 'refusing';
    const links: string[] = [];
    const recordLink = () => {
      const link = cookConnectionSelector(home.getState(), { deviceId: oven?.id });
      if (links.at(-1) !== link) links.push(link);
    };
    recordLink();
    home.onAction(recordLink);
    restore();
    await home.pass(120);
    expect(links).toEqual(expected);
  },
);
