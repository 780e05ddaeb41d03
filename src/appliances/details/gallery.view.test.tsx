/*
 * Renders the details page of each kind of appliance for the gallery, as the owner and as a guest,
 * some of them without Wi-Fi.
 */
import { beforeEach, expect } from 'vitest';
import { page } from 'vitest/browser';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { testGallery } from '@/testing/gallery';
import { applianceRecords, bob, openDetails } from './testing';

beforeEach(() => page.viewport(360, 1900));

/**
 * One share with the default fields, one pending invitation whose accepter has no account data,
 * and one pending request in the opposite direction.
 */
const people = [
  {},
  { status: SharedDeviceStatus.Pending, accepter: null, accepter_email: 'dee@example.com' },
  { status: SharedDeviceStatus.Pending, requester_id: 'bob', requester_email: bob.email, accepter_id: 'ann' },
];

/**
 * Returns a function, so a page opens when its view runs. Waiting for an e-mail address ensures
 * that the sharing data is drawn.
 */
const show = (start: Parameters<typeof openDetails>[0]) => async () => {
  await openDetails(start);
  await expect.element(page.getByText(/(bob|ann)@example.com/).first()).toBeVisible();
};

testGallery({
  name: 'details',
  views: {
    hub: show({ record: applianceRecords.hub, shares: people }),
    cooker: show({ record: { ...applianceRecords.cooker, is_wifi_connected: 0 }, shares: people }),
    oven: show({ record: applianceRecords.oven, shares: people }),
    guestHub: show({ record: { ...applianceRecords.hub, role: 'VIEW' }, user: bob, shares: [{}] }),
    guestOven: show({
      record: { ...applianceRecords.oven, role: 'VIEW', is_wifi_connected: 0 },
      user: bob,
      shares: [{}],
    }),
  },
});
