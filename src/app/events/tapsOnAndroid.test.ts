import type * as ReactNative from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

interface Message {
  messageId: string;
  data: object;
  notification: object;
}
type Listener = (value: never) => void;

/** Simulated state of Android and of two libraries' native code. An app consists of a process and its screens. */
const phone = vi.hoisted(() => ({
  storage: new Map<string, string>(),
  appState: 'background',
  appStateListeners: new Set<(state: string) => void>(),
  /** The message that opened the current screens. Only readable while they are in the foreground. */
  intent: undefined as Message | undefined,
  isInFront: false,
  messages: {
    returnedBy: null as Message | null,
    started: new Set<string>(),
    listeners: new Set<Listener>(),
  },
  local: { last: null as object | null, listeners: new Set<Listener>() },
  followed: [] as unknown[],
}));

function listenTo<Value>(listeners: Set<Value>, listener: Value) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

vi.mock('react-native', async (importOriginal) => {
  const original = await importOriginal<typeof ReactNative>();
  return { ...original, Platform: { ...original.Platform, OS: 'android' } };
});
vi.mock('@react-native-firebase/messaging', () => ({
  getMessaging: () => ({}),
  onMessage: () => () => {},
  onTokenRefresh: () => () => {},
  async getInitialNotification() {
    const { messages, intent } = phone;
    const { returnedBy } = messages;
    messages.returnedBy = null;
    if (returnedBy) return returnedBy;
    if (!phone.isInFront || !intent || messages.started.has(intent.messageId)) return null;
    messages.started.add(intent.messageId);
    return intent;
  },
  onNotificationOpenedApp: (_: object, listener: Listener) => listenTo(phone.messages.listeners, listener),
}));
vi.mock('expo-notifications', () => ({
  DEFAULT_ACTION_IDENTIFIER: 'default',
  AndroidImportance: {},
  setNotificationHandler() {},
  async setNotificationChannelAsync() {},
  getLastNotificationResponse: () => phone.local.last,
  addNotificationResponseReceivedListener: (listener: Listener) => ({
    remove: listenTo(phone.local.listeners, listener),
  }),
}));
vi.mock('@/platform/appState', () => ({
  getAppState: () => phone.appState,
  onAppStateChange: (listener: (state: string) => void) => listenTo(phone.appStateListeners, listener),
}));
vi.mock('@/platform/keyValue', () => ({
  storage: {
    getString: (key: string) => phone.storage.get(key),
    set: (key: string, value: string) => phone.storage.set(key, value),
    remove: (key: string) => phone.storage.delete(key),
    subscribe: () => () => {},
  },
}));
vi.mock('@/platform/links', () => ({
  incomingLinks: { getInitialUrl: async () => undefined, onUrl: () => () => {} },
}));
vi.mock('@/navigation/navigationService', () => ({
  getCurrentRoute: () => undefined,
  waitForNavigationToBeReady: async () => true,
}));
vi.mock('@/ui/shared/navigateToTarget', () => ({
  isRouteAtTarget: () => false,
  navigateToTarget: ({ params }: { params: { id: string } }) => phone.followed.push(params.id),
}));

const waitForNavigation = () => vi.advanceTimersByTimeAsync(5000);

function setAppState(state: string) {
  phone.isInFront = state === 'active';
  phone.appState = state;
  for (const listener of [...phone.appStateListeners]) listener(state);
}

type Watch = () => () => void;
let mountScreens: Watch | undefined;
let unmountScreens: (() => void) | undefined;

/** Simulates that the system ends the process, without notifying the app. */
function endProcess() {
  vi.resetModules();
  for (const listeners of [phone.appStateListeners, phone.messages.listeners, phone.local.listeners]) {
    listeners.clear();
  }
  Object.assign(phone.messages, { returnedBy: null, started: new Set() });
  Object.assign(phone, { isInFront: false, appState: 'background' });
  phone.local.last = null;
  mountScreens = undefined;
  unmountScreens = undefined;
}

async function startProcess(): Promise<Watch> {
  // Load these modules again for each process. Modules replaced with `vi.mock` would keep their state.
  vi.doMock('@/platform/push', () => import('@/platform/push/index.ts'));
  vi.doMock('@/platform/notifications', () => import('@/platform/notifications/index.ts'));
  const { startTestStore } = await import('@/testing/testStore');
  const { watchNotifications } = await import('./useNotificationEvent');
  const { linkingOptions } = await import('@/app/links/linkingOptions');
  startTestStore({ state: { Auth: { user: { user_id: 'u1' } } } });
  return () => {
    const follow = (url?: string) => void (url && phone.followed.push(url));
    linkingOptions.getInitialURL(follow).then(follow);
    const stops = [linkingOptions.subscribe(follow), watchNotifications()];
    return () => {
      for (const stop of stops) stop();
    };
  };
}

async function openScreens(intent?: Message) {
  if (!unmountScreens) {
    phone.intent = intent;
    mountScreens ??= await startProcess();
    unmountScreens = mountScreens();
    await vi.advanceTimersByTimeAsync(20);
  }
  setAppState('active');
}

async function leave() {
  setAppState('background');
  await waitForNavigation();
}

/** Closes the screens but not the process, as when the user presses "Back" or the system needs memory. */
async function closeScreens() {
  await leave();
  unmountScreens?.();
  unmountScreens = undefined;
}

/** Returns the data of a notification that opens a link or a screen. */
const getData = (id: string) =>
  id.startsWith('torvel')
    ? { url: id }
    : { type: 'navigation', navigation: JSON.stringify({ routeName: 'Cook', params: { id } }) };

const taps = {
  async push(id: string) {
    const message = { messageId: id, data: getData(id), notification: {} };
    const isOpen = !!unmountScreens;
    await openScreens(message);
    if (isOpen) {
      phone.messages.returnedBy = message;
      for (const listener of [...phone.messages.listeners]) listener(message as never);
    }
    await waitForNavigation();
  },
  async local(id: string, isReportedFirst = true) {
    const notification = {
      date: 1,
      request: { identifier: id, trigger: null, content: { data: getData(id) } },
    };
    const report = () => {
      phone.local.last = { actionIdentifier: 'default', notification };
      for (const listener of [...phone.local.listeners]) listener(phone.local.last as never);
    };
    if (isReportedFirst) report();
    await openScreens();
    if (!isReportedFirst) report();
    await waitForNavigation();
  },
  lateLocal: (id: string) => taps.local(id, false),
};

beforeEach(() => {
  vi.useFakeTimers();
  phone.storage.clear();
  phone.followed = [];
  endProcess();
});
afterEach(() => void vi.useRealTimers());

test.each(
  (['push', 'local', 'lateLocal'] as const).flatMap((kind) => [
    { kind, form: 'a screen', prefix: 'cook' },
    { kind, form: 'an address', prefix: 'torvel://cook' },
  ]),
)('a tap on a notification ($kind) that leads to $form is followed only once', async ({ kind, prefix }) => {
  const tap = taps[kind];
  const ids = [1, 2, 3, 4, 5].map((number) => `${prefix}${number}`);
  const [first = '', second = '', third = '', fourth = '', fifth = ''] = ids;
  await tap(first);
  expect(phone.followed).toEqual([first]);
  await closeScreens();
  await tap(second);
  expect(phone.followed).toEqual([first, second]);
  await leave();
  await tap(third);
  await closeScreens();
  await tap(fourth);
  expect(phone.followed).toEqual([first, second, third, fourth]);

  await leave();
  await tap(fifth);
  await closeScreens();
  await openScreens();
  await waitForNavigation();
  expect(phone.followed).toEqual(ids);
});

test("when the user returns from the list of open apps, the notification that started the app isn't followed again", async () => {
  await taps.push('steak');
  const { intent } = phone;
  await leave();
  endProcess();
  await openScreens(intent);
  await waitForNavigation();
  expect(phone.followed).toEqual(['steak']);
});

test("an app that restarts, for example in another region, doesn't follow earlier taps again", async () => {
  await taps.push('steak');
  await leave();
  await taps.local('soup');
  expect(phone.followed).toEqual(['steak', 'soup']);
  const { last } = phone.local;
  const { intent } = phone;
  endProcess();
  phone.local.last = last;
  await openScreens(intent);
  await waitForNavigation();
  expect(phone.followed).toEqual(['steak', 'soup']);
});

test.each(['push', 'local', 'lateLocal'] as const)(
  'a tap (%s) that opens the app in a new time zone is followed after the restart',
  async (kind) => {
    await openScreens();
    await leave();
    const { keepTapForRestart } = await import('@/platform/restart/restartTap');
    phone.appStateListeners.add((state) => state === 'active' && keepTapForRestart());
    await taps[kind]('soup');
    endProcess();
    phone.followed = [];
    await openScreens();
    await waitForNavigation();
    expect(phone.followed).toEqual(['soup']);

    await closeScreens();
    await openScreens();
    await waitForNavigation();
    expect(phone.followed).toEqual(['soup']);
  },
);
