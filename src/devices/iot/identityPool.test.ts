/*
 * Checks that a response without credentials makes the login fail, instead of returning empty
 * credentials.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { fetchBrokerCredentials } from './identityPool';

test('a page of a network’s filter isn’t taken for credentials', async () => {
  onTestFinished(() => void vi.unstubAllGlobals());
  // The status is 200 by default, so the content alone must cause the rejection.
  vi.stubGlobal('fetch', async () => new Response('<html>Blocked</html>'));
  await expect(fetchBrokerCredentials({ identity_id: 'ann', cognito_token: 'token' })).rejects.toMatchObject({
    code: 'request-failed',
  });
});
