import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import { goBack, navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { localeService } from '@/platform/locale';
import { renderApp } from '@/testing/renderApp';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { basketOf, openShare, startMoreService } from './testing';

const GALLERY = '../../../.cache/gallery';
const doNothing = () => undefined;

beforeEach(async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await page.viewport(360, 640);
});

const screens: ScreenName[] = [
  'More',
  'RegionSetting',
  'TemperatureUnitSetting',
  'AppAppearance',
  'AboutApp',
  'WebView',
];
const cases = (['dark', 'light'] as const).flatMap((theme) => [1, 2].map((size) => ({ theme, size })));

/** Look at the pictures after you changed a view. */
test.each(cases)('no text is cut off: $theme, text size $size', async ({ theme, size }) => {
  provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
  setTextSize(size);
  await startMoreService({ currentBasket: basketOf('salt', 'beans'), shares: [openShare()] });
  const app = await renderApp({
    routes: [{ name: 'Main', params: { screen: 'More' } }],
    state: {
      Auth: { user: { user_id: 'U1', email: 'ann@example.com', first_name: 'ann', last_name: 'doe' } },
      App: { deviceInfo: { APP_VERSION: '2.3.1', BUILD_NUMBER: '456' } },
    },
  });
  await expect.element(page.getByRole('heading', { name: 'Plus' })).toBeVisible();
  for (const name of screens) {
    if (name !== 'More') navigate(name, { title: 'Confidentialité' });
    await expect.poll(app.getScreen).toBe(name);
    await wait(400);
    enlargeTexts(size);
    await page.screenshot({ path: `${GALLERY}/more-${name}-${theme}-${size}.png` });
    expect(findCutTexts().filter(Boolean), name).toEqual([]);
    if (name !== 'More') goBack();
  }
});
