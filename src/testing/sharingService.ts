/*
 * Stands in for the sharing backend by giving the app's GraphQL client a link that answers from
 * memory. Queries read `service.shares`, subscriptions stay open until a test calls their entry in
 * `listeners`, and other operations are recorded in `sent`, may be refused, and otherwise change
 * `shares`. The returned object is the one that the link reads, so a test can replace `shares` or
 * `refuse` at any time and the next operation sees it.
 */
import { ApolloLink } from '@apollo/client';
import { Observable } from 'rxjs';
import { graphqlClient } from '@/cloud/graphql/client';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';

type Share = { __typename: string } & SharedDevice;

const HOUR = 3_600_000;

/** Returns a hub that Ann shares with Bob, who may control it. Pass what is different in a test. */
export function makeShare({ device, ...changes }: { device?: object } & Partial<Omit<Share, 'device'>> = {}) {
  const ann = { __typename: 'User', email: 'ann@example.com', first_name: 'Ann', last_name: 'Doe' };
  const bob = { __typename: 'User', email: 'bob@example.com', first_name: 'Bob', last_name: 'Roe' };
  const nobody = { __typename: 'Profile', display_picture: null, username: null };
  // `device` is merged on its own, so `{ device: { name: 'Oven' } }` keeps the id 'hub' and the
  // other defaults. Everything else in `changes` replaces whole fields.
  return {
    __typename: 'SharedDevice',
    shared_device_id: 'S1',
    device_id: 'hub',
    device: {
      __typename: 'Device',
      device_id: 'hub',
      serial_number: null,
      name: 'Family hub',
      model_number: 'TV12-4D-HUB',
      model_variant: null,
      model: null,
      hw_version: null,
      manifest_version: null,
      esp_version: null,
      ...device,
    },
    owner_id: 'ann',
    owner: { ...ann, cognito_id: 'ann' },
    owner_profile: nobody,
    requester_id: 'ann',
    requester_email: 'ann@example.com',
    requester: ann,
    requester_profile: nobody,
    accepter_id: 'bob',
    accepter_email: 'bob@example.com',
    accepter: bob,
    accepter_profile: nobody,
    permission: 'CONTROL',
    status: 'ACCEPTED',
    expired_at: new Date(Date.now() + HOUR).toISOString(),
    created_at: '2026-01-01T00:00:00Z',
    ...changes,
  } as Share;
}

/** Answers the app's requests about shared appliances, and records what it sends. `refuse` can reject an operation. */
export async function startSharingService(shares: Share[]) {
  const service = {
    shares,
    sent: [] as [name: string, variables: Record<string, unknown>][],
    refuse: (_name: string, _variables: Record<string, unknown>): string | undefined => undefined,
    /**
     * Functions that send an event to its subscribers, by the event's name and values. For example,
     * "onSharedDeviceRemoved S1" reports that this share has ended.
     */
    listeners: new Map<string, () => void>(),
  };
  // Empty the cache first, or queries could be answered with results from before this call.
  await graphqlClient.clearStore();
  graphqlClient.setLink(
    new ApolloLink(
      ({ operationName: name = '', variables }) =>
        new Observable((observer) => {
          const answer = (field: string, value: object) => {
            observer.next({ data: { [field]: value } });
            observer.complete();
          };
          if (name === 'GetSharedDevices') {
            // Without a status in the variables, every share is returned. `has_after: false` tells
            // the app that there is no further page.
            const { status } = variables;
            const shared_devices = service.shares.filter((share) => !status || status.includes(share.status));
            const page = { after: null, has_after: false, total: null, shared_devices };
            answer('sharedDevices', { __typename: 'SharedDevices', ...page });
            return;
          }
          if (name === 'GetSharedDevice') {
            const found = service.shares.find(
              (share) => share.shared_device_id === variables.shared_device_id,
            );
            // An unknown id gives null data, not an error.
            observer.next({ data: { sharedDevice: found ?? null } });
            observer.complete();
            return;
          }
          if (name.startsWith('on')) {
            // Derives the response field from the operation's name: 'onSharedDeviceRemoved'
            // becomes 'sharedDeviceRemoved'. The creation of a device request is the exception, as
            // its field has another name.
            const event = name === 'onDeviceRequestCreated' ? 'sharedDeviceInvitedByDevice' : name.slice(2);
            const field = event.replace(/^./, (letter) => letter.toLowerCase());
            const key = [name, ...Object.values(variables)].join(' ');
            // The event carries just the subscription's own variables. It doesn't complete the
            // observable, so a test can send it repeatedly.
            const sendEvent = () =>
              observer.next({ data: { [field]: { __typename: 'SharedDevice', ...variables } } });
            service.listeners.set(key, sendEvent);
            return () => void service.listeners.delete(key);
          }
          // Recorded before `refuse` is asked, so `sent` contains refused operations, too. These
          // return early and leave `shares` as they were.
          service.sent.push([name, variables]);
          const errorMessage = service.refuse(name, variables);
          if (errorMessage) {
            observer.next({ errors: [{ message: errorMessage }] });
            observer.complete();
            return;
          }
          const { shared_device_id: id, permission } = variables;
          if (/Remove|Reject/.test(name)) {
            service.shares = service.shares.filter((share) => share.shared_device_id !== id);
          } else if (id) {
            // Any other operation with an id accepts that share, and keeps its permission unless a
            // new one is sent. Without an id, as for a new invitation, the list stays unchanged.
            service.shares = service.shares.map((share) =>
              share.shared_device_id === id
                ? { ...share, status: 'ACCEPTED', permission: permission ?? share.permission }
                : share,
            );
          }
          const fields: Record<string, string> = {
            UpdateRole: 'sharedDeviceUpdate',
            SendDeviceSharingInvite: 'sharedDeviceInvite',
            SendDeviceSharingRequest: 'sharedDeviceRequest',
          };
          // Operations missing from `fields` use their own name with a small first letter if it is
          // an S.
          answer(fields[name] ?? name.replace(/^S/, 's'), { ...makeShare(), shared_device_id: id ?? 'new' });
        }),
    ),
  );
  return service;
}
