import { expect, test, vi } from 'vitest';
import { page, server } from 'vitest/browser';
import { wait } from '@/base/wait';
import { navigate } from '@/navigation/navigationService';
import type { ScreenName } from '@/navigation/screens';
import { renderApp } from '@/testing/renderApp';
import { enlargeTexts, findCutTexts, setTextSize } from '@/testing/textSize';
import { provideThemeType } from '@/ui/design/theme/themeType';
import type { OnboardingRouteParams } from './params';

// French needs the most room.
vi.mock('@/platform/locale/phoneSettings', () => ({
  phoneSettings: {
    getPhoneLocale: () => ({ languageTag: 'fr-CA', languageCode: 'fr', languageRegionCode: 'CA' }),
    getTimeZone: () => 'America/Toronto',
  },
}));

const on = { Bluetooth: { btState: 'on' } };
const off = { Bluetooth: { btState: 'off' } };
const late = { ...on, App: { hasTimeDrift: true } };
const cooker = { deviceCategory: '2' };
const hub = { deviceCategory: '3' };
const oven = { deviceCategory: '4' };

/** The steps of adding an appliance, with their parameters and what the app knows. */
const steps: Record<string, [ScreenName, OnboardingRouteParams, state?: object]> = {
  choice: ['SelectDevice', {}],
  cooker: ['SetupDevice', cooker, on],
  hub: ['SetupDevice', hub, on],
  oven: ['SetupDevice', oven, on],
  bluetoothOff: ['SetupDevice', cooker, off],
  ovenBluetoothOff: ['SetupDevice', oven, off],
  wrongTime: ['SetupDevice', cooker, late],
  ovenWrongTime: ['SetupDevice', oven, late],
};

const doNothing = () => undefined;
const looks = [
  { theme: 'dark', size: 1 },
  { theme: 'light', size: 2 },
] as const;

test.each(Object.entries(steps).flatMap(([name, step]) => looks.map((look) => ({ name, step, ...look }))))(
  'no text is cut off on a small phone: $name, $theme, text size $size',
  async ({ name, step: [screen, params, state], theme, size }) => {
    await page.viewport(360, 640);
    provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
    setTextSize(size);
    const app = await renderApp({ routes: [{ name: 'Main' }], state });
    navigate('OnboardingModal', { screen, params });
    await expect.poll(app.getScreen).toBe(screen);
    await expect.poll(() => page.getByRole('heading').elements().length).toBeGreaterThan(0);
    enlargeTexts(size);
    await wait(500);
    await page.screenshot({ path: `${server.config.root}/.cache/gallery/onboarding-${name}-${theme}.png` });
    expect(findCutTexts().filter(Boolean)).toEqual([]);
  },
);
