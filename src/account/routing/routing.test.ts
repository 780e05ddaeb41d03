import { expect, onTestFinished, test, vi } from 'vitest';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { isPendingInvitation, readShares } from '@/devices/management/shares';
import { startTestStore } from '@/testing/testStore';
import { getAfterAuth } from './destination';
import { askWhileSigningIn } from './earlyShares';
import { hasPendingInvitation } from './invitations';

vi.mock('@/devices/management/shares', { spy: true });

const fresh = { isIntroDone: false, hasAppliances: false, hasProfiles: true };
const verified = { email_verified: true };

test.each([
  ['a new account', { screen: 'SignUp', user: {} }, 'VerifyAccount'],
  ['a new account with a verified address', { screen: 'SignUp', user: verified }, 'SetupProfile'],
  ['the same without profiles', { screen: 'SignUp', user: verified, hasProfiles: false }, 'SelectDevice'],
  [
    'a first sign-in with Google',
    { screen: 'SignIn', user: { ...verified, isNewUser: true } },
    'SetupProfile',
  ],
  ['a new phone', { screen: 'SignIn', user: verified }, 'SelectDevice'],
  ['a new phone, address not verified', { screen: 'SignIn', user: {} }, 'VerifyAccount'],
  ['a new phone of somebody with appliances', { screen: 'SignIn', user: {}, hasAppliances: true }, 'Main'],
  ['a known phone', { screen: 'SignIn', user: {}, isIntroDone: true }, 'Main'],
] as const)('%s leads to the right screen', (_, situation, expected) => {
  const destination = getAfterAuth({ ...fresh, ...situation });
  expect('reset' in destination ? destination.reset : destination.onboarding).toBe(expected);
});

const now = Date.parse('2026-05-01T12:00:00Z');
const share = {
  status: 'PENDING',
  expired_at: '2026-05-02T12:00:00Z',
  owner_id: 'U2',
  accepter_email: 'ann@example.com',
} as const;

test.each([
  [{}, true],
  [{ status: 'ACCEPTED' }, false],
  [{ expired_at: '2026-05-01T11:00:00Z' }, false],
  [{ expired_at: null }, false],
  [{ owner_id: 'U1' }, false],
  [{ accepter_email: 'Ann@example.com' }, false],
] as const)('a share with %o waits for the user: %s', (change, expected) => {
  const person = { user_id: 'U1', email: 'ann@example.com' };
  expect(isPendingInvitation({ ...share, ...change }, person, now)).toBe(expected);
});

test('invitations that a sign-in has asked for are known at the door, to that person and for that moment', async () => {
  startTestStore();
  const ann = { user_id: 'U1', email: 'ann@example.com' };
  const asked = vi.mocked(readShares).mockReset().mockResolvedValue([]);
  const signIn = (answer: Promise<SharedDevice[]>) => {
    asked.mockClear().mockReturnValueOnce(answer);
    askWhileSigningIn('token')('U1');
  };
  vi.useFakeTimers({ now, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const invitation = Promise.resolve([share as SharedDevice]);

  signIn(invitation);
  expect(await hasPendingInvitation(ann)).toBe(true);
  expect(asked.mock.calls).toEqual([['token']]);
  expect(await hasPendingInvitation(ann)).toBe(false);

  signIn(invitation);
  expect(await hasPendingInvitation({ ...ann, user_id: 'U3' })).toBe(false);
  signIn(invitation);
  vi.setSystemTime(now + 60_000);
  expect(await hasPendingInvitation(ann)).toBe(false);

  signIn(Promise.reject(new Error('refused')));
  asked.mockReturnValueOnce(invitation);
  expect(await hasPendingInvitation(ann)).toBe(true);
});

test('without a network nobody waits for invitations', async () => {
  vi.mocked(readShares).mockClear();
  startTestStore({ state: { Network: { netInfo: { type: 'none', isInternetReachable: false } } } });
  expect(await hasPendingInvitation({ user_id: 'U1' })).toBe(false);
  expect(readShares).not.toHaveBeenCalled();
});
