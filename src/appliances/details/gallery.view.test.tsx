import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import { SharedDeviceStatus } from '@/cloud/graphql/enums';
import { localeService } from '@/platform/locale';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { bob, openDetails, records } from './testing';

const doNothing = () => undefined;

beforeEach(async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await page.viewport(360, 1900);
});

const people = [
  {},
  { status: SharedDeviceStatus.Pending, accepter: null, accepter_email: 'dee@example.com' },
  { status: SharedDeviceStatus.Pending, requester_id: 'bob', requester_email: bob.email, accepter_id: 'ann' },
];

const screens = {
  hub: { record: records.hub, shares: people },
  cooker: { record: { ...records.cooker, is_wifi_connected: 0 }, shares: people },
  oven: { record: records.oven, shares: people },
  guestHub: { record: { ...records.hub, role: 'VIEW' }, user: bob, shares: [{}] },
  guestOven: { record: { ...records.oven, role: 'VIEW', is_wifi_connected: 0 }, user: bob, shares: [{}] },
};
const cases = Object.entries(screens).flatMap(([name, start]) =>
  (['dark', 'light'] as const).flatMap((theme) => [1, 2].map((size) => ({ name, start, theme, size }))),
);

/** Look at the pictures after you changed a view. */
test.each(cases)(
  'no text is cut off: $name, $theme, text size $size',
  async ({ name, start, theme, size }) => {
    provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
    setTextSize(size);
    await openDetails(start);
    await expect.element(page.getByText(/(bob|ann)@example.com/).first()).toBeVisible();
    await wait(600);
    enlargeTexts(size);
    await wait(100);
    await page.screenshot({ path: `../../../.cache/gallery/details-${name}-${theme}-${size}.png` });
    expect(findCutTexts().filter(Boolean)).toEqual([]);
  },
);
