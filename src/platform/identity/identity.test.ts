/*
 * Tests the account functions from end to end against a simulated identity provider. The tests
 * share one service and one in-memory database, so their order matters: the first needs a page
 * without an account, and the later ones build on accounts and sign-outs before them. The last
 * test checks the rule for display names on its own.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { readIdToken } from '../../../simulator/identity/tokens';
import { type Simulator, startSimulator } from '../../../simulator/server';
import { authService } from './index';
import { buildDisplayName } from './rules';

let simulator: Simulator;

// Port 0 lets the system pick a free port. The address must be in the config before the first call
// of the service, because the connection is opened then and reads it. The returned function runs
// as the cleanup.
beforeAll(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  config.IDENTITY_SIMULATOR_URL = simulator.url;
  return () => simulator.stop();
});
afterAll(() => authService.signOut());

test('without an account there is nothing to refresh, confirm or sign out', async () => {
  expect(await authService.refreshToken()).toEqual({ token: undefined });
  expect(await authService.currentUser()).toBeNull();
  expect(await authService.isEmailVerified()).toBeUndefined();
  expect(await authService.reauthenticateWithEmail('ann@example.com', 'secret-one')).toBeNull();
  expect(await authService.reauthenticateWithGoogle()).toBeNull();
  await authService.signOut();
});

test('an account with a password, from sign-up to sign-out', async () => {
  const signedOut = vi.fn();
  const stop = authService.onSignedOut(signedOut);
  // A new listener is also told that nobody is signed in at the start. Waiting for that first call
  // makes the counts below stand for later sign-outs alone.
  await vi.waitFor(() => expect(signedOut).toHaveBeenCalledTimes(1));

  const { user } = await authService.createUserWithEmailAndPassword('ann@example.com', 'secret-one');
  await authService.updateProfile({ displayName: 'Doe, Ann' });
  // Asks for a new token by default. The one from the sign-up was issued before the name was set.
  const { token = '' } = await authService.refreshToken();
  expect(readIdToken(simulator.control, token)).toMatchObject({
    account: { id: user.uid, displayName: 'Doe, Ann' },
  });

  // Makes one token request fail. The call with `false` returns the stored token without a
  // request, so the failure is left for the call after it.
  simulator.control.switches.add({ path: '/securetoken.googleapis.com', status: 400, times: 1 });
  expect(await authService.refreshToken(false)).toEqual({ token });
  await expect(authService.refreshToken()).rejects.toThrow();

  const wrong = authService.reauthenticateWithEmail('ann@example.com', 'secret-two');
  await expect(wrong).rejects.toMatchObject({ code: 'auth/wrong-password' });
  await authService.updatePassword(user, 'secret-two');
  // The same account object comes back, so the wrong password above didn't end the session.
  expect(await authService.reauthenticateWithEmail('ann@example.com', 'secret-two')).toBe(user);

  // Still 1: neither the failed refresh nor the wrong password was reported as a sign-out.
  expect(signedOut).toHaveBeenCalledTimes(1);
  await authService.signOut();
  expect(signedOut).toHaveBeenCalledTimes(2);
  stop();
  await expect(authService.signInWithEmailAndPassword('', '')).rejects.toThrow('Email is empty');
  await expect(authService.signInWithEmailAndPassword('a', '')).rejects.toThrow('Password is empty');
});

test('the first social sign-in sets the account’s name, and later ones don’t change it', async () => {
  const first = await authService.signInWithGoogle();
  expect([first.isNewUser, first.user.displayName]).toEqual([true, 'Green, Grace']);
  await authService.updateProfile({ displayName: 'Green, Gigi' });
  await authService.signOut();

  const second = await authService.signInWithGoogle();
  // The provider's name is applied just for a new user, so the name chosen in the app survives.
  expect([second.isNewUser, second.user.displayName]).toEqual([false, 'Green, Gigi']);
  expect(await authService.reauthenticateWithGoogle()).toBe(second.user);

  const { user } = await authService.signInWithApple();
  // Apple's account is separate, although Google's was still signed in. If the two were linked,
  // google.com would be listed too.
  expect(user.providerData.map(({ providerId }) => providerId)).toEqual(['apple.com']);
});

// The last name comes first. The comma appears only between two names, and without any name the
// result is null, not an empty text.
test.each([
  ['Jane', 'Doe', 'Doe, Jane'],
  ['Jane', '', 'Jane'],
  [null, 'Doe', 'Doe'],
  ['', undefined, null],
])('the first name %j and last name %j become the display name %j', (givenName, familyName, displayName) => {
  expect(buildDisplayName(givenName, familyName)).toBe(displayName);
});
