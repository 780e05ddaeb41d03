/*
 * Runs the component against a fake Apollo link and a test store, to check which shares get a
 * subscription and what a removal event does. The link answers the query from the variable
 * `shares` and keeps a function for each open subscription in a map, so that the test can send an
 * event by calling it. A closed subscription leaves the map, so its keys show which shares are
 * mounted.
 */
import { ApolloClient, ApolloLink, InMemoryCache } from '@apollo/client';
import { ApolloProvider } from '@apollo/client/react';
import { Provider } from 'react-redux';
import { Observable, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import SharedDeviceSubscriptions from './SharedDeviceSubscriptions';

const later = '2999-01-01T00:00:00Z';
const share = (shared_device_id: string, changes: object) => ({
  __typename: 'SharedDevice',
  shared_device_id,
  device_id: `device-${shared_device_id}`,
  owner_id: 'other',
  status: 'ACCEPTED',
  expired_at: null,
  ...changes,
});

test('an appliance is removed when its owner stops sharing it, and the shares are loaded again', async () => {
  // Only the first two should get a subscription: 'expired' is pending without an expiry time,
  // 'refused' was rejected, and 'own' belongs to the signed-in user U1.
  const all = [
    share('accepted', {}),
    share('pending', { status: 'PENDING', expired_at: later, device_id: 'device-accepted' }),
    share('expired', { status: 'PENDING' }),
    share('refused', { status: 'REJECTED', expired_at: later }),
    share('own', { owner_id: 'U1' }),
  ];
  let shares = all;
  const onQuery = vi.fn();
  const subscriptions = new Map<string, () => void>();
  const link = new ApolloLink(({ operationName, variables }) => {
    if (operationName === 'GetSharedDevices') {
      onQuery(variables);
      return of({ data: { sharedDevices: { __typename: 'SharedDevices', shared_devices: shares } } });
    }
    const id: string = variables.shared_device_id;
    return new Observable((observer) => {
      subscriptions.set(id, () =>
        observer.next({
          data: { sharedDeviceRemoved: { __typename: 'SharedDevice', shared_device_id: id } },
        }),
      );
      return () => void subscriptions.delete(id);
    });
  });
  const { store, actions } = startTestStore({
    state: {
      Auth: { user: { user_id: 'U1' } },
      Device: { uniqueDevices: { 'device-accepted': { shared_device_id: 'accepted' } } },
    },
  });
  renderView(
    <ApolloProvider client={new ApolloClient({ cache: new InMemoryCache(), link })}>
      <Provider store={store}>
        <SharedDeviceSubscriptions />
      </Provider>
    </ApolloProvider>,
  );
  await vi.waitFor(() => expect([...subscriptions.keys()]).toEqual(['accepted', 'pending']));
  expect(onQuery.mock.calls).toEqual([[{ status: ['ACCEPTED', 'PENDING'] }]]);

  // The share that ends is another invitation to the same appliance.
  subscriptions.get('pending')?.();
  await vi.waitFor(() => expect(onQuery).toHaveBeenCalledTimes(2));
  // The state names 'accepted' as the share behind the appliance, so the end of 'pending' loads
  // the list again but removes nothing.
  expect(actions).toEqual([]);

  // The next query no longer returns 'accepted'. This must be set before the event, which triggers
  // that query.
  shares = all.slice(1);
  subscriptions.get('accepted')?.();
  await vi.waitFor(() => expect([...subscriptions.keys()]).toEqual(['pending']));
  expect(actions).toEqual([{ type: 'DEVICES_REMOVE_DEVICE', payload: { deviceId: 'device-accepted' } }]);
});
