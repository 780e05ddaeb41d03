import type { UnknownAction } from '@reduxjs/toolkit';
import { onTestFinished, vi } from 'vitest';
import { watchSignIns } from '@/app/events/resumeSession';
import { dispatchStartActions, handleAppStateChange } from '@/app/events/useAppEvent';
import { watchNetwork } from '@/app/events/useNetworkEvent';
import { watchNotifications } from '@/app/events/useNotificationEvent';
import { families } from '@/app/store/families';
import { createPersistor } from '@/app/store/persistence';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { config } from '@/base/config';
import { watchReachedRecipeSteps } from '@/cooking/guided/engine/thermometer/watchReachedRecipeSteps';
import { watchAppliances } from '@/devices/alerts/changes/watchAppliances';
import { watchBluetooth } from '@/devices/bluetooth/intake';
import { loadMqttModule } from '@/devices/iot/TorvelAWSIoTProvider';
import { watchCommands } from '@/devices/protocol/watchCommands';
import { bluetooth } from '@/platform/bluetooth';
import { authService } from '@/platform/identity';
import { storage } from '@/platform/keyValue';
import { browserStorage } from '@/platform/keyValue/browserStorage';
import { monotonicClock } from '@/platform/monotonicClock';
import type { LocalNotification } from '@/platform/notifications/types';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import { push } from '@/platform/push';
import { splash } from '@/platform/splash';
import { type AppStore, getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { type RootState, slices } from '@/state/slices';
import { resetModuleVariables } from '@/testing/moduleResets';
import { startTestStore } from '@/testing/testStore';
import type { DelayRange } from '../../../simulator/control/networkDelay';
import { createAccount } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';
import { startCloudInProcess } from '../../../simulator/inProcess';
import { openPhoneBluetooth, type PhoneSystem } from '../phoneBluetooth';
import { createDeviceRecords, plugInAppliances } from './appliances';
import { provideBrokerConnection } from './mqttInProcess';
import { changePhone, setAppMessageListener } from './phoneInProcess';

const START = Date.UTC(2026, 0, 1);
/** Time step of the simulation. Messages are delivered between two steps. */
const STEP_MS = 500;
/** Time step while the app is closed for hours. It is longer, because no messages are pending then. */
const CLOSED_STEP_MS = 10_000;
const HOUR_SEC = 3600;
/** A busy phone needs up to this long to store a change. */
const STORING_MS = 5000;
/** More timers than this within a step indicate an endless loop. */
const MOST_TIMERS = 20_000;

/** The app's state when the phone closed it. After a sudden end, changes made after `storedUntil` may be lost. */
interface ClosedAppState {
  state: RootState;
  isSudden: boolean;
  storedUntil: number;
}

/** Something that alerts the user: a message from the cloud, or a notification of the app. */
interface PhoneAlert {
  at: number;
  /**
   * Id of the app's notification, which for a hub's alert is the id of its rule. "cloud" for a message from the cloud.
   */
  id: string | 'cloud';
  title?: string;
  body?: string;
  /** Id of what the alert is about, such as a cook. */
  groupId?: string;
}

interface HomeOptions {
  hasAppliances?: boolean;
  /** Model of Ann's only appliance. By default she has ten. */
  only?: string;
  /**
   * Operating system whose Bluetooth implementation the app uses. By default the app uses the simulated radio directly.
   */
  system?: PhoneSystem;
  /** Slows down the connection to the cloud. */
  pace?: DelayRange;
}

/**
 * Loads the modules that the app's sagas import when first needed. Loading takes real time, and the simulated clock
 * doesn't wait for it.
 */
const loadLazyModules = () =>
  Promise.all([
    loadMqttModule(),
    import('@/cloud/analytics/endpointProfile'),
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/cookingHistory'),
    import('@/cloud/graphql/documents/sharing'),
    import('@/devices/sharing/changeShare'),
  ]);

/**
 * Starts Ann's whole app without its screens, and her kitchen with ten appliances, or with none yet. Bluetooth and the
 * cloud connection are the app's own, but their messages take no real time. All share one clock.
 */
export async function startHomeSimulation(
  random: () => number,
  { hasAppliances = true, only, system, pace }: HomeOptions = {},
) {
  await loadLazyModules();
  vi.useFakeTimers({
    now: START,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
  // Replace the function without a spy, which would record every number.
  const { random: realRandom } = Math;
  Math.random = random;
  /** How far the phone's clock is ahead of the real time, in ms. */
  let leadMs = 0;
  const now = () => Date.now() - leadMs;
  // Provide the clock that phones have, which is right even after sleep. In a browser the app has to guess whether the
  // machine has slept.
  const { now: readMonotonicClock } = monotonicClock;
  monotonicClock.now = now;
  const world = await startCloudInProcess({
    database: ':memory:',
    now,
    latencyMs: () => 20 + 300 * random() ** 3,
  });
  const { cloud, connections } = world;
  if (pace) cloud.networkDelay.range = pace;
  const before = { ...config };
  Object.assign(config, {
    PRISMA_ENDPOINT: `${cloud.url}/{service}`,
    GRAPHQL_ENDPOINT: `${cloud.url}/graphql`,
    API_ENDPOINT: `${cloud.url}/`,
    PUBSUB_ENDPOINT: `${cloud.url.replace('http', 'ws')}/mqtt`,
    IDENTITY_POOL_ENDPOINT: `${cloud.url}/cognito-identity.amazonaws.com`,
  });
  let isUp = true;
  const line = {
    get isUp() {
      return isUp;
    },
    /** Changes the connection and tells the cloud, which holds back its push messages until the phone is online. */
    set isUp(next) {
      isUp = next;
      cloud.phones.change('network', { type: next ? 'wifi' : 'none', isInternetReachable: next });
    },
  };
  const sentRequests: string[] = [];
  const bluetoothValues = { count: 0 };
  vi.stubGlobal('fetch', (...request: Parameters<typeof world.fetch>) => {
    sentRequests.push(String(request[0]));
    return line.isUp ? world.fetch(...request) : Promise.reject(new TypeError('Failed to fetch'));
  });
  cloud.broker.onMessage(({ topic }) => sentRequests.push(topic));
  provideBrokerConnection((address) => {
    const phone = world.dial(address);
    if (!line.isUp) setImmediate(() => phone.destroy());
    return phone;
  });

  const ann = createAccount(cloud, { email: 'ann@example.com', displayName: 'Doe, Ann' });
  const issueToken = () => issueIdToken(cloud, ann, 'password', Math.floor(now() / 1000));
  vi.spyOn(authService, 'refreshToken').mockImplementation(async () => {
    if (!line.isUp) throw new Error('auth/network-request-failed');
    return { token: issueToken() };
  });
  const appliances = hasAppliances
    ? plugInAppliances(cloud, ann.id, only)
    : { hubs: [], ovens: [], cookers: [] };
  const central = cloud.radio.openCentral();
  const phoneBluetooth = system ? await openPhoneBluetooth(system, central) : central;
  Object.assign(bluetooth, phoneBluetooth);
  for (const operation of ['scan', 'connect', 'read', 'write', 'startNotification'] as const) {
    const runOperation = phoneBluetooth[operation] as (...values: unknown[]) => Promise<never>;
    bluetooth[operation] = (...values: unknown[]) => {
      sentRequests.push(`Bluetooth: ${operation}`);
      return runOperation(...values);
    };
  }
  central.onValue(() => {
    bluetoothValues.count += 1;
  });
  splash.hide();

  // Delay idle callbacks. A phone in use is rarely idle, so storing several things takes a while.
  vi.stubGlobal('requestIdleCallback', (task: () => void, { timeout = 0 }: IdleRequestOptions) =>
    setTimeout(task, timeout * random()),
  );
  vi.stubGlobal('cancelIdleCallback', clearTimeout);

  /** Stores the app's data on the phone until `stop` is called. */
  function startPersisting(store: AppStore) {
    let unsubscribe = () => {};
    const subscribe: AppStore['subscribe'] = (listener) => {
      unsubscribe = store.subscribe(listener);
      return unsubscribe;
    };
    const persistor = createPersistor({ ...store, subscribe }, slices);
    persistor.persist();
    return {
      flush: persistor.flush,
      /** Drops all changes that haven't been written yet. */
      stop() {
        unsubscribe();
        const write = vi.spyOn(storage, 'write').mockReturnValue(true);
        persistor.flush();
        write.mockRestore();
      },
    };
  }

  const actionListeners = new Set<(action: UnknownAction) => void>();

  /** Passes each dispatched action to the listeners, also after the app has restarted. */
  function forwardActions(actions: UnknownAction[]) {
    const push = actions.push.bind(actions);
    actions.push = (action) => {
      for (const listener of actionListeners) listener(action as UnknownAction);
      return push(action);
    };
  }

  function startApp(state: Parameters<typeof startTestStore<typeof slices>>[0] & object = {}) {
    const app = startTestStore<typeof slices>({ ...state, families: Object.values(families) });
    forwardActions(app.actions);
    const store = getStore();
    const memory = startPersisting(store);
    dispatchStartActions(store);
    const stopFunctions = [
      watchBluetooth(store),
      watchNetwork(store),
      watchAppliances(store),
      watchCommands(store),
      watchReachedRecipeSteps(store),
      watchSignIns(store),
      watchNotifications(),
    ];
    const close = () => {
      memory.stop();
      for (const stop of stopFunctions) stop();
      app.stop();
    };
    return { ...app, close, storeAll: memory.flush };
  }

  let app = startApp({
    state: {
      Auth: {
        user: { user_id: ann.id, email: ann.email, token: issueToken(), expires_at: Date.now() + 3600_000 },
      },
      UserClient: { clientId: 'phone' },
      Device: {
        deviceCategories: CATEGORIES,
        uniqueDevices: hasAppliances ? createDeviceRecords(only) : {},
      },
    },
  });

  const startListeners = new Set<(last: ClosedAppState) => void>();
  const userActionListeners = new Set<(action: UnknownAction) => void>();
  let isAsleep = false;
  const sleeps: { from: number; until: number }[] = [];
  let isLocked = false;
  const phoneAlerts: PhoneAlert[] = [];
  cloud.phones.on('push', async (data) => {
    const message = data as PhoneEvents['push'];
    if (message.to !== (await push.getToken())) return;
    // Record the cloud's message at once if the app is in the background, because the phone itself shows it then.
    // Otherwise pass it to the app.
    const { title, body, threadId: groupId } = message;
    if (isAsleep || isLocked) phoneAlerts.push({ at: now(), id: 'cloud', title, body, groupId });
    else changePhone('push', message);
  });
  setAppMessageListener((type, data) => {
    if (type !== 'notification') return;
    const { id, title, body, data: details } = data as LocalNotification;
    const isFromCloud = id.startsWith('localId:');
    phoneAlerts.push({ at: now(), id: isFromCloud ? 'cloud' : id, title, body, groupId: details.groupId });
  });

  /**
   * Closes the app for some seconds, or until `isWanted` returns true, then starts it with what was stored. After a
   * sudden end the latest changes are missing.
   */
  async function restart(closedSec = 0, { isSudden = false, isWanted = (): boolean => false } = {}) {
    if (!isSudden) app.storeAll();
    const last = { state: app.getState(), isSudden, storedUntil: now() - (isSudden ? STORING_MS : 0) };
    app.close();
    cloud.broker.disconnect();
    central.close();
    isAsleep = true;
    const stepMs = closedSec < HOUR_SEC ? STEP_MS : CLOSED_STEP_MS;
    for (let remainingSec = closedSec; remainingSec > 0 && !isWanted(); remainingSec -= 60) {
      await pass(Math.min(remainingSec, 60), stepMs);
    }
    isAsleep = false;
    resetModuleVariables();
    app = startApp();
    for (const listener of startListeners) listener(last);
  }

  /**
   * Advances the time for the app, the cloud and the appliances. All effects of a timer end before the next one fires.
   */
  async function pass(seconds: number, stepMs = STEP_MS) {
    for (let left = seconds * 1000; left > 0; left -= stepMs) {
      let isOver = false;
      setTimeout(
        () => {
          isOver = true;
        },
        Math.min(left, stepMs),
      );
      for (let count = 0; !isOver; count += 1) {
        if (count > MOST_TIMERS) throw new Error('The app starts timers of 0 ms endlessly');
        vi.advanceTimersToNextTimer();
        await world.waitUntilIdle();
      }
      cloud.kitchen.pass(Math.min(left, stepMs) / 1000);
      await world.waitUntilIdle();
    }
  }

  /**
   * Puts the phone to sleep: its timers stop, and its connections time out. Bluetooth wakes it for a moment, as on real
   * phones. The user wakes it if `watch` returns true.
   */
  async function sleep(seconds: number, stepMs = 1000, watch: (elapsedSec: number) => unknown = () => {}) {
    isAsleep = true;
    const from = now();
    changePhone('appState', { state: 'background' });
    handleAppStateChange(getStore(), 'background');
    for (const { phone } of connections) phone.connection.state = 'dead';
    const begin = Date.now();
    for (let isWokenByUser = false; !isWokenByUser && Date.now() - begin < seconds * 1000; ) {
      const elapsedSec = (Date.now() - begin) / 1000;
      vi.setSystemTime(Date.now() + stepMs);
      cloud.kitchen.pass(stepMs / 1000);
      isWokenByUser = watch(elapsedSec) === true;
      await world.waitUntilIdle();
    }
    if (Date.now() - begin > 45_000) cloud.broker.disconnect();
    isAsleep = false;
    sleeps.push({ from, until: now() });
    changePhone('appState', { state: 'active' });
    handleAppStateChange(getStore(), 'activeFromBackground');
  }

  /** Takes the phone offline. Returns a function that reconnects it. */
  function loseNetwork() {
    line.isUp = false;
    for (const open of connections) open.state = 'dead';
    changePhone('network', { type: 'none', isInternetReachable: false });
    return () => {
      line.isUp = true;
      changePhone('network', { type: 'wifi', isInternetReachable: true });
    };
  }

  /**
   * Puts the app into the background and opens it again. The app then retries the appliances that it had excluded
   * because they broke its cloud connection.
   */
  function reopenApp() {
    handleAppStateChange(getStore(), 'background');
    handleAppStateChange(getStore(), 'activeFromBackground');
  }

  /** Locks the phone while the app keeps running. Returns a function that unlocks it. */
  function lock() {
    isLocked = true;
    changePhone('appState', { state: 'background' });
    handleAppStateChange(getStore(), 'background');
    return () => {
      isLocked = false;
      changePhone('appState', { state: 'active' });
      handleAppStateChange(getStore(), 'activeFromBackground');
    };
  }

  /** Connects the hubs by Bluetooth, one after the other, as Ann did when she set them up. */
  async function connectHubs() {
    for (const { id: deviceId } of appliances.hubs) {
      app.dispatch(bluetoothActionCreators.scanForDeviceAndConnect({ deviceId }));
      while (!app.getState().Device.uniqueDevices[deviceId]?.is_bt_connected) await pass(1);
    }
  }

  /** Sets how far the phone's clock is ahead of the real time, in ms. */
  function setClock(nextLeadMs: number) {
    vi.setSystemTime(now() + nextLeadMs);
    leadMs = nextLeadMs;
  }

  /** Makes the account's token and the identity pool's login expire at the same time. */
  function expireLogins() {
    app.dispatch(authActionCreators.setUser({ expires_at: Date.now(), cognito_expires_at: Date.now() }));
  }

  onTestFinished(async () => {
    app.close();
    browserStorage.clear();
    await world.close();
    Object.assign(config, before);
    Math.random = realRandom;
    monotonicClock.now = readMonotonicClock;
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  return {
    dispatch: ((action: Parameters<typeof app.dispatch>[0]) => {
      for (const listener of userActionListeners) listener(action);
      return app.dispatch(action);
    }) as typeof app.dispatch,
    /** Calls the listener for what users do in the app, not for what the app does by itself. */
    onUserAction: (listener: (action: UnknownAction) => void) => void userActionListeners.add(listener),
    getState: () => app.getState(),
    onAction: (listener: (action: UnknownAction) => void) => void actionListeners.add(listener),
    /** Actions dispatched since the app's last start. */
    get actions() {
      return app.actions;
    },
    ...appliances,
    ann,
    cloud,
    restart,
    /** Calls the listener when the app has restarted. */
    onStart: (listener: (last: ClosedAppState) => void) => void startListeners.add(listener),
    /** The app's requests to services, appliances and Bluetooth. */
    sentRequests,
    /** Number of values received by Bluetooth. */
    bluetoothValues,
    /** All alerts on the phone, also while the app is closed. */
    phoneAlerts: phoneAlerts as readonly PhoneAlert[],
    connections,
    line,
    pass,
    sleep,
    /** Whether the phone is asleep or the app is closed. */
    isAsleep: () => isAsleep,
    sleeps: sleeps as readonly (typeof sleeps)[number][],
    /** The real time, even if the phone's clock is wrong. */
    now,
    isClockRight: () => leadMs === 0,
    setClock,
    loseNetwork,
    reopenApp,
    lock,
    connectHubs,
    expireLogins,
  };
}

export type Home = Awaited<ReturnType<typeof startHomeSimulation>>;
