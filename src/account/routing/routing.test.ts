import { expect, test, vi } from 'vitest';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { fetchShares, isPendingInvitation } from '@/devices/management/shares';
import { startTestStore } from '@/testing/testStore';
import { getPostAuthDestination } from './destination';
import { fetchInvitationSummary } from './invitations';

vi.mock('@/devices/management/shares', { spy: true });

const fresh = { isIntroDone: false, hasAppliances: false, hasProfiles: true };
const verified = { email_verified: true };

test.each([
  ['a new account', { screen: 'SignUp', user: {} }, 'VerifyAccount'],
  ['a new account with a verified address', { screen: 'SignUp', user: verified }, 'SetupProfile'],
  [
    'a new account with a verified address, in an app without profiles,',
    { screen: 'SignUp', user: verified, hasProfiles: false },
    'SelectDevice',
  ],
  [
    'a first sign-in with Google',
    { screen: 'SignIn', user: { ...verified, isNewUser: true } },
    'SetupProfile',
  ],
  ['a sign-in on a new phone', { screen: 'SignIn', user: verified }, 'SelectDevice'],
  ['a sign-in on a new phone with an unverified address', { screen: 'SignIn', user: {} }, 'VerifyAccount'],
  [
    'a sign-in on a new phone by a user with appliances',
    { screen: 'SignIn', user: {}, hasAppliances: true },
    'Main',
  ],
  ['a sign-in on a known phone', { screen: 'SignIn', user: {}, isIntroDone: true }, 'Main'],
] as const)('%s leads to the right screen', (_, situation, expected) => {
  const destination = getPostAuthDestination({ ...fresh, ...situation });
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
] as const)('a share with %o is a pending invitation: %s', (change, expected) => {
  const user = { user_id: 'U1', email: 'ann@example.com' };
  expect(isPendingInvitation({ ...share, ...change }, user, now)).toBe(expected);
});

test('a user with a shared appliance counts as having one, even before the phone has loaded it', async () => {
  startTestStore();
  const borrowed = { ...share, status: 'ACCEPTED' } as SharedDevice;
  vi.mocked(fetchShares).mockResolvedValueOnce({ shares: [borrowed], isComplete: true });
  expect(await fetchInvitationSummary({ user_id: 'U1' })).toEqual({ isInvited: false, isGuest: true });
  vi.mocked(fetchShares).mockResolvedValueOnce({ shares: [borrowed], isComplete: true });
  expect(await fetchInvitationSummary({ user_id: 'U2' })).toEqual({ isInvited: false, isGuest: false });
  vi.mocked(fetchShares).mockClear();
});

test("without a network the app doesn't wait for invitations", async () => {
  startTestStore({ state: { Network: { netInfo: { type: 'none', isInternetReachable: false } } } });
  expect(await fetchInvitationSummary({ user_id: 'U1' })).toEqual({ isInvited: false, isGuest: false });
  expect(fetchShares).not.toHaveBeenCalled();
});
