import { deviceActionCreators } from '@/state/device/actions';
import { sharesOf } from '../../../simulator/graphql/sharing';
import { createAccount, findByEmail } from '../../../simulator/identity/accounts';
import { getOrCreateUserRecord } from '../../../simulator/services/userRecords';
import type { Home } from './homeSimulation';

/** Gives an appliance to a friend who shares it with Ann. The friend can stop that and share it again. */
export function shareFriendsAppliance({ cloud, ann, line, dispatch, reopenApp }: Home, deviceId: string) {
  const email = 'bob@example.com';
  const friend = findByEmail(cloud, email) ?? createAccount(cloud, { email, displayName: 'Roe, Bob' });
  getOrCreateUserRecord(cloud, friend);
  const share = `loan of ${deviceId}`;
  cloud.kitchen.assignOwner(deviceId, friend.id);
  const lend = () =>
    void sharesOf(cloud).put(share, {
      shared_device_id: share,
      device_id: deviceId,
      owner_id: friend.id,
      requester_id: friend.id,
      requester_email: friend.email ?? '',
      accepter_email: ann.email ?? '',
      permission: 'CONTROL',
      status: 'ACCEPTED',
      expired_at: new Date(cloud.now()).toISOString(),
      created_at: new Date(cloud.now()).toISOString(),
    });
  lend();
  reopenApp();
  return {
    /** Stops sharing the appliance. If the app is offline, it only learns of that when it is opened again. */
    end() {
      sharesOf(cloud).remove(share);
      if (line.isUp) dispatch(deviceActionCreators.removeDevice({ deviceId }));
    },
    /** Makes the app load what it has missed, as it does when it reaches the cloud again. */
    syncWithApp: () => void dispatch(deviceActionCreators.syncSharedDevices({ shouldReconnectIot: true })),
    shareAgain() {
      lend();
      reopenApp();
    },
  };
}
export type SharedAppliance = ReturnType<typeof shareFriendsAppliance>;
