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

test('an appliance goes when its owner ends the sharing, and the list is asked again', async () => {
  const all = [
    share('accepted', {}),
    share('pending', { status: 'PENDING', expired_at: later, device_id: 'device-accepted' }),
    share('expired', { status: 'PENDING' }),
    share('refused', { status: 'REJECTED', expired_at: later }),
    share('own', { owner_id: 'U1' }),
  ];
  let shares = all;
  const asked = vi.fn();
  const heard = new Map<string, () => void>();
  const link = new ApolloLink(({ operationName, variables }) => {
    if (operationName === 'GetSharedDevices') {
      asked(variables);
      return of({ data: { sharedDevices: { __typename: 'SharedDevices', shared_devices: shares } } });
    }
    const id: string = variables.shared_device_id;
    return new Observable((observer) => {
      heard.set(id, () =>
        observer.next({
          data: { sharedDeviceRemoved: { __typename: 'SharedDevice', shared_device_id: id } },
        }),
      );
      return () => void heard.delete(id);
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
  await vi.waitFor(() => expect([...heard.keys()]).toEqual(['accepted', 'pending']));
  expect(asked.mock.calls).toEqual([[{ status: ['ACCEPTED', 'PENDING'] }]]);

  // Another invitation to the same appliance.
  heard.get('pending')?.();
  await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(2));
  expect(actions).toEqual([]);

  shares = all.slice(1);
  heard.get('accepted')?.();
  await vi.waitFor(() => expect([...heard.keys()]).toEqual(['pending']));
  expect(actions).toEqual([{ type: 'DEVICES_REMOVE_DEVICE', payload: { deviceId: 'device-accepted' } }]);
});
