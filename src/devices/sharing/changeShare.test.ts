import { expect, test, vi } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  SendDeviceSharingInviteDocument,
  SharedDeviceAcceptDocument,
  SharedDeviceRejectDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import { PersonLeftError } from '@/cloud/graphql/links/personLinks';
import { authActionCreators as auth } from '@/state/auth/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { appliancesOf, findAppliance, HUB } from '../../../simulator/services/appliances';
import { changeShare } from './changeShare';

test('a change whose answer was lost has been made, and a refusal stays one', async () => {
  const { cloud, user, createSession, addPerson } = await startSignedInCloud();
  const owner = addPerson('ben@example.com');
  appliancesOf(cloud).put({ ...findAppliance(cloud, HUB), owner: owner.user.user_id });
  startTestStore({ state: { Auth: { user: createSession() } } });
  const invite = () =>
    owner.ask<{ shared_device_id: string }>(SendDeviceSharingInviteDocument, {
      device_id: HUB,
      email: user.email,
      permission: 'VIEW',
    });
  const loseAnswer = () => cloud.switches.add({ path: '/graphql', silence: 'lose', times: 1 });

  const share = await invite();
  loseAnswer();
  await changeShare(graphqlClient, SharedDeviceAcceptDocument, share);
  loseAnswer();
  await changeShare(graphqlClient, SharedDeviceRemoveDocument, share);
  await expect(changeShare(graphqlClient, SharedDeviceAcceptDocument, share)).rejects.toThrow(
    'There is no such share',
  );

  const declined = await invite();
  loseAnswer();
  await changeShare(graphqlClient, SharedDeviceRejectDocument, declined);

  const late = await invite();
  cloud.store.records('shared devices').put(late.shared_device_id, {
    ...cloud.store.records<object>('shared devices').get(late.shared_device_id),
    expired_at: '2020-01-01T00:00:00Z',
  });
  await expect(changeShare(graphqlClient, SharedDeviceAcceptDocument, late)).rejects.toThrow(
    'no longer valid',
  );
  await changeShare(graphqlClient, SharedDeviceRejectDocument, late);
});

test('nobody is asked in the next person’s name whether the last one’s change was made', async () => {
  const { cloud, createSession, addPerson } = await startSignedInCloud();
  const next = addPerson('ben@example.com');
  const { dispatch } = startTestStore({ state: { Auth: { user: createSession() } } });
  const answer = cloud.switches.hold({ path: '/graphql/SharedDeviceRemove' });
  const change = changeShare(graphqlClient, SharedDeviceRemoveDocument, { shared_device_id: 'gone' });
  const outcome = expect(change).rejects.toThrow(PersonLeftError);
  await vi.waitFor(() => expect(cloud.seen('/graphql/SharedDeviceRemove')).toHaveLength(1));
  dispatch(auth.signOutUserSuccess());
  dispatch(auth.setUser(next.createSession()));
  answer();
  await outcome;
  expect(cloud.seen('/graphql/GetSharedDevice')).toEqual([]);
});
