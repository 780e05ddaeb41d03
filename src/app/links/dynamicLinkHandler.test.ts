import { beforeEach, expect, test, vi } from 'vitest';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { readSharedDevice } from '@/links/sharedDeviceStatus';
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
  vi.mocked(readSharedDevice).mockImplementation(async (id) =>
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
  ['an expired one', { ...invitation, expired_at: new Date(0).toISOString() }, false, undefined],
  ['one without a date', { ...invitation, expired_at: null }, false, undefined],
  ["somebody else's", { ...invitation, accepter_id: 'U3' }, false, undefined],
  ['an accepted one', { ...invitation, status: SharedDeviceStatus.Accepted }, false, undefined],
  ['one that is gone', undefined, false, undefined],
])('a link to %s', async (_name, share, isInitial, expected) => {
  expect(await openShare(share, isInitial)).toBe(expected);
});

test('shares wait until a new user is through', async () => {
  vi.mocked(isCurrentRouteIntroScreen).mockReturnValue(true);
  expect(await openShare(invitation)).toBeUndefined();
});

test('a wrapped address goes before everything else', async () => {
  expect(await open({ url: 'torvel://basket', type: 'device_sharing' })).toBe('torvel://basket');
});

test('only whole campaigns are kept, also when the link opens nothing', async () => {
  const { actions } = startTestStore({ state: { Auth: { user: { user_id: 'U1' } } } });
  const campaign = { source: 'mail', medium: 'web', campaign: 'spring' };
  await open({}, false, { ...campaign, campaign: undefined });
  expect(actions).toEqual([]);
  await open({}, false, { ...campaign, term: 'roast' });
  expect(actions).toEqual([{ type: 'APP_SET_UTM_TAGS', payload: campaign }]);
});

test('a failure and a missing user open nothing', async () => {
  vi.mocked(readSharedDevice).mockRejectedValue(new Error('down'));
  expect(await open({ type: 'device_sharing' })).toBeUndefined();
  startTestStore();
  expect(await open({ url: 'torvel://basket' })).toBeUndefined();
});
