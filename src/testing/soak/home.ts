import type { UnknownAction } from '@reduxjs/toolkit';
import { onTestFinished, vi } from 'vitest';
import { watchSignIns } from '@/app/events/takeUp';
import { followAppState, launch } from '@/app/events/useAppEvent';
import { watchCommands } from '@/app/events/useCommandCenterEvent';
import { watchNetwork } from '@/app/events/useNetworkEvent';
import { watchNotifications } from '@/app/events/useNotificationEvent';
import { watchAppliances } from '@/app/events/useSmartDeviceEvent';
import { watchProbeSteps } from '@/app/events/useThermometerEventProcessor';
import { families } from '@/app/store/families';
import { createPersistor } from '@/app/store/persistence';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { config } from '@/base/config';
import { watchBluetooth } from '@/devices/bluetooth/intake';
import { loadConnection } from '@/devices/iot/TorvelAWSIoTProvider';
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
import { forgetAll } from '@/testing/forgetters';
import { startTestStore } from '@/testing/testStore';
import type { Pace } from '../../../simulator/control/slowLine';
import { createAccount } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';
import { openCloud } from '../../../simulator/inProcess';
import { openPhoneBluetooth, type PhoneSystem } from '../phoneBluetooth';
import { furnish, listRecords } from './appliances';
import { provideDial } from './mqttInProcess';
import { changePhone, followPhone } from './phoneInProcess';

const START = Date.UTC(2026, 0, 1);
/** What is on its way arrives between two of these. */
const STEP_MS = 500;
/** While the app is closed for hours, nothing is on its way. */
const CLOSED_STEP_MS = 10_000;
const HOUR_SEC = 3600;
/** A busy phone has stored a change after this time. */
const STORING_MS = 5000;
/** More than so many waits within such a step never end. */
const MOST_TIMERS = 20_000;

/** What the app was like when the phone closed it. What changed after `storedUntil` may be forgotten, after a sudden end only. */
interface LastMoment {
  state: RootState;
  isSudden: boolean;
  storedUntil: number;
}

/** Something that the phone calls people with: the cloud's message, or the app's own notification. */
interface Ring {
  at: number;
  /** Of the app's own one; an alert of a hub has its rule's. */
  id: string | 'cloud';
  title?: string;
  body?: string;
  /** The cook, or what else it belongs to. */
  groupId?: string;
}

interface Furnishing {
  isFurnished?: boolean;
  /** The model of her only appliance. */
  only?: string;
  /** With the app's own side of this phone's Bluetooth; else the radio is used as it is. */
  system?: PhoneSystem;
  /** How slow her line to the cloud is. */
  pace?: Pace;
}

/** What the app's workers load when they first need it. That takes real time, of which there is none in this world. */
const loadLateModules = () =>
  Promise.all([
    loadConnection(),
    import('@/cloud/analytics/endpointProfile'),
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/cookingHistory'),
    import('@/cloud/graphql/documents/sharing'),
    import('@/devices/sharing/changeShare'),
  ]);

/**
 * Ann's whole app without its screens, and her kitchen with ten appliances, or none yet. Both links are the real ones,
 * on lines that take no real time, and everybody has the same clock.
 */
export async function openHome(
  random: () => number,
  { isFurnished = true, only, system, pace }: Furnishing = {},
) {
  await loadLateModules();
  vi.useFakeTimers({
    now: START,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
  });
  // No spy: it would remember every number.
  const { random: realRandom } = Math;
  Math.random = random;
  /** So far the phone's clock is ahead of everybody else's. */
  let leadMs = 0;
  const now = () => Date.now() - leadMs;
  // A phone has one, where a page has to guess whether the machine has slept.
  const { now: readMonotonicClock } = monotonicClock;
  monotonicClock.now = now;
  const world = await openCloud({
    database: ':memory:',
    now,
    latencyMs: () => 20 + 300 * random() ** 3,
  });
  const { cloud, lines } = world;
  if (pace) cloud.line.pace = pace;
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
    /** The cloud's messages wait for it. */
    set isUp(next) {
      isUp = next;
      cloud.phones.change('network', { type: next ? 'wifi' : 'none', isInternetReachable: next });
    },
  };
  const asked: string[] = [];
  const told = { count: 0 };
  vi.stubGlobal('fetch', (...request: Parameters<typeof world.fetch>) => {
    asked.push(String(request[0]));
    return line.isUp ? world.fetch(...request) : Promise.reject(new TypeError('Failed to fetch'));
  });
  cloud.broker.onMessage(({ topic }) => asked.push(topic));
  provideDial((address) => {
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
  const machines = isFurnished ? furnish(cloud, ann.id, only) : { hubs: [], ovens: [], cookers: [] };
  const central = cloud.radio.openCentral();
  const ownSide = system ? await openPhoneBluetooth(system, central) : central;
  Object.assign(bluetooth, ownSide);
  for (const operation of ['scan', 'connect', 'read', 'write', 'startNotification'] as const) {
    const carryOut = ownSide[operation] as (...values: unknown[]) => Promise<never>;
    bluetooth[operation] = (...values: unknown[]) => {
      asked.push(`Bluetooth: ${operation}`);
      return carryOut(...values);
    };
  }
  central.onValue(() => {
    told.count += 1;
  });
  splash.hide();

  // A phone in use is rarely idle, so that what it stores one after the other takes a while.
  vi.stubGlobal('requestIdleCallback', (task: () => void, { timeout = 0 }: IdleRequestOptions) =>
    setTimeout(task, timeout * random()),
  );
  vi.stubGlobal('cancelIdleCallback', clearTimeout);

  /** Keeps on the phone what the app stores, until `stop`. */
  function keepStored(store: AppStore) {
    let unsubscribe = () => {};
    const subscribe: AppStore['subscribe'] = (listener) => {
      unsubscribe = store.subscribe(listener);
      return unsubscribe;
    };
    const persistor = createPersistor({ ...store, subscribe }, slices);
    persistor.persist();
    return {
      flush: persistor.flush,
      /** What wasn't written by now never is. */
      stop() {
        unsubscribe();
        const write = vi.spyOn(storage, 'write').mockReturnValue(true);
        persistor.flush();
        write.mockRestore();
      },
    };
  }

  const listeners = new Set<(action: UnknownAction) => void>();

  /** Says at once what is dispatched, also in the app that starts next. */
  function follow(actions: UnknownAction[]) {
    const push = actions.push.bind(actions);
    actions.push = (action) => {
      for (const listener of listeners) listener(action as UnknownAction);
      return push(action);
    };
  }

  function open(state: Parameters<typeof startTestStore<typeof slices>>[0] & object = {}) {
    const app = startTestStore<typeof slices>({ ...state, families: Object.values(families) });
    follow(app.actions);
    const store = getStore();
    const memory = keepStored(store);
    launch(store);
    const feeds = [
      watchBluetooth(store),
      watchNetwork(store),
      watchAppliances(store),
      watchCommands(store),
      watchProbeSteps(store),
      watchSignIns(store),
      watchNotifications(),
    ];
    const close = () => {
      memory.stop();
      for (const stop of feeds) stop();
      app.stop();
    };
    return { ...app, close, storeAll: memory.flush };
  }

  let app = open({
    state: {
      Auth: {
        user: { user_id: ann.id, email: ann.email, token: issueToken(), expires_at: Date.now() + 3600_000 },
      },
      UserClient: { clientId: 'phone' },
      Device: {
        deviceCategories: CATEGORIES,
        uniqueDevices: isFurnished ? listRecords(only) : {},
      },
    },
  });

  const starts = new Set<(last: LastMoment) => void>();
  const wishes = new Set<(action: UnknownAction) => void>();
  let isAsleep = false;
  const sleeps: { from: number; until: number }[] = [];
  let isLocked = false;
  const rings: Ring[] = [];
  cloud.phones.on('push', async (data) => {
    const message = data as PhoneEvents['push'];
    if (message.to !== (await push.getToken())) return;
    // The phone shows it by itself while the app isn't in front.
    const { title, body, threadId: groupId } = message;
    if (isAsleep || isLocked) rings.push({ at: now(), id: 'cloud', title, body, groupId });
    else changePhone('push', message);
  });
  followPhone((type, data) => {
    if (type !== 'notification') return;
    const { id, title, body, data: details } = data as LocalNotification;
    const isFromCloud = id.startsWith('localId:');
    rings.push({ at: now(), id: isFromCloud ? 'cloud' : id, title, body, groupId: details.groupId });
  });

  /**
   * The phone closes the app for so long, or until somebody wants it, and it starts with what was stored: all, unless the end came
   * suddenly.
   */
  async function restart(awaySec = 0, { isSudden = false, isWanted = (): boolean => false } = {}) {
    if (!isSudden) app.storeAll();
    const last = { state: app.getState(), isSudden, storedUntil: now() - (isSudden ? STORING_MS : 0) };
    app.close();
    cloud.broker.disconnect();
    central.close();
    isAsleep = true;
    const stepMs = awaySec < HOUR_SEC ? STEP_MS : CLOSED_STEP_MS;
    for (let leftSec = awaySec; leftSec > 0 && !isWanted(); leftSec -= 60) {
      await pass(Math.min(leftSec, 60), stepMs);
    }
    isAsleep = false;
    forgetAll();
    app = open();
    for (const listener of starts) listener(last);
  }

  /** Lets so many seconds pass for everybody: whatever falls due is carried to its end before the next. */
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
        if (count > MOST_TIMERS) throw new Error('The app waits for no time, again and again');
        vi.advanceTimersToNextTimer();
        await world.settle();
      }
      cloud.kitchen.pass(Math.min(left, stepMs) / 1000);
      await world.settle();
    }
  }

  /**
   * The phone's clocks stand still, and its connections starve. Bluetooth wakes it for a moment, as phones do, and so does a person for
   * whom `watch` answers true.
   */
  async function sleep(seconds: number, stepMs = 1000, watch: (passedSec: number) => unknown = () => {}) {
    isAsleep = true;
    const from = now();
    changePhone('appState', { state: 'background' });
    followAppState(getStore(), 'background');
    for (const { phone } of lines) phone.line.state = 'dead';
    const begin = Date.now();
    for (let isWanted = false; !isWanted && Date.now() - begin < seconds * 1000; ) {
      const passedSec = (Date.now() - begin) / 1000;
      vi.setSystemTime(Date.now() + stepMs);
      cloud.kitchen.pass(stepMs / 1000);
      isWanted = watch(passedSec) === true;
      await world.settle();
    }
    if (Date.now() - begin > 45_000) cloud.broker.disconnect();
    isAsleep = false;
    sleeps.push({ from, until: now() });
    changePhone('appState', { state: 'active' });
    followAppState(getStore(), 'activeFromBackground');
  }

  /** Gives how the phone comes back to its network. */
  function loseNetwork() {
    line.isUp = false;
    for (const open of lines) open.state = 'dead';
    changePhone('network', { type: 'none', isInternetReachable: false });
    return () => {
      line.isUp = true;
      changePhone('network', { type: 'wifi', isInternetReachable: true });
    };
  }

  /** Somebody takes the phone up again, which forgives appliances that the cloud disliked. */
  function lookAtPhone() {
    followAppState(getStore(), 'background');
    followAppState(getStore(), 'activeFromBackground');
  }

  /** The phone lies there, and the app runs on. Gives how somebody takes it up again. */
  function lock() {
    isLocked = true;
    changePhone('appState', { state: 'background' });
    followAppState(getStore(), 'background');
    return () => {
      isLocked = false;
      changePhone('appState', { state: 'active' });
      followAppState(getStore(), 'activeFromBackground');
    };
  }

  /** Connects the hubs by Bluetooth, one after the other, as their owner did when they were new. */
  async function meetHubs() {
    for (const { id: deviceId } of machines.hubs) {
      app.dispatch(bluetoothActionCreators.scanForDeviceAndConnect({ deviceId }));
      while (!app.getState().Device.uniqueDevices[deviceId]?.is_bt_connected) await pass(1);
    }
  }

  /** The phone shows another time than everybody else. */
  function setClock(nextLeadMs: number) {
    vi.setSystemTime(now() + nextLeadMs);
    leadMs = nextLeadMs;
  }

  /** All at once: the account's token and the identity pool's login. */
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
      for (const listener of wishes) listener(action);
      return app.dispatch(action);
    }) as typeof app.dispatch,
    /** Says what people do in the app, and not what it does by itself. */
    onWish: (listener: (action: UnknownAction) => void) => void wishes.add(listener),
    getState: () => app.getState(),
    onAction: (listener: (action: UnknownAction) => void) => void listeners.add(listener),
    /** What was dispatched since the app's start. */
    get actions() {
      return app.actions;
    },
    ...machines,
    ann,
    cloud,
    restart,
    /** Says when the app has started anew. */
    onStart: (listener: (last: LastMoment) => void) => void starts.add(listener),
    /** What the app has asked the services, the appliances and the radio. */
    asked,
    /** The values that came by Bluetooth. */
    told,
    /** How the phone has called people, whether the app runs or not. */
    rings: rings as readonly Ring[],
    lines,
    line,
    pass,
    sleep,
    /** Or the app is closed. */
    isAsleep: () => isAsleep,
    sleeps: sleeps as readonly (typeof sleeps)[number][],
    /** The right time, whatever the phone shows. */
    now,
    isClockRight: () => leadMs === 0,
    setClock,
    loseNetwork,
    lookAtPhone,
    lock,
    meetHubs,
    expireLogins,
  };
}

export type Home = Awaited<ReturnType<typeof openHome>>;
