import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { expect, test } from 'vitest';
import { page, server } from 'vitest/browser';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { renderView } from './renderView';
import { enlargeTexts, findCutTexts, setTextSize } from './textSize';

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

interface Gallery {
  /** Begins the names of the pictures. */
  name: string;
  views: Readonly<Record<string, ReactNode>>;
  /** How many texts each view has at least. Some come a moment later than the others. */
  leastTexts?: number;
  /** Ends when what moves or fades in has come to rest. */
  settle?: () => Promise<unknown>;
}

/**
 * Draws each view in both themes, with normal and with doubled texts, and finds the texts that don't fit. Look at the
 * pictures in `.cache/gallery` after you changed a view.
 */
export function testGallery({ name: gallery, views, leastTexts = 4, settle }: Gallery): void {
  const cases = Object.entries(views).flatMap(([name, view]) =>
    (['dark', 'light'] as const).flatMap((theme) => [1, 2].map((size) => ({ name, view, theme, size }))),
  );
  test.each(cases)('no text is cut off: $name, $theme, text size $size', async (shown) => {
    const { name, view, theme, size } = shown;
    provideThemeType({ get: () => theme, set: doNothing, subscribe: () => doNothing });
    setTextSize(size);
    renderView(view);
    await expect
      .poll(() => document.querySelectorAll('[dir="auto"]').length)
      .toBeGreaterThanOrEqual(leastTexts);
    enlargeTexts(size);
    await settle?.();
    const path = `${server.config.root}/.cache/gallery/${gallery}-${name}-${theme}-${size}.png`;
    await page.screenshot({ path });
    // A field, which has no text of its own, scrolls what is written in it.
    expect(findCutTexts().filter(Boolean)).toEqual([]);
  });
}
