import { expect, test, vi } from 'vitest';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { isPendingInvitation, readShares } from '@/devices/management/shares';
import { startTestStore } from '@/testing/testStore';
import { getAfterAuth } from './destination';
import { askForShares } from './invitations';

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

test('a guest at somebody else’s appliance is known to have one before the phone knows it', async () => {
  startTestStore();
  const borrowed = { ...share, status: 'ACCEPTED' } as SharedDevice;
  vi.mocked(readShares).mockResolvedValueOnce({ shares: [borrowed], isComplete: true });
  expect(await askForShares({ user_id: 'U1' })).toEqual({ isInvited: false, isGuest: true });
  vi.mocked(readShares).mockResolvedValueOnce({ shares: [borrowed], isComplete: true });
  expect(await askForShares({ user_id: 'U2' })).toEqual({ isInvited: false, isGuest: false });
  vi.mocked(readShares).mockClear();
});

test('without a network nobody waits for invitations', async () => {
  startTestStore({ state: { Network: { netInfo: { type: 'none', isInternetReachable: false } } } });
  expect(await askForShares({ user_id: 'U1' })).toEqual({ isInvited: false, isGuest: false });
  expect(readShares).not.toHaveBeenCalled();
});
