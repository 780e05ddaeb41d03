/*
 * Renames an appliance in the simulated cloud while its responses are made to fail, and checks
 * whether the request is sent again. `sendName` starts the delivery and returns while it is still
 * pending. A test can then wait for the first failure, bring the connection back and read the name
 * that the cloud has stored.
 */
import { expect, test, vi } from 'vitest';
import { networkActionCreators } from '@/state/network/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { COOKER, findAppliance } from '../../../simulator/services/appliances';
import { DEVICES_SERVICE } from './devices';
import { fetchApi } from './fetchApi';
import { retryUntilDelivered } from './retryUntilDelivered';

async function sendName(status: number, times: number) {
  const { cloud, user, createSession } = await startSignedInCloud();
  cloud.kitchen.assignOwner(COOKER, user.user_id);
  cloud.switches.add({ path: '/devices', status, times, code: 'BUSY' });
  const app = startTestStore({ state: { Auth: { user: createSession() } } });
  const onFailure = vi.fn();
  // The annotation keeps this a tuple, as the operation's arguments require. An inferred array
  // would lose the positions.
  const functionParams: [string, { name: string }] = [COOKER, { name: 'Stew pot' }];
  const delivery = app
    .run(() =>
      retryUntilDelivered(
        () => fetchApi({ ...DEVICES_SERVICE, functionName: 'updateDevice', functionParams }),
        {
          onFailure,
        },
      ),
    )
    .toPromise();
  const reconnect = () => {
    for (const isInternetReachable of [false, true]) {
      app.dispatch(networkActionCreators.setNetInfo({ isInternetReachable } as never));
    }
  };
  return { delivery, onFailure, reconnect, getName: () => findAppliance(cloud, COOKER).name };
}

test.each([
  // `fetchApi` itself sends the request four times before it fails.
  [500, 4],
  [503, 1],
  [429, 1],
])('a request is repeated after a temporary response %i', async (status, times) => {
  const { delivery, onFailure, reconnect, getName } = await sendName(status, times);
  // The connection must return after the failure, not before it.
  await vi.waitUntil(() => onFailure.mock.calls.length);
  reconnect();
  await delivery;
  expect(getName()).toBe('Stew pot');
});

// The 409 is returned to the retry loop as a `rejection`, which ends the loop without `onFailure`,
// and is thrown afterwards.
test('a rejected request is not repeated', async () => {
  const { delivery, onFailure } = await sendName(409, 1);
  await expect(delivery).rejects.toMatchObject({ code: 'BUSY' });
  expect(onFailure).not.toHaveBeenCalled();
});
