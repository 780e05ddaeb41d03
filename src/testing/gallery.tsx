import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { beforeAll, expect, test, vi } from 'vitest';
import { page, server } from 'vitest/browser';
import { i18n } from '@/i18n/i18n';
import { DEFAULT_LANGUAGE, localeService } from '@/platform/locale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { renderView } from './renderView';
import { awaitStillPage, disableAnimations } from './stillPage';
import { enlargeTexts, findBrokenWords, findCutTexts, setTextSize } from './textSize';

const doNothing = () => undefined;

/** Shows samples below each other, like a screen. */
export function GalleryPage({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <ScrollView
      style={{ backgroundColor: colors.surfacePrimaryBackground }}
      contentContainerStyle={{ padding: 16, gap: 12 }}
    >
      {children}
    </ScrollView>
  );
}

export interface Appearance {
  theme: 'dark' | 'light';
  /** Text size as a factor: 2 doubles all texts. */
  size: number;
}

/** Both themes, each with normal and with doubled text size. */
export const appearances: readonly Appearance[] = (['dark', 'light'] as const).flatMap((theme) =>
  [1, 2].map((size) => ({ theme, size })),
);

/** Sets the theme and the text size for all that this test renders from now on, and turns off animations. */
export function setAppearance({ theme, size }: Appearance): void {
  disableAnimations();
  provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
  setTextSize(size);
}

/** Switches the tests of a file to French, whose texts need the most room. */
export function switchToFrench(): void {
  beforeAll(async () => {
    vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
    localeService.checkLanguageChange();
    await vi.waitFor(() => expect(i18n.language).toBe('fr-CA'));
  });
}

/**
 * Shows French texts on screens that the app offers only in English. The French texts exist already, and are longer.
 */
export function showFrenchOnAllScreens(): void {
  vi.spyOn(localeService, 'getSupportedLanguage').mockReturnValue(DEFAULT_LANGUAGE);
}

const takesPictures = server.config.env.PICTURES !== 'none';

/**
 * Waits until nothing on the page moves. Returns the texts that are cut off and the words that are broken. Writes a
 * picture to `.cache/gallery/`, except in a full run.
 */
export async function findLayoutFaults(name: string, { theme, size }: Appearance): Promise<string[]> {
  enlargeTexts(size);
  await awaitStillPage();
  if (size !== 1) {
    // Enlarge the texts again, because more may have appeared meanwhile.
    enlargeTexts(size);
    await awaitStillPage();
  }
  const path = `${server.config.root}/.cache/gallery/${name}-${theme}-${size}.png`;
  if (takesPictures) await page.screenshot({ path });
  // Leave out text fields. They have no text of their own, and scroll what is typed.
  return [...findCutTexts().filter(Boolean), ...findBrokenWords()];
}

interface Gallery {
  /** Prefix of the pictures' names. */
  name: string;
  /** Views by name: elements to render, or functions that render a view and resolve when it is complete. */
  views: Readonly<Record<string, ReactNode | ((appearance: Appearance) => unknown)>>;
  /** Lowest number of texts in each view. The picture waits for them, because some appear late. */
  minTexts?: number;
  /** Runs before the picture, for example to press a button. It needn't wait for animations. */
  prepare?: () => Promise<unknown>;
}

/**
 * Renders each view in French, in both themes, with normal and doubled text size. Finds texts that are cut off and
 * words that are broken. After changing a view, look at its pictures in `.cache/gallery/`.
 */
export function testGallery({ name: gallery, views, minTexts = 4, prepare }: Gallery): void {
  switchToFrench();
  const cases = Object.entries(views).flatMap(([name, view]) =>
    appearances.map((appearance) => ({ name, view, ...appearance })),
  );
  test.each(cases)(
    'no text is cut off: $name, $theme, text size $size',
    async ({ name, view, ...appearance }) => {
      setAppearance(appearance);
      if (typeof view === 'function') await view(appearance);
      else renderView(view);
      await expect
        .poll(() => document.querySelectorAll('[dir="auto"]').length)
        .toBeGreaterThanOrEqual(minTexts);
      enlargeTexts(appearance.size);
      await prepare?.();
      expect(await findLayoutFaults(`${gallery}-${name}`, appearance)).toEqual([]);
    },
  );
}
