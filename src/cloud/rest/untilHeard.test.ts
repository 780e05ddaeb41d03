/*
 * Runs `untilHeard` against a simulated cloud that answers a set number of requests with an error.
 * A passing error has to reach `onFailure` and be followed by another try once the phone is
 * online, while a refusal has to end the call with the service's own error.
 */
import { expect, test, vi } from 'vitest';
import { networkActionCreators } from '@/state/network/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { COOKER, findAppliance } from '../../../simulator/services/appliances';
import { DEVICES_SERVICE } from './devices';
import { fetchApi } from './fetchApi';
import { untilHeard } from './untilHeard';

async function tellName(status: number, times: number) {
  const { cloud, user, createSession } = await startSignedInCloud();
  cloud.kitchen.give(COOKER, user.user_id);
  cloud.switches.add({ path: '/devices', status, times, code: 'BUSY' });
  const app = startTestStore({ state: { Auth: { user: createSession() } } });
  const onFailure = vi.fn();
  const functionParams: [string, { name: string }] = [COOKER, { name: 'Stew pot' }];
  const told = app
    .run(() =>
      untilHeard(() => fetchApi({ ...DEVICES_SERVICE, functionName: 'updateDevice', functionParams }), {
        onFailure,
      }),
    )
    .toPromise();
  // Reports offline first, so that the store sees a change to reachable.
  const comeOnline = () => {
    for (const isInternetReachable of [false, true]) {
      app.dispatch(networkActionCreators.setNetInfo({ isInternetReachable } as never));
    }
  };
  return { told, onFailure, comeOnline, getName: () => findAppliance(cloud, COOKER).name };
}

// Each row has just enough errors to make one try fail, so the next one gets through.
test.each([
  // Sent four times before it counts as failed.
  [500, 4],
  [503, 1],
  [429, 1],
])('a service that answers %i for a moment is told again', async (status, times) => {
  const { told, onFailure, comeOnline, getName } = await tellName(status, times);
  // Come online only after the failure was reported, so that the change happens when a further try
  // is due.
  await vi.waitUntil(() => onFailure.mock.calls.length);
  comeOnline();
  await told;
  expect(getName()).toBe('Stew pot');
});

test('a service that refuses has heard', async () => {
  const { told, onFailure } = await tellName(409, 1);
  await expect(told).rejects.toMatchObject({ code: 'BUSY' });
  expect(onFailure).not.toHaveBeenCalled();
});
