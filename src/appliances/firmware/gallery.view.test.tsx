import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { wait } from '@/base/wait';
import { localeService } from '@/platform/locale';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { offer, openFirmware, records } from './testing';

const doNothing = () => undefined;

beforeEach(async () => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
  localeService.checkLanguageChange();
  await page.viewport(360, 640);
});

const started_at = () => new Date().toISOString();
const running = (progress_percent: number) => ({
  ota_session: { ota_status: 1, is_new: true, started_at: started_at(), progress_percent },
});

const screens = {
  cookerOffer: { record: records.cooker },
  cookerOffline: { record: { ...records.cooker, is_wifi_connected: 0 } },
  hubUpdating: { record: records.hub, change: running(42) },
  ovenOffer: { record: records.oven },
  ovenUpdating: {
    record: records.oven,
    change: { ...running(42), device_state: 'DEV_STATE_OTA_IN_PROGRESS' },
  },
  ovenRebooting: {
    record: records.oven,
    change: { ...running(99), device_state: 'DEV_STATE_OTA_IN_PROGRESS', is_rebooting: true },
  },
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
    const { answer, pass, change } = await openFirmware(start);
    await answer(offer);
    await pass(2100);
    if ('change' in start) await change(start.change);
    // What fades in begins a moment after it was drawn.
    await pass(400);
    vi.useRealTimers();
    await wait(600);
    enlargeTexts(size);
    await wait(100);
    await page.screenshot({ path: `../../../.cache/gallery/firmware-${name}-${theme}-${size}.png` });
    expect(findCutTexts().filter(Boolean)).toEqual([]);
  },
);
