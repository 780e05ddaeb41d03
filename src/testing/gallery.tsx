import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { beforeAll, expect, test, vi } from 'vitest';
import { page, server } from 'vitest/browser';
import { i18n } from '@/i18n/i18n';
import { DEFAULT_LANGUAGE, localeService } from '@/platform/locale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { renderView } from './renderView';
import { askForLessMotion, comeToRest } from './rest';
import { enlargeTexts, findBrokenWords, findCutTexts, setTextSize } from './textSize';

const doNothing = () => undefined;

/** Samples below each other, as a screen shows them. */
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

export interface Look {
  theme: 'dark' | 'light';
  /** Of the texts: 2 doubles them. */
  size: number;
}

/** Both themes, with normal and with doubled texts. */
export const looks: readonly Look[] = (['dark', 'light'] as const).flatMap((theme) =>
  [1, 2].map((size) => ({ theme, size })),
);

/** What this test draws from now on has this theme, counts with texts of this size, and moves little. */
export function setLook({ theme, size }: Look): void {
  askForLessMotion();
  provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
  setTextSize(size);
}

/** Lets the tests of a file speak French, which needs the most room. */
export function speakFrench(): void {
  beforeAll(async () => {
    vi.spyOn(navigator, 'language', 'get').mockReturnValue('fr-CA');
    localeService.checkLanguageChange();
    await vi.waitFor(() => expect(i18n.language).toBe('fr-CA'));
  });
}

/** Lets a French phone have the screens that are in English only. Their French texts are there already, and longer. */
export function openEnglishScreens(): void {
  vi.spyOn(localeService, 'getSupportedLanguage').mockReturnValue(DEFAULT_LANGUAGE);
}

const takesPictures = server.config.env.PICTURES !== 'none';

/**
 * Gives the texts that don't fit and the words that are broken when nothing on the page moves any more, and puts a picture of it
 * into `.cache/gallery`, except while all tests run.
 */
export async function takePicture(name: string, { theme, size }: Look): Promise<string[]> {
  enlargeTexts(size);
  await comeToRest();
  if (size !== 1) {
    // Those that came late.
    enlargeTexts(size);
    await comeToRest();
  }
  const path = `${server.config.root}/.cache/gallery/${name}-${theme}-${size}.png`;
  if (takesPictures) await page.screenshot({ path });
  // A field, which has no text of its own, scrolls what is written in it.
  return [...findCutTexts().filter(Boolean), ...findBrokenWords()];
}

interface Gallery {
  /** Begins the names of the pictures. */
  name: string;
  /** What is drawn, or what draws it and answers when all of it is there. */
  views: Readonly<Record<string, ReactNode | ((look: Look) => unknown)>>;
  /** How many texts each view has at least. Some come a moment later than the others. */
  leastTexts?: number;
  /** What is pressed before the picture, or what must be there. Nobody needs to wait for what moves. */
  prepare?: () => Promise<unknown>;
}

/**
 * Draws each view in French, in both themes, with normal and with doubled texts, and finds the texts that don't fit and the
 * words that are broken. Look at the pictures in `.cache/gallery` after you changed a view.
 */
export function testGallery({ name: gallery, views, leastTexts = 4, prepare }: Gallery): void {
  speakFrench();
  const cases = Object.entries(views).flatMap(([name, view]) =>
    looks.map((look) => ({ name, view, ...look })),
  );
  test.each(cases)('no text is cut off: $name, $theme, text size $size', async ({ name, view, ...look }) => {
    setLook(look);
    if (typeof view === 'function') await view(look);
    else renderView(view);
    await expect
      .poll(() => document.querySelectorAll('[dir="auto"]').length)
      .toBeGreaterThanOrEqual(leastTexts);
    enlargeTexts(look.size);
    await prepare?.();
    expect(await takePicture(`${gallery}-${name}`, look)).toEqual([]);
  });
}
