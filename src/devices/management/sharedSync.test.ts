import { type DocumentNode, print } from 'graphql';
import { beforeEach, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import {
  SendDeviceSharingInviteDocument,
  SharedDeviceAcceptDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import { navigate } from '@/navigation/navigationService';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { createAccount } from '../../../simulator/identity/accounts';
import { issueIdToken } from '../../../simulator/identity/tokens';
import { identityIdOf } from '../../../simulator/services/auth';
import { takeUserRecord } from '../../../simulator/services/userRecords';
import { deviceRootSaga } from './deviceRootSaga';

vi.mock('@/navigation/navigationService', { spy: true });

const COOKER = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f001';
const HUB = '0b5e7a52-6c1d-4f0e-9a37-2d8c4e61f002';

beforeEach(() => void vi.mocked(navigate).mockClear());

/** Ann's app, and Bob, who owns a cooker and a hub. */
async function openApp(uniqueDevices: Record<string, DeviceRecord> = {}) {
  const { cloud, user, issueToken } = await startSignedInCloud();
  const owner = createAccount(cloud, { email: 'bob@example.com', emailVerified: true });
  takeUserRecord(cloud, owner);
  for (const id of [COOKER, HUB]) cloud.kitchen.give(id, owner.id);

  async function run(token: string, document: DocumentNode, variables: object) {
    const response = await fetch(config.GRAPHQL_ENDPOINT, {
      method: 'POST',
      headers: { authorization: token, 'Content-Type': 'application/json' },
      body: JSON.stringify({ query: print(document), variables }),
    });
    const { data, errors } = await response.json();
    expect(errors).toBeUndefined();
    return Object.values(data)[0] as { shared_device_id: string };
  }
  const ownersToken = issueIdToken(cloud, owner, 'password', Date.now() / 1000);

  const app = startTestStore({
    families: [deviceRootSaga],
    state: {
      Auth: { user: { ...user, token: issueToken(), expires_at: Date.now() + 3600_000 } },
      Device: { uniqueDevices },
    },
  });
  app.dispatch(actions.loadDeviceCategories());
  const connects = () => app.actions.filter(({ type }) => type === 'WIFI_CONNECT_CLIENT');
  return {
    ...app,
    cloud,
    ownersIdentity: identityIdOf(cloud, owner.id),
    connects,
    record: (id: string) => app.getState().Device.uniqueDevices[id],
    async invite(device_id: string, permission = 'VIEW') {
      return run(ownersToken, SendDeviceSharingInviteDocument, { device_id, email: user.email, permission });
    },
    accept: (share: { shared_device_id: string }) => run(issueToken(), SharedDeviceAcceptDocument, share),
    withdraw: (share: { shared_device_id: string }) => run(ownersToken, SharedDeviceRemoveDocument, share),
  };
}

test('what somebody shares appears, with its family and its owner’s identity, and goes with the share', async () => {
  const own = { device_id: 'own', device: { model_number: 'TV11' } };
  const app = await openApp({ own });
  const share = await app.invite(HUB, 'CONTROL');
  await app.accept(share);
  app.dispatch(actions.syncSharedDevices({ shouldReconnectIot: true }));
  await vi.waitFor(() => expect(app.connects()).toHaveLength(1));
  expect(app.record(HUB)).toMatchObject({
    category_id: '3',
    role: 'CONTROL',
    shared_device_id: share.shared_device_id,
    owner_cognito_id: app.ownersIdentity,
    device: { model_number: 'TV12-4D-HUB' },
  });

  await app.withdraw(share);
  app.dispatch(actions.syncSharedDevices({ shouldReconnectIot: true }));
  await vi.waitFor(() => expect(app.connects()).toHaveLength(2));
  expect(app.getState().Device.uniqueDevices).toEqual({ own });
  expect(app.actions).toContainEqual(
    expect.objectContaining({ type: 'BLUETOOTH_DISCONNECT', payload: { deviceId: HUB, removeBond: true } }),
  );
});
