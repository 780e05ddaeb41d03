/*
 * Runs the app's GraphQL client against a simulator and checks that a list the guest is watching
 * follows the sharing of an appliance. The guest's client holds the watched query and two event
 * subscriptions, and each event makes it refetch the list. The owner acts through plain HTTP
 * requests instead, so the guest's client sees nothing of those responses. The steps depend on
 * each other: the invitation creates the share whose id is then accepted, and its role is changed
 * last.
 */
import { type DocumentNode, print } from 'graphql';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { authService } from '@/platform/identity';
import { startTestStore } from '@/testing/testStore';
import { hasSubscribers } from '../../../simulator/graphql/events';
import { createAccount } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';
import { type Simulator, startSimulator } from '../../../simulator/server';
import { appliancesOf } from '../../../simulator/services/appliances';
import { getOrCreateUserRecord } from '../../../simulator/services/userRecords';
import {
  GetSharedDevicesDocument,
  SendDeviceSharingInviteDocument,
  SharedDeviceAcceptDocument,
  UpdateRoleDocument,
} from './documents/sharing';
import {
  OnSharedDeviceChangedByAccepterDocument,
  OnSharedDeviceInviteCreatedDocument,
} from './documents/sharingEvents';

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));

let simulator: Simulator;

// The endpoint is taken from the running simulator, because with port 0 the address isn't known
// before the start.
beforeAll(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  config.GRAPHQL_ENDPOINT = `${simulator.url}/graphql`;
});
afterAll(() => simulator.stop());

function signIn(email: string) {
  const account = createAccount(simulator.control, { email, emailVerified: true });
  getOrCreateUserRecord(simulator.control, account);
  // The issue time is passed in seconds, whereas Date.now() counts milliseconds.
  return { ...account, token: issueIdToken(simulator.control, account, 'password', Date.now() / 1000) };
}

test('an open list shows a newly shared appliance and its role', async () => {
  const owner = signIn('owner@example.com');
  const guest = signIn('guest@example.com');
  const [appliance] = appliancesOf(simulator.control).all();
  if (!appliance) throw new Error('no appliance');
  // Puts an existing appliance under the owner's id, so that the owner has something to share.
  appliancesOf(simulator.control).put({ ...appliance, owner: owner.id });
  const asOwner = async (document: DocumentNode, variables: object) => {
    const response = await fetch(config.GRAPHQL_ENDPOINT, {
      method: 'POST',
      headers: { authorization: owner.token, 'Content-Type': 'application/json' },
      body: JSON.stringify({ query: print(document), variables }),
    });
    // GraphQL can report errors in the body of a successful response, so the HTTP status alone
    // wouldn't reveal a failed step.
    expect((await response.json()).errors).toBeUndefined();
  };

  // The service rejects the stored token, so queries and subscriptions first refresh it.
  vi.mocked(authService.refreshToken).mockResolvedValue({ token: guest.token });
  // By its own expiry this token is valid for another minute, so the client has no reason to
  // replace it before the service rejects it.
  const user = { user_id: guest.id, email: guest.email, token: 'revoked', expires_at: Date.now() + 60_000 };
  startTestStore({ state: { Auth: { user } } });
  // Loaded only now, so that the endpoint and the store are in place before any code of the module
  // runs.
  const { graphqlClient } = await import('./client');
  const list = graphqlClient.watchQuery({
    query: GetSharedDevicesDocument,
    variables: { status: ['PENDING', 'ACCEPTED'] },
    fetchPolicy: 'cache-and-network',
  });
  // Stays undefined until a list arrives, which keeps "no answer yet" distinct from an empty list.
  let shares: unknown[] | undefined;
  list.subscribe(({ data }) => {
    shares = data?.sharedDevices?.shared_devices?.map((share) => share && [share.status, share.permission]);
  });
  const events: DocumentNode[] = [
    OnSharedDeviceInviteCreatedDocument,
    OnSharedDeviceChangedByAccepterDocument,
  ];
  for (const query of events) {
    graphqlClient
      .subscribe({ query, variables: { accepter_email: guest.email } })
      .subscribe(() => void graphqlClient.refetchQueries({ include: ['GetSharedDevices'] }));
  }
  await vi.waitFor(() => expect(shares).toEqual([]));
  // Both subscriptions must be registered before the owner acts. An event sent earlier would reach
  // nobody, and the list would stay empty.
  await vi.waitFor(() => {
    expect(hasSubscribers(simulator.control, 'sharedDeviceInvitedByAccepter', guest.email)).toBe(true);
    expect(hasSubscribers(simulator.control, 'sharedDeviceChangedByAccepter', guest.email)).toBe(true);
  });

  const { device_id } = appliance;
  await asOwner(SendDeviceSharingInviteDocument, { device_id, email: user.email, permission: 'VIEW' });
  await vi.waitFor(() => expect(shares).toEqual([['PENDING', 'VIEW']]));

  const shared_device_id =
    list.getCurrentResult().data?.sharedDevices?.shared_devices?.[0]?.shared_device_id ?? '';
  // The guest accepts through the watching client. Only the status changes here; the permission
  // remains VIEW.
  await graphqlClient.mutate({ mutation: SharedDeviceAcceptDocument, variables: { shared_device_id } });
  await vi.waitFor(() => expect(shares).toEqual([['ACCEPTED', 'VIEW']]));

  await asOwner(UpdateRoleDocument, { shared_device_id, permission: 'CONTROL' });
  await vi.waitFor(() => expect(shares).toEqual([['ACCEPTED', 'CONTROL']]));
});
