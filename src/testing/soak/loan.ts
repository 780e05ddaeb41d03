import { deviceActionCreators } from '@/state/device/actions';
import { sharesOf } from '../../../simulator/graphql/sharing';
import { createAccount, findByEmail } from '../../../simulator/identity/accounts';
import { takeUserRecord } from '../../../simulator/services/userRecords';
import type { Home } from './home';

/** Makes an appliance a friend's, who lets the person use it, and may think better of it. */
export function borrow({ cloud, ann, line, dispatch, lookAtPhone }: Home, deviceId: string) {
  const email = 'bob@example.com';
  const friend = findByEmail(cloud, email) ?? createAccount(cloud, { email, displayName: 'Roe, Bob' });
  takeUserRecord(cloud, friend);
  const share = `loan of ${deviceId}`;
  cloud.kitchen.give(deviceId, friend.id);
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
  lookAtPhone();
  return {
    /** Without a network the app hears of it only when somebody takes up the phone. */
    end() {
      sharesOf(cloud).remove(share);
      if (line.isUp) dispatch(deviceActionCreators.removeDevice({ deviceId }));
    },
    /** The app hears what it has missed once it reaches the cloud again. */
    tell: () => void dispatch(deviceActionCreators.syncSharedDevices({ shouldReconnectIot: true })),
    /** The friend has thought better of it. */
    renew() {
      lend();
      lookAtPhone();
    },
  };
}
export type Loan = ReturnType<typeof borrow>;
