import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type * as Analytics from '@/platform/analytics';
import { liveActivities } from '@/platform/liveActivities';
import type { PhoneEvents } from '@/platform/phoneWorld/types';
import { getStore } from '@/state/access/store';
import { userClientActionCreators } from '@/state/userClient/actions';
import { startTestStore } from '@/testing/testStore';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { watchLiveActivityToken } from './useLiveActivityEvent';
import { watchNetwork } from './useNetworkEvent';
import { watchNotifications } from './useNotificationEvent';

const world = vi.hoisted(() => ({
  listeners: new Set<{ type: string; listener: (data: unknown) => void }>(),
  lasting: {} as Record<string, unknown>,
  sent: [] as { type: string; data: unknown }[],
  report: vi.fn(),
  logEvent: vi.fn(),
}));
const navigation = vi.hoisted(() => ({
  navigate: vi.fn(),
  setParams: vi.fn(),
  route: undefined as { name: string; params?: object } | undefined,
}));

vi.mock('@/platform/phoneWorld', () => ({
  onPhoneEvent(type: string, listener: (data: unknown) => void) {
    const entry = { type, listener };
    world.listeners.add(entry);
    return () => world.listeners.delete(entry);
  },
  getSimulatorValue: async (type: string) => world.lasting[type],
  sendToSimulator: (type: string, data: unknown) => world.sent.push({ type, data }),
}));
vi.mock('@/navigation/navigationService', () => ({
  navigationRef: {
    isReady: () => true,
    getRootState: () => ({ routes: [] }),
    dispatch: ({ payload }: { payload: { name: string; params?: object } }) =>
      navigation.navigate(payload.name, payload.params),
  },
  hasRoute: () => true,
  setParams: navigation.setParams,
  getCurrentRoute: () => navigation.route,
  isCurrentRouteIntroScreen: () => navigation.route?.name === 'SignIn',
  waitForNavigationToBeReady: async () => true,
}));
vi.mock('@/platform/analytics', async (importOriginal) => ({
  ...(await importOriginal<typeof Analytics>()),
  logEvent: world.logEvent,
}));
vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: world.report }));

async function emitPhoneEvent<Type extends keyof PhoneEvents>(type: Type, data: PhoneEvents[Type]) {
  for (const entry of [...world.listeners]) if (entry.type === type) entry.listener(data);
  await vi.advanceTimersByTimeAsync(0);
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('navigator', { onLine: true });
  vi.stubGlobal('addEventListener', () => {});
  vi.stubGlobal('removeEventListener', () => {});
  Object.assign(world, { lasting: {}, sent: [] });
  navigation.route = undefined;
});
afterEach(() => {
  vi.clearAllMocks();
  vi.useRealTimers();
});

type State = NonNullable<Parameters<typeof startTestStore>[0]>['state'];

async function startApp(state: State = {}) {
  const user = { user_id: 'u1', email: 'ann@example.com' };
  const app = startTestStore({ state: { Auth: { user }, UserClient: { clientId: 'c1' }, ...state } });
  const stops = [watchNetwork(getStore()), watchNotifications()];
  onTestFinished(() => {
    for (const stop of stops) stop();
    world.listeners.clear();
  });
  await vi.advanceTimersByTimeAsync(0);
  const types = () => app.actions.map(({ type }) => type).filter((type) => type !== 'SET_NET_INFO');
  return { ...app, types };
}

test('when the phone is online again, the app checks its connection to the cloud', async () => {
  const { types, getState } = await startApp();
  expect(getState().Network.netInfo).toMatchObject({ type: 'other', isInternetReachable: true });
  await emitPhoneEvent('network', { type: 'none', isInternetReachable: false });
  expect(types()).toEqual([]);
  await emitPhoneEvent('network', { type: 'wifi', isInternetReachable: null });
  await emitPhoneEvent('network', { type: 'wifi', isInternetReachable: true });
  expect(types()).toEqual(['WIFI_CONNECT_IOT_CONNECTION']);
  expect(getState().Network.netInfo).toMatchObject({ type: 'wifi', isInternetReachable: true });
});

const toRecipe = { category: '3', recipe_id: 'r1' };

test('a message that started the app opens its recipe two seconds after the first screen', async () => {
  world.lasting.launch = { kind: 'push', title: 'Dinner', data: toRecipe };
  await startApp();
  const event = { type: 'initial', title: 'Dinner', body: '' };
  expect(world.logEvent.mock.calls).toEqual([['notification.remote.opened', event]]);
  await vi.advanceTimersByTimeAsync(1999);
  expect(navigation.navigate).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  const params = { recipeId: 'r1', analytics: { screen_content_id: 'r1' } };
  expect(navigation.navigate.mock.calls).toEqual([['RecipeOverview', params]]);
});

test('an open dialog closes when a tapped message opens its page', async () => {
  await startApp();
  const drawer = modalPortal.show('ProgressDrawer', { sessionId: '7' });
  await emitPhoneEvent('push', { title: 'Hello', data: toRecipe, isOpened: true });
  await vi.advanceTimersByTimeAsync(499);
  expect(dialogs.getListed()).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(10);
  expect(await drawer.promise).toEqual({ data: drawer.modalID });
  expect(navigation.navigate).toHaveBeenCalledOnce();
});

const toReplies = (parentCommentId: string) =>
  JSON.stringify({ routeName: 'Replies', params: { parentCommentId, source: 'push' } });

test.each([
  ['another kind of cook', { ...toRecipe, category: '1' }],
  ['its own link', { ...toRecipe, url: 'torvel://basket' }],
  ['an unknown kind', { ...toRecipe, type: 'toString' }],
  ['a broken route', { type: 'navigation', navigation: '{' }],
])(
  'a tapped message with %s opens no screen, because other code handles it or nothing can be opened',
  async (_name, data) => {
    await startApp();
    await emitPhoneEvent('push', { title: 'Hello', data, isOpened: true });
    await vi.advanceTimersByTimeAsync(5000);
    expect(navigation.navigate).not.toHaveBeenCalled();
  },
);

test('a tapped message opens nothing while the user is signed out', async () => {
  await startApp({ Auth: { user: {} } });
  await emitPhoneEvent('push', { title: 'Hello', data: toRecipe, isOpened: true });
  await vi.advanceTimersByTimeAsync(5000);
  expect(navigation.navigate).not.toHaveBeenCalled();
});

test('a tapped message about the open screen updates its params, and records the campaign', async () => {
  const { actions } = await startApp();
  const data = { type: 'navigation', utm_medium: 'phone', utm_campaign: 'replies' };
  const tap = async (route: typeof navigation.route) => {
    await emitPhoneEvent('push', {
      title: 'A',
      data: { ...data, navigation: toReplies('7') },
      isOpened: true,
    });
    navigation.route = route;
    await vi.advanceTimersByTimeAsync(500);
  };
  const params = { parentCommentId: '7', source: 'push' };
  await tap({ name: 'Replies', params: { parentCommentId: '7', commentId: '8' } });
  expect(navigation.setParams.mock.calls).toEqual([[params]]);
  expect(actions.at(-1)).toEqual({
    type: 'APP_SET_UTM_TAGS',
    payload: { source: 'push', medium: 'phone', campaign: 'replies' },
  });
  // Open a new screen if the user is in another thread or on another screen by now.
  await tap({ name: 'Replies', params: { parentCommentId: '9' } });
  await tap({ name: 'HomeMain' });
  expect(navigation.setParams).toHaveBeenCalledTimes(1);
  expect(navigation.navigate.mock.calls).toEqual([
    ['Replies', params],
    ['Replies', params],
  ]);
});

test.each([
  ['CookerControl', { deviceId: 'D1' }, { deviceId: 'D1', analytics: {} }, false],
  ['CookerControl', { deviceId: 'D2' }, { deviceId: 'D1', analytics: {} }, true],
  ['ThermometerActiveCook', { deviceId: 'D1', sessionId: 2 }, { deviceId: 'D1', sessionId: '2' }, false],
  ['ThermometerActiveCook', { deviceId: 'D1', sessionId: 2 }, { deviceId: 'D1', probeAddress: 'P1' }, true],
  ['CookingHistory', undefined, undefined, false],
])(
  'a message about %s with the params %o, while that screen is open with %o, counts as new: %s',
  async (routeName, params, shown, isNew) => {
    const { types } = await startApp();
    navigation.route = { name: routeName, params: shown };
    const data = { type: 'navigation', navigation: JSON.stringify({ routeName, params }) };
    await emitPhoneEvent('push', { title: 'Done', data });
    expect(types()).toEqual(isNew ? ['NOTIFICATION_SET_HAS_NEW'] : []);
  },
);

test('a push message is displayed while the app is open, unless the screen that it is about is open', async () => {
  const { types } = await startApp();
  navigation.route = { name: 'Replies', params: { parentCommentId: '7' } };
  const message = (thread: string) => ({
    title: 'Ann replied',
    data: { type: 'navigation', navigation: toReplies(thread) },
    threadId: 'comments',
  });
  await emitPhoneEvent('push', message('7'));
  expect([types(), world.sent]).toEqual([[], []]);
  await emitPhoneEvent('push', message('8'));
  expect(types()).toEqual(['NOTIFICATION_SET_HAS_NEW']);
  expect(world.sent).toMatchObject([
    { type: 'notification', data: { title: 'Ann replied', body: '', data: { groupId: 'comments' } } },
  ]);
  expect(world.logEvent).toHaveBeenCalledTimes(2);

  const [shown] = world.sent as { data: { id: string } }[];
  await emitPhoneEvent('notificationPress', { id: shown?.data.id ?? '' });
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
});

test.each([[undefined], ['{'], ['{"params":{}}']])(
  'a push message with the unreadable destination %s is still displayed, but without a destination',
  async (destination) => {
    await startApp();
    const data = { type: 'navigation', navigation: destination as string };
    await emitPhoneEvent('push', { title: 'Dinner is ready', data });
    expect(world.sent).toEqual([
      {
        type: 'notification',
        data: expect.objectContaining({ title: 'Dinner is ready', data: { groupId: '' } }),
      },
    ]);
  },
);

test('many new push tokens within a second are reported as one error, and each token is passed on', async () => {
  const { types } = await startApp();
  for (let count = 0; count < 11; count++) await emitPhoneEvent('pushToken', { token: `t${count}` });
  await emitPhoneEvent('pushToken', { token: '' });
  await vi.advanceTimersByTimeAsync(1000);
  expect(world.report.mock.calls).toEqual([
    [
      {
        error: new Error('FCM token refresh called 11 times'),
        tags: { functionName: 'useNotificationEvent.onTokenRefresh' },
        extra: { clientId: 'c1' },
      },
    ],
  ]);
  expect(types().filter((type) => type === 'UPDATE_USER_CLIENT')).toHaveLength(11);
  expect(types().filter((type) => type === 'NOTIFICATION_SET_FCM_TOKEN')).toHaveLength(12);
});

test('the token for live activities is sent once the phone is registered', () => {
  // Each new listener receives the iPhone's current token at once.
  const remove = vi.fn();
  vi.spyOn(liveActivities, 'onPushToStartTokenUpdate').mockImplementation((listener) => {
    listener({ token: 'start' });
    return { remove };
  });
  const { actions, dispatch } = startTestStore();
  const stop = watchLiveActivityToken(getStore());
  expect(actions).toEqual([]);
  dispatch(userClientActionCreators.setClientId('c1'));
  expect(actions.slice(1)).toEqual([
    userClientActionCreators.updateUserClient({ clientId: 'c1', pushToStartToken: 'start' }),
  ]);
  stop();
  dispatch(userClientActionCreators.setClientId('c2'));
  expect([actions.length, remove.mock.calls.length]).toEqual([3, 2]);
});
