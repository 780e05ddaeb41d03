import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import type { ScreenName } from '@/navigation/screens';
import { localeService } from '@/platform/locale';
import { ClientStatus } from '@/state/wifi/types';
import { renderApp } from '@/testing/renderApp';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';

const doNothing = () => undefined;

beforeEach(async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await page.viewport(360, 640);
});

const oven = {
  category_id: '4',
  is_wifi_connected: 1,
  device: { model_number: 'TV11' },
  system: { timezone: -8, auto_dst: 1, use_24hour_notation: 0, temp_unit: 1 },
  audio: { volume: 60, voice_notification: 1 },
  display: { brightness: 75 },
};

const screens: readonly ScreenName[] = [
  'BrightnessSettings',
  'ClockTempSettings',
  'TimeZoneSettings',
  'SoundSettings',
];
const cases = screens.flatMap((name) =>
  (['dark', 'light'] as const).flatMap((theme) => [1, 2].map((size) => ({ name, theme, size }))),
);

/** Look at the pictures after you changed a view. */
test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, theme, size }) => {
  provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
  setTextSize(size);
  await renderApp({
    routes: [{ name: 'Main' }, { name, params: { deviceId: 'D' } }],
    state: {
      // Beside a light theme: what can't be used now.
      Device: { uniqueDevices: { D: { ...oven, is_wifi_connected: theme === 'light' ? 0 : 1 } } },
      Wifi: { clientStatus: ClientStatus.CONNECTED },
    },
  });
  await expect.element(page.getByRole('heading').last()).toBeVisible();
  await wait(500);
  enlargeTexts(size);
  await wait(100);
  await page.screenshot({ path: `../../../.cache/gallery/settings-${name}-${theme}-${size}.png` });
  expect(findCutTexts().filter(Boolean)).toEqual([]);
});
