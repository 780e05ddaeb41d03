import { beforeEach, expect, test, vi } from 'vitest';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { fetchSharedDevice } from '@/links/sharedDeviceStatus';
import { isCurrentRouteIntroScreen } from '@/navigation/navigationService';
import { startTestStore } from '@/testing/testStore';
import { handleDynamicLink } from './dynamicLinkHandler';

vi.mock('@/navigation/navigationService');
vi.mock('@/links/sharedDeviceStatus', { spy: true });

type Share = Partial<SharedDevice>;

const DAY_MS = 86_400_000;
const invitation: Share = {
  status: SharedDeviceStatus.Pending,
  expired_at: new Date(Date.now() + DAY_MS).toISOString(),
  device_id: 'D1',
  owner_id: 'U2',
  accepter_id: 'U1',
};
const request = { ...invitation, owner_id: 'U1' };
const invitationUrl = 'torvel:///appliance-share-invitation';
const requestUrl = `torvel:///devices/D1/details?analytics=${encodeURIComponent('{"screen_content_id":"D1"}')}`;

const open = (params: Record<string, string>, isInitial = false, utmTags = {}) =>
  handleDynamicLink({ link: { url: '', baseUrl: '', path: '', params, utmTags }, isInitial });

function openShare(share: Share | undefined, isInitial?: boolean) {
  vi.mocked(fetchSharedDevice).mockImplementation(async (id) =>
    id === 'S1' ? (share as SharedDevice) : null,
  );
  return open({ type: 'device_sharing', shared_device_id: 'S1' }, isInitial);
}

beforeEach(() => {
  vi.mocked(isCurrentRouteIntroScreen).mockReturnValue(false);
  startTestStore({ state: { Auth: { user: { user_id: 'U1' } } } });
});

test.each([
  ['an invitation', invitation, false, invitationUrl],
  ['an invitation that starts the app', invitation, true, undefined],
  ['a request for access', request, false, requestUrl],
  ['a request for access that starts the app', request, true, requestUrl],
  ['an expired invitation', { ...invitation, expired_at: new Date(0).toISOString() }, false, undefined],
  ['an invitation without an expiry date', { ...invitation, expired_at: null }, false, undefined],
  ['another user’s invitation', { ...invitation, accepter_id: 'U3' }, false, undefined],
  ['an accepted invitation', { ...invitation, status: SharedDeviceStatus.Accepted }, false, undefined],
  ['an invitation that no longer exists', undefined, false, undefined],
])('a short link to %s opens the right address', async (_name, share, isInitial, expected) => {
  expect(await openShare(share, isInitial)).toBe(expected);
});

test('links to shared appliances are ignored until a new user has finished the intro', async () => {
  vi.mocked(isCurrentRouteIntroScreen).mockReturnValue(true);
  expect(await openShare(invitation)).toBeUndefined();
});

test('a short link that contains an address opens it, whatever else the link contains', async () => {
  expect(await open({ url: 'torvel://basket', type: 'device_sharing' })).toBe('torvel://basket');
});

test('the campaign of a link is stored only if it is complete, even if the link opens nothing', async () => {
  const { actions } = startTestStore({ state: { Auth: { user: { user_id: 'U1' } } } });
  const campaign = { source: 'mail', medium: 'web', campaign: 'spring' };
  await open({}, false, { ...campaign, campaign: undefined });
  expect(actions).toEqual([]);
  await open({}, false, { ...campaign, term: 'roast' });
  expect(actions).toEqual([{ type: 'APP_SET_UTM_TAGS', payload: campaign }]);
});

test('no link opens after a failure or without a user', async () => {
  vi.mocked(fetchSharedDevice).mockRejectedValue(new Error('down'));
  expect(await open({ type: 'device_sharing' })).toBeUndefined();
  startTestStore();
  expect(await open({ url: 'torvel://basket' })).toBeUndefined();
});
