import type { UnknownAction } from '@reduxjs/toolkit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { OPERATING_COMMAND } from '@/base/catalogue/cookerCodes';
import { authActionCreators } from '@/state/auth/actions';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { isUpdatingFirmware } from '@/state/device/otaStatus';
import { cookConnectionSelector } from '@/state/process/cookConnection';
import { wifiActionCreators } from '@/state/wifi/actions';
import { createDice } from '@/testing/soak/dice';
import { type Home, startHomeSimulation } from '@/testing/soak/homeSimulation';
import { changePhone } from '@/testing/soak/phoneInProcess';
import { startManualCook } from '@/testing/soak/startManualCook';
import { iotSession } from './session';

vi.mock('mqtt', async (load) => (await import('@/testing/soak/mqttInProcess')).mqttInProcess(load));
vi.mock('@/platform/phoneWorld', () => import('@/testing/soak/phoneInProcess'));
vi.mock('@/platform/network', () => import('@/testing/soak/phoneInProcess'));

type Fault = Parameters<Home['cloud']['switches']['add']>[0];

const answerAll = (fault: Fault) => (home: Home) => {
  home.cloud.switches.add(fault);
  return () => home.cloud.switches.clear();
};

function stopBroker({ cloud: { broker } }: Home) {
  broker.mode = 'refusing';
  broker.disconnect();
  return () => {
    broker.mode = 'working';
  };
}

/** All connections to the broker are accepted, but closed again after a moment. */
const closeConnections = (afterMs: number) => (home: Home) => {
  const { broker } = home.cloud;
  const { serve } = broker;
  const gateway = vi.spyOn(broker, 'serve').mockImplementation((stream, request) => {
    serve.call(broker, stream, request);
    setTimeout(() => stream.destroy(), afterMs);
  });
  broker.disconnect();
  return () => gateway.mockRestore();
};

function slowDown({ cloud: { networkDelay } }: Home) {
  networkDelay.range = { fromMs: 2500, toMs: 2750 };
  return () => {
    networkDelay.range = { fromMs: 0, toMs: 0 };
  };
}

const restart = (home: Home) => home.restart(1);
const sleep = (home: Home) => {
  home.expireLogins();
  return home.sleep(7200, 10_000);
};
const stay = () => {};

const AUTH = '/auth';
const IDENTITY_POOL = '/cognito-identity.amazonaws.com';
const lost = ['connected', 'cloudLost', 'connected'];
const kept = ['connected'];

const outages: [string, (home: Home) => () => void, (home: Home) => unknown, string[]][] = [
  ['the broker is down', stopBroker, stay, lost],
  ['the broker is down, and the user opens the app', stopBroker, sleep, lost],
  ['all services answer 500, and the app restarts', answerAll({ path: '/', status: 500 }), restart, lost],
  ['all services answer 500, and the user opens the app', answerAll({ path: '/', status: 500 }), sleep, lost],
  ['all services answer 429, and the app restarts', answerAll({ path: '/', status: 429 }), restart, lost],
  ['the auth service answers after 20 s', answerAll({ path: AUTH, delayMs: 20_000 }), sleep, lost],
  ['a gateway closes each connection after 0.7 s', closeConnections(700), stay, lost],
  [
    'a gateway closes each connection after 0.7 s, and the user opens the app',
    closeConnections(700),
    sleep,
    lost,
  ],
  ['a filter replaces the credentials', answerAll({ path: IDENTITY_POOL, body: '<html>' }), restart, lost],
  ['messages take 2.5 s', slowDown, stay, kept],
];

/** Counts the app's requests, including those for a connection to the broker. */
function countRequests({ sentRequests, cloud: { broker } }: Home) {
  const openings = vi.spyOn(broker, 'admits');
  let before = 0;
  return () => {
    const total =
      sentRequests.filter((request) => request.startsWith('http')).length + openings.mock.calls.length;
    const count = total - before;
    before = total;
    return count;
  };
}

test.each(outages.flatMap((outage) => [1, 8].map((minutes) => [minutes, ...outage] as const)))(
  'for %i min %s: few requests, true statements, and a quick return',
  async (minutes, _, begin, act, expectedLinks) => {
    const home = await startHomeSimulation(createDice(3).random);
    changePhone('network', { type: 'wifi', isInternetReachable: true });
    await home.pass(10);
    const { hub, probe } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
    await home.pass(30);
    const links: string[] = [];
    let reportedAt = 0;
    home.onAction((action) => {
      if (wifiActionCreators.notify.match(action) && action.payload.deviceId === hub.id)
        reportedAt = home.now();
    });
    const pass = async (seconds: number) => {
      for (let second = 0; second < seconds; second += 1) {
        await home.pass(1);
        const cook = { deviceId: hub.id, probeAddress: probe.address };
        const link = cookConnectionSelector(home.getState(), cook);
        if (link !== links.at(-1)) links.push(link);
      }
    };

    const takeCount = countRequests(home);
    const end = begin(home);
    await act(home);
    takeCount();
    const counts: number[] = [];
    for (let minute = 0; minute < minutes; minute += 1) {
      await pass(60);
      counts.push(takeCount());
    }
    end();
    const endedAt = home.now();
    // After the long outages the user opens the app, which then connects at once.
    const isOpened = minutes > 1;
    if (isOpened) home.reopenApp();
    while (reportedAt <= endedAt || links.at(-1) !== 'connected') await pass(1);

    expect(counts[0]).toBeLessThanOrEqual(30);
    expect(Math.max(0, ...counts.slice(5))).toBeLessThanOrEqual(5);
    expect((home.now() - endedAt) / 1000).toBeLessThanOrEqual(isOpened ? 5 : 30);
    expect(links).toEqual(expectedLinks);
  },
);

test('the app reconnects to the broker even if the identity pool can’t issue credentials to all phones', async () => {
  const home = await startHomeSimulation(createDice(3).random, { only: 'TV11' });
  await home.pass(600);
  answerAll({ path: IDENTITY_POOL, status: 400 })(home);
  const end = stopBroker(home);
  await home.pass(20);
  end();
  await home.pass(30);
  expect(home.cloud.broker.clientIds()).toHaveLength(1);
});

test.each([
  ['just after an outage', 150, 151, 0],
  ['just after an outage, and responses take 1 s', 150, 151, 1000],
  ['during a short outage', 20, 12, 0],
])('a change to a hub’s cook reaches the hub if it was made %s', async (_, lastsSec, pressedSec, delayMs) => {
  const pace = { fromMs: delayMs, toMs: delayMs };
  const home = await startHomeSimulation(createDice(5).random, { pace });
  changePhone('network', { type: 'wifi', isInternetReachable: true });
  await home.pass(10);
  const { hub } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
  await home.pass(30);
  setTimeout(stopBroker(home), 1000 * lastsSec);
  await home.pass(pressedSec);
  home.dispatch(deviceActionCreators.cancelCook({ deviceId: hub.id, requestId: 7, sessionId: 'steak' }));
  await home.pass(15);
  expect(hub.sessions).toEqual([]);
});

test.each([3, 15])(
  'a change to the cook of a close hub arrives at once if the broker has been down for %i s',
  async (seconds) => {
    const home = await startHomeSimulation(createDice(5).random);
    changePhone('network', { type: 'wifi', isInternetReachable: true });
    await home.pass(10);
    await home.connectHubs();
    const { hub } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
    await home.pass(30);
    stopBroker(home);
    await home.pass(seconds);
    home.dispatch(deviceActionCreators.cancelCook({ deviceId: hub.id, requestId: 7, sessionId: 'steak' }));
    await home.pass(2);
    expect(hub.sessions).toEqual([]);
  },
);

test('of two changes to a setting of a close hub, the last one counts if the connection drops in between', async () => {
  const home = await startHomeSimulation(() => 0.5);
  changePhone('network', { type: 'wifi', isInternetReachable: true });
  await home.pass(10);
  await home.connectHubs();
  const deviceId = home.hubs[0]?.id ?? '';
  const setVolume = (volume: number) =>
    home.dispatch(deviceActionCreators.updateSystem({ deviceId, payload: { volume }, command: 'audio' }));
  setVolume(20);
  const end = stopBroker(home);
  await home.pass(1);
  setVolume(80);
  await home.pass(2);
  end();
  await home.pass(10);
  expect(home.hubs[0]?.audio.volume).toBe(80);
});

test('a cook without reports counts as offline, not as cut off from the cloud, if the phone has no internet', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(10);
  const { hub, probe } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
  await home.pass(30);
  home.line.isUp = false;
  home.cloud.broker.disconnect();
  changePhone('network', { type: 'wifi', isInternetReachable: false });
  onTestFinished(() => changePhone('network', { type: 'wifi', isInternetReachable: true }));
  await home.pass(12);
  const cook = { deviceId: hub.id, probeAddress: probe.address };
  expect(cookConnectionSelector(home.getState(), cook)).toBe('phoneOffline');
});

test('an update of the firmware that ends during a short outage counts as ended soon after it', async () => {
  // With short pauses between its attempts, the app reconnects before the connection counts as lost.
  const home = await startHomeSimulation(() => 0.1, { only: 'TP21-6-WIFI' });
  await home.pass(20);
  const deviceId = home.cookers[0]?.id ?? '';
  const isUpdating = () => isUpdatingFirmware(home.getState().Device.uniqueDevices[deviceId] ?? {});
  home.dispatch(deviceActionCreators.ota({ deviceId, manifest: { version: '1.4.0' } }));
  await home.pass(50);
  const end = stopBroker(home);
  await home.pass(15);
  expect(home.cookers[0]?.hardware.manifest_version).toBe('1.4.0');
  expect(isUpdating()).toBe(true);
  end();
  await home.pass(15);
  expect(isUpdating()).toBe(false);
});

test('two short outages in a row don’t look like a long one', async () => {
  const home = await startHomeSimulation(createDice(5).random, { only: 'TV11' });
  const { broker } = home.cloud;
  await home.pass(20);
  const end = stopBroker(home);
  await home.pass(2);
  end();
  while (broker.clientIds().length === 0) await home.pass(0.5);
  await home.pass(1);
  stopBroker(home);
  await home.pass(8);
  expect(home.getState().Wifi.isInDoubt).toBeFalsy();
  await home.pass(4);
  expect(home.getState().Wifi.isInDoubt).toBe(true);
});

test('stored readings don’t look current for long if the login hangs after a start', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(10);
  const { hub, probe } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
  await home.pass(30);
  home.cloud.switches.add({ path: AUTH, silence: 'hang' });
  await home.restart(1);
  await home.pass(21);
  const cook = { deviceId: hub.id, probeAddress: probe.address };
  expect(cookConnectionSelector(home.getState(), cook)).toBe('cloudLost');
});

test('readings don’t look current for long if a firewall starts to block web sockets silently', async () => {
  const home = await startHomeSimulation(createDice(3).random);
  changePhone('network', { type: 'wifi', isInternetReachable: true });
  await home.pass(10);
  const { hub, probe } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
  await home.pass(30);
  const { broker } = home.cloud;
  const block = () => {
    for (const connection of home.connections) connection.state = 'dead';
  };
  vi.spyOn(broker, 'serve').mockImplementation(block);
  block();
  await home.pass(27);
  const cook = { deviceId: hub.id, probeAddress: probe.address };
  expect(cookConnectionSelector(home.getState(), cook)).toBe('cloudLost');
});

test('the app connects without being reopened if the login failed after the first sign-in', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const end = answerAll({ path: AUTH, status: 500 })(home);
  await home.pass(60);
  expect(home.getState().Wifi.clientStatus).toBe('disconnected');
  end();
  await home.pass(300);
  expect([home.getState().Wifi.clientStatus, home.cloud.broker.clientIds()]).toEqual([
    'connected',
    [expect.any(String)],
  ]);
});

test.each([2, 60])(
  'the app connects within seconds after the first login has failed for %i s',
  async (seconds) => {
    const home = await startHomeSimulation(createDice(3).random);
    const end = answerAll({ path: AUTH, status: 500 })(home);
    await home.pass(seconds);
    end();
    await home.pass(20);
    expect(home.getState().Wifi.clientStatus).toBe('connected');
  },
);

test('the app reconnects by itself after an outage, also if the user has no appliances', async () => {
  const home = await startHomeSimulation(() => 0.5, { hasAppliances: false });
  await home.pass(20);
  const end = stopBroker(home);
  await home.restart(1);
  await home.pass(60);
  expect(home.getState().Wifi.clientStatus).toBe('disconnected');
  end();
  await home.pass(300);
  expect(home.getState().Wifi.clientStatus).toBe('connected');
});

test('the app soon tries again if the user opens it just before the end of an outage', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  const end = stopBroker(home);
  await home.pass(180);
  home.reopenApp();
  await home.pass(1);
  end();
  await home.pass(5);
  expect(home.cloud.broker.clientIds()).toHaveLength(1);
});

test('a user who presses Reconnect doesn’t wait for a request that hangs', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  const end = answerAll({ path: IDENTITY_POOL, delayMs: 100_000 })(home);
  await home.restart(1);
  await home.pass(12);
  end();
  home.dispatch(wifiActionCreators.connectClient());
  await home.pass(2);
  expect(home.cloud.broker.clientIds()).toHaveLength(1);
});

test.each<[string, Fault]>([
  ['refuses', { path: IDENTITY_POOL, status: 400 }],
  ['hangs', { path: IDENTITY_POOL, silence: 'hang' }],
])('a newly shared appliance doesn’t cut off the others if the identity pool %s', async (_, fault) => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  answerAll(fault)(home);
  const change = { shouldReconnectIot: true, isDeviceListUpdated: true };
  home.dispatch(deviceActionCreators.syncSharedDevices(change));
  await home.pass(10);
  expect(home.cloud.broker.clientIds()).toHaveLength(1);
});

test('a cook stays connected while the login for a newly shared appliance hangs', async () => {
  const home = await startHomeSimulation(() => 0.5);
  await home.pass(10);
  const { hub, probe } = startManualCook(home, { targetTemp: 190, restTime: 0, place: 'counter' });
  await home.pass(30);
  answerAll({ path: AUTH, silence: 'hang' })(home);
  const change = { shouldReconnectIot: true, isDeviceListUpdated: true };
  home.dispatch(deviceActionCreators.syncSharedDevices(change));
  await home.pass(5);
  const from = home.actions.length;
  const links = new Set<string>();
  for (let sec = 0; sec < 50; sec += 1) {
    await home.pass(1);
    links.add(cookConnectionSelector(home.getState(), { deviceId: hub.id, probeAddress: probe.address }));
  }
  expect([...links]).toEqual(['connected']);
  const isReport = (action: UnknownAction) =>
    wifiActionCreators.notify.match(action) && action.payload.deviceId === hub.id;
  expect(home.actions.slice(from).some(isReport)).toBe(true);
});

test('the app uses its credentials again when the user opens it', async () => {
  const home = await startHomeSimulation(createDice(3).random, { only: 'TV11' });
  await home.pass(20);
  const from = home.sentRequests.length;
  for (const seconds of [60, 600]) {
    await home.sleep(seconds);
    await home.pass(20);
    expect(home.cloud.broker.clientIds()).toHaveLength(1);
  }
  expect(home.sentRequests.slice(from).filter((request) => request.includes(IDENTITY_POOL))).toEqual([]);
});

test('a new sign-in requests new credentials, because the broker may be refusing the old ones', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  const from = home.sentRequests.length;
  await iotSession.signOut();
  home.dispatch(wifiActionCreators.connectClient());
  await home.pass(5);
  expect(home.sentRequests.slice(from).filter((request) => request.includes(IDENTITY_POOL))).toHaveLength(1);
});

test('the app requests a new login if the identity pool refuses the stored one', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  await home.pass(20);
  const login = { cognito_token: 'refused', cognito_expires_at: home.now() + 3600_000 };
  home.dispatch(authActionCreators.setUser(login));
  home.dispatch(wifiActionCreators.connectClient());
  await home.pass(5);
  expect(home.cloud.broker.clientIds()).toHaveLength(1);
});

test('if the user opens the app after a long outage and the first attempt to connect hangs, another one soon follows', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const { broker } = home.cloud;
  await home.pass(20);
  const end = stopBroker(home);
  await home.pass(300);
  end();
  vi.spyOn(broker, 'serve').mockImplementationOnce(() => {});
  home.reopenApp();
  await home.pass(6);
  expect(broker.clientIds()).toHaveLength(1);
});

test('a connection that closed at once doesn’t delay commands later', async () => {
  const home = await startHomeSimulation(() => 0.5, { only: 'TV11' });
  const { broker } = home.cloud;
  await home.pass(20);
  broker.disconnect();
  await home.pass(0.5);
  while (broker.clientIds().length === 0) await home.pass(0.5);
  await home.pass(1);
  broker.disconnect();
  await home.pass(60);

  for (const connection of home.connections) connection.state = 'dead';
  const payload = { command: 'device/update', data: { device_name: 'Oven' }, requestId: 'rename' };
  const deviceId = home.ovens[0]?.id ?? '';
  home.dispatch(wifiActionCreators.publish({ deviceId, version: 'v3', payload }));
  await home.pass(3);
  const commands = broker.getMessages(deviceId).filter(({ from }) => from);
  expect(JSON.stringify(commands)).toContain(payload.requestId);
});

test.each([
  ['the broker was down', stopBroker],
  ['a gateway closed each connection', closeConnections(700)],
])('a command reaches the cooker if the user presses the button just after %s', async (_, begin) => {
  const home = await startHomeSimulation(createDice(5).random, { only: 'TP21-6-WIFI' });
  await home.pass(20);
  const end = begin(home);
  await home.pass(150);
  end();
  const payload = { updates: ['set_operation'], values: [{ action: OPERATING_COMMAND.STOP, command: 7 }] };
  const deviceId = home.cookers[0]?.id ?? '';
  home.dispatch(wifiActionCreators.publish({ deviceId, version: 'v1', payload }));
  await home.pass(3);
  expect(home.cloud.broker.getMessages(`${deviceId}/cmd/set_operation`)).toHaveLength(1);
});

test('a hub’s cook starts if the user presses the button during an outage of 15 seconds', async () => {
  const home = await startHomeSimulation(createDice(5).random);
  changePhone('network', { type: 'wifi', isInternetReachable: true });
  await home.pass(40);
  setTimeout(stopBroker(home), 15_000);
  await home.pass(2);
  const { hub } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
  await home.pass(20);
  expect(hub.sessions).toHaveLength(1);
});

test('a hub’s cook starts as soon as Bluetooth is connected if the user presses the button during an outage', async () => {
  const home = await startHomeSimulation(createDice(5).random);
  changePhone('network', { type: 'wifi', isInternetReachable: true });
  await home.pass(40);
  stopBroker(home);
  await home.pass(2);
  const { hub } = startManualCook(home, { targetTemp: 90, restTime: 0, place: 'counter' });
  await home.pass(1);
  home.dispatch(bluetoothActionCreators.scanForDeviceAndConnect({ deviceId: hub.id }));
  while (!home.getState().Device.uniqueDevices[hub.id]?.is_bt_connected) await home.pass(0.5);
  await home.pass(3);
  expect(hub.sessions).toHaveLength(1);
});
