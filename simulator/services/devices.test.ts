/*
 * Runs two accounts against a real simulator over HTTP and follows one cooker from its first owner
 * to the next. The steps build on each other: the refusals in the middle need Ann's registration,
 * and the last step needs her removal.
 */
import { expect, onTestFinished, test } from 'vitest';
import { createAccount } from '../identity/accounts.ts';
import { issueIdToken } from '../identity/tokens.ts';
import { startSimulator } from '../server.ts';
import { COOKER } from './appliances.ts';

test('an appliance belongs to one account until that account removes it', async () => {
  // Port 0 lets the system pick a free port, so parallel tests don't collide.
  const simulator = await startSimulator({ port: 0, database: ':memory:' });
  // Registered at once, so that the simulator also stops if an expectation fails.
  onTestFinished(simulator.stop);
  const signIn = (email: string) => {
    const account = createAccount(simulator.control, { email });
    const token = issueIdToken(simulator.control, account, 'password', Date.now() / 1000);
    return async (method: string, path: string, body?: object) => {
      const headers = {
        Authorization: `Bearer ${token}`,
        ...(body && { 'Content-Type': 'application/json' }),
      };
      // Without a body, JSON.stringify returns undefined and no body is sent, which fetch demands
      // for GET.
      const options = { method, headers, body: JSON.stringify(body) };
      return (await fetch(`${simulator.url}/devices${path}`, options)).json();
    };
  };
  const ann = signIn('ann@example.com');
  const bob = signIn('bob@example.com');
  const device_id = COOKER;
  // The reset flag must be false, since true would let Bob register despite Ann's ownership.
  const registration = { device_id, signature: 'cooker-signature', factory_reset: false };

  // The cooker is still free here, so only the wrong signature can cause the refusal.
  expect(await ann('POST', '/register', { ...registration, signature: 'guessed' })).toMatchObject({
    code: 'Forbidden',
  });
  await ann('POST', '/register', registration);
  expect((await ann('GET', '/devices?hidden=false')).data).toMatchObject([{ device_id }]);
  expect((await bob('GET', `/devices-status/${device_id}`)).data).toEqual({
    is_available: false,
    is_owner: false,
  });
  // The unknown id is left out of the answer.
  expect((await ann('GET', `/iot-thing-search-index?device_ids=${device_id},unheard-of`)).data).toEqual([
    { device_id, connected: true },
  ]);
  for (const response of [
    await bob('POST', '/register', registration),
    await bob('PATCH', `/devices/${device_id}`, { name: 'Mine' }),
    await bob('POST', '/deregister', { device_id }),
  ]) {
    expect(response).toMatchObject({ success: false, code: 'Forbidden' });
  }
  // Bob's last request equals his refused one, so the removal alone makes the difference.
  await ann('POST', '/deregister', { device_id });
  expect(await bob('POST', '/register', registration)).toMatchObject({ success: true });
});
