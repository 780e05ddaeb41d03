/*
 * Tests watchSharing with a real Apollo client whose link never reaches a network. The link enters
 * each open subscription in the map `open`, through which the tests send events as the cloud
 * would. The recorded actions show how an event was handled, and the size of the map shows which
 * subscriptions were opened and closed.
 */
import { ApolloClient, ApolloLink, InMemoryCache, Observable } from '@apollo/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import type * as Client from '@/cloud/graphql/client';
import { navigationRef } from '@/navigation/navigationService';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { screenActionCreators } from '@/state/screen/actions';
import { startTestStore } from '@/testing/testStore';
import { watchSharing } from './useGlobalSubscription';

type Send = (data: Record<string, unknown> | null, errors?: { message: string }[]) => void;

/** Open subscriptions, keyed by their name and the user's email address. */
const open = vi.hoisted(() => new Map<string, Send>());
/**
 * Vitest moves vi.mock calls above the imports, so values that the mock factories use must be
 * created with vi.hoisted. This one keeps the listener that watchSharing registers, so that a test
 * can call it.
 */
const realtime = vi.hoisted(() => ({ reconnect: () => {} }));

// Already resolved, so loading the GraphQL modules doesn't wait for a splash screen.
vi.mock('@/platform/splash', () => ({ splash: { hidden: Promise.resolve() } }));
vi.mock('@/cloud/graphql/links/realtimeLink', () => ({
  onRealtimeReconnect(listener: () => void) {
    realtime.reconnect = listener;
    return () => {};
  },
}));
const network = vi.hoisted(() => ({ isOffline: false }));
// Throwing in the factory makes the dynamic import reject, as it would without a network. After
// isOffline is cleared, a new attempt gets the real module.
vi.mock('@/cloud/graphql/refetchSharedDevices', async (importOriginal) => {
  if (network.isOffline) throw new Error('Failed to fetch dynamically imported module');
  return importOriginal();
});
vi.mock('@/cloud/graphql/client', (): Partial<typeof Client> => {
  const link = new ApolloLink(({ operationName, variables }) => {
    // Joining the entries gives the variable's name, a comma and its value. The same operation for
    // another email address therefore gets its own key.
    const name = `${operationName} ${Object.entries(variables).join()}`;
    return new Observable((observer) => {
      open.set(name, (data, errors) => observer.next({ data, errors }));
      // Unsubscribing removes the entry, so the size of the map counts only subscriptions that are
      // still open.
      return () => open.delete(name);
    });
  });
  return { graphqlClient: new ApolloClient({ cache: new InMemoryCache(), link }) };
});

test('a browser that starts offline receives sharing events once it is online', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  network.isOffline = true;
  startTestStore({ state: { Auth: { user: { user_id: 'u1', email: 'ann@example.com' } } } });
  const stop = watchSharing(getStore());
  onTestFinished(stop);
  await vi.advanceTimersByTimeAsync(500);
  // The modules are loaded together, so one failed import is enough to keep all subscriptions
  // closed.
  expect(open.size).toBe(0);
  network.isOffline = false;
  // Ten seconds of fake time let the retry come round. The waitFor below covers the imports, which
  // no fake timer drives.
  await vi.advanceTimersByTimeAsync(10_000);
  await vi.waitFor(() => expect(open.size).toBe(5));
});

test('the app follows the shares of the signed-in user', async () => {
  const { dispatch, actions } = startTestStore({
    state: { Screen: { screenLocation: 'RequestDeviceAccess' }, Device: { uniqueDevices: { d1: {} } } },
  });
  vi.spyOn(navigationRef, 'isReady').mockReturnValue(true);
  const resetRoot = vi.spyOn(navigationRef, 'resetRoot').mockReturnValue();
  onTestFinished(watchSharing(getStore()));
  // Nobody is signed in yet, and without an email address nothing is subscribed.
  expect(open.size).toBe(0);

  dispatch(authActionCreators.setUser({ user_id: 'u1', email: 'ann@example.com' }));
  await vi.waitFor(() => expect(open.size).toBe(5));
  expect([...open.keys()]).toEqual([
    'onSharedDeviceInviteCreated accepter_email,ann@example.com',
    'onSharedDeviceAcceptedByRequester requester_email,ann@example.com',
    'onSharedDeviceChangedByAccepter accepter_email,ann@example.com',
    'onSharedDeviceChangedByRequester requester_email,ann@example.com',
    'onSharedDeviceRejectedByRequester requester_email,ann@example.com',
  ]);

  actions.length = 0;
  const change = { shared_device_id: 's1', status: 'ACCEPTED', device_id: 'd1', owner_id: 'u2' };
  const changed = open.get('onSharedDeviceChangedByAccepter accepter_email,ann@example.com');
  // These five changes lead to three actions. CONTROL is taken over as the role, a null permission
  // becomes VIEW, and the unknown appliance d2 causes a sync. The change owned by u1, the user,
  // and the rejected one are ignored.
  changed?.({ sharedDeviceChangedByAccepter: { ...change, permission: 'CONTROL', accepter_email: '' } });
  changed?.({ sharedDeviceChangedByAccepter: { ...change, permission: null, accepter_email: '' } });
  changed?.({ sharedDeviceChangedByAccepter: { ...change, owner_id: 'u1', accepter_email: '' } });
  changed?.({ sharedDeviceChangedByAccepter: { ...change, status: 'REJECTED', accepter_email: '' } });
  // The user has accepted this appliance on another phone.
  changed?.({ sharedDeviceChangedByAccepter: { ...change, device_id: 'd2', accepter_email: '' } });
  const accepted = open.get('onSharedDeviceAcceptedByRequester requester_email,ann@example.com');
  // Carries an error, so it must cause neither a sync nor a navigation.
  accepted?.(null, [{ message: 'The subscription was refused' }]);
  accepted?.({ sharedDeviceAcceptedByRequester: { ...change, requester_email: '', accepter_email: '' } });
  // Three actions from the changes and one from the granted access. Waiting for them first makes
  // the sync of the reconnection the fifth.
  await vi.waitFor(() => expect(actions).toHaveLength(4));
  realtime.reconnect();
  expect(actions).toMatchObject([
    { type: 'DEVICE_UPDATE', payload: { deviceId: 'd1', device: { role: 'CONTROL' } } },
    { type: 'DEVICE_UPDATE', payload: { deviceId: 'd1', device: { role: 'VIEW' } } },
    { type: 'DEVICE_SYNC_SHARED_DEVICES', payload: { shouldReconnectIot: true } },
    { type: 'DEVICE_SYNC_SHARED_DEVICES', payload: { shouldReconnectIot: true } },
    // A sync loads what was missed while the connection was interrupted.
    { type: 'DEVICE_SYNC_SHARED_DEVICES', payload: { shouldReconnectIot: true } },
  ]);

  const tabs = { index: 0, routes: [{ name: 'CookControl' }] };
  // One call in all, made by the granted access while the screen for requesting access was open.
  expect(resetRoot.mock.calls).toEqual([[{ index: 0, routes: [{ name: 'Main', state: tabs }] }]]);

  dispatch(authActionCreators.setUser({ email: 'ann@new.example.com' }));
  await vi.waitFor(() => expect([...open.keys()].filter((name) => name.includes('new'))).toHaveLength(5));
  // Five and not ten: the subscriptions for the previous address were closed.
  expect(open.size).toBe(5);
  dispatch(authActionCreators.clearUser());
  // Needs no waiting, because signing out unsubscribes synchronously.
  expect(open.size).toBe(0);
});

test('an invitation opens only for a user who is choosing an appliance to add', async () => {
  const { dispatch, actions } = startTestStore({ state: { Screen: { screenLocation: 'CookControlMain' } } });
  onTestFinished(watchSharing(getStore()));
  dispatch(authActionCreators.setUser({ user_id: 'u1', email: 'ann@example.com' }));
  const name = 'onSharedDeviceInviteCreated accepter_email,ann@example.com';
  await vi.waitFor(() => expect(open.has(name)).toBe(true));
  const invite = () => open.get(name)?.({ sharedDeviceInvitedByAccepter: { shared_device_id: 's1' } });
  const syncs = () => actions.filter(({ type }) => type === 'DEVICE_SYNC_SHARED_DEVICES');
  // Sent while another screen is open, so it must not cause a sync.
  invite();
  dispatch(screenActionCreators.setScreenLocation('SelectDevice'));
  invite();
  // The expected array has one element and toMatchObject compares the length too, so this also
  // proves that the first invitation was ignored.
  await vi.waitFor(() => expect(syncs()).toMatchObject([{ payload: { shouldNavigate: true } }]));
});
