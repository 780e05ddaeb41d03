/*
 * Runs changeShare against a simulated cloud in which one person owns an appliance and the
 * signed-in user is invited to it. The first test loses responses and sends requests that the
 * service refuses, to separate refusals that count as success from those that must be thrown. The
 * second test switches users while a request is pending.
 */
import { expect, test, vi } from 'vitest';
import { graphqlClient } from '@/cloud/graphql/client';
import {
  SendDeviceSharingInviteDocument,
  SharedDeviceAcceptDocument,
  SharedDeviceRejectDocument,
  SharedDeviceRemoveDocument,
} from '@/cloud/graphql/documents/sharing';
import { SignedOutError } from '@/cloud/graphql/links/userLinks';
import { authActionCreators as auth } from '@/state/auth/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { appliancesOf, findAppliance, HUB } from '../../../simulator/services/appliances';
import { changeShare } from './changeShare';

test('a change of a share whose response was lost counts as made, a refused one fails', async () => {
  const { cloud, user, createSession, addPerson } = await startSignedInCloud();
  const owner = addPerson('ben@example.com');
  // Hands the hub to the other person, because the signed-in user has to be the invited one here.
  appliancesOf(cloud).put({ ...findAppliance(cloud, HUB), owner: owner.user.user_id });
  startTestStore({ state: { Auth: { user: createSession() } } });
  const invite = () =>
    owner.sendQuery<{ shared_device_id: string }>(SendDeviceSharingInviteDocument, {
      device_id: HUB,
      email: user.email,
      permission: 'VIEW',
    });
  // Covers one request only, so it has to be called again before each change whose response should
  // get lost.
  const loseNextResponse = () => cloud.switches.add({ path: '/graphql', silence: 'lose', times: 1 });

  const share = await invite();
  loseNextResponse();
  await changeShare(graphqlClient, SharedDeviceAcceptDocument, share);
  loseNextResponse();
  await changeShare(graphqlClient, SharedDeviceRemoveDocument, share);
  // The share was removed above. A missing share meets the goal of a removal but not that of an
  // acceptance, so the refusal reaches the caller.
  await expect(changeShare(graphqlClient, SharedDeviceAcceptDocument, share)).rejects.toThrow(
    'There is no such share',
  );

  const declined = await invite();
  loseNextResponse();
  await changeShare(graphqlClient, SharedDeviceRejectDocument, declined);

  const expiredShare = await invite();
  // Moves only the expiry into the past and keeps the record's other fields.
  cloud.store.records('shared devices').put(expiredShare.shared_device_id, {
    ...cloud.store.records<object>('shared devices').get(expiredShare.shared_device_id),
    expired_at: '2020-01-01T00:00:00Z',
  });
  await expect(changeShare(graphqlClient, SharedDeviceAcceptDocument, expiredShare)).rejects.toThrow(
    'no longer valid',
  );
  // The same expired invitation can be declined without an error, since it already counts as
  // declined.
  await changeShare(graphqlClient, SharedDeviceRejectDocument, expiredShare);
});

test('after another user has signed in, the app doesn’t check whether a change was made', async () => {
  const { cloud, createSession, addPerson } = await startSignedInCloud();
  const next = addPerson('ben@example.com');
  const { dispatch } = startTestStore({ state: { Auth: { user: createSession() } } });
  const answer = cloud.switches.hold({ path: '/graphql/SharedDeviceRemove' });
  const change = changeShare(graphqlClient, SharedDeviceRemoveDocument, { shared_device_id: 'gone' });
  // Attach the expectation before the rejection can happen, otherwise it would be reported as
  // unhandled.
  const outcome = expect(change).rejects.toThrow(SignedOutError);
  // Switch users only once the request has arrived, so that the change is really in flight.
  await vi.waitFor(() => expect(cloud.getRequests('/graphql/SharedDeviceRemove')).toHaveLength(1));
  dispatch(auth.signOutUserSuccess());
  dispatch(auth.setUser(next.createSession()));
  answer();
  await outcome;
  // The next user would find no share, which is exactly the goal of a removal, so a query here
  // could turn the failure into a success.
  expect(cloud.getRequests('/graphql/GetSharedDevice')).toEqual([]);
});
