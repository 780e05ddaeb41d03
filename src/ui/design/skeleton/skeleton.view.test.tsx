/*
 * Renders placeholders in a real browser and checks what only a browser can show: running
 * animations, the accessible role, and the clean-up after removal. The animations come from the
 * web version of the light band, which starts them with `animate`, so `document.getAnimations` can
 * find and control them.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { Loader, LoaderVariantEnum } from './Loader';
import { SkeletonLoader } from './SkeletonLoader';

const GALLERY = '../../../../.cache/gallery';
const tagSizes = [66, 64, 61, 87, 53, 168];

/**
 * Shows each variant once, either with one shimmer around all of them or with each loader on its
 * own.
 */
function Gallery({ isShimmering }: { isShimmering: boolean }) {
  const { colors } = useTheme();
  const loaders = Object.values(LoaderVariantEnum).map((variant) => (
    <View key={variant} style={{ marginBottom: 8 }}>
      <Loader variant={variant} tagSizes={tagSizes} />
    </View>
  ));
  return (
    <ScrollView style={{ backgroundColor: colors.surfacePrimaryBackground }}>
      {isShimmering ? <SkeletonLoader>{loaders}</SkeletonLoader> : loaders}
    </ScrollView>
  );
}

/** These tests also save screenshots of all placeholders. Look at them after changing a layout. */
test.each([
  ['dark', true],
  ['light', true],
  ['light', false],
] as const)('all placeholders are rendered: %s, in one shimmer: %s', async (theme, isShimmering) => {
  provideThemeType({ get: () => theme, set: () => {}, subscribe: () => () => {} });
  // The viewport is tall so that the whole gallery fits into one screenshot. The usual height is
  // restored at the end.
  await page.viewport(390, 3600);
  renderView(<Gallery isShimmering={isShimmering} />);
  const fileSuffix = isShimmering ? 'shimmer' : 'alone';
  // Waits until the bands are mounted, as each starts its own animation. Adapt the number when a
  // change to the layouts alters how many bands there are.
  await expect.poll(() => document.getAnimations().length).toBe(79);
  // Stop the light band in the middle of the screen.
  for (const sweep of document.getAnimations()) {
    sweep.pause();
    // Half of the 3000 ms of a sweep. The easing is symmetric, so the band is then at a
    // translation of 0.
    sweep.currentTime = 1500;
  }
  await page.screenshot({ path: `${GALLERY}/skeletons-${theme}-${fileSuffix}.png` });
  await page.viewport(390, 844);
});

test('screen readers announce that something is loading', async () => {
  renderView(
    <SkeletonLoader>
      <Loader variant="text" numberOfLines={3} />
    </SkeletonLoader>,
  );
  await expect.element(page.getByRole('progressbar', { name: 'Loading' })).toBeVisible();
});

function LoadingText() {
  const [isLoaded, setLoaded] = useState(false);
  if (isLoaded) return null;
  return (
    <PressableOpacity aria-label="Load" onPress={() => setLoaded(true)}>
      <Loader variant="text" numberOfLines={3} />
    </PressableOpacity>
  );
}

test('removed placeholders stop their animation, so that browsers can release them', async () => {
  renderView(<LoadingText />);
  const button = page.getByRole('button', { name: 'Load' });
  await button.findElement();
  // Keep the list from before the click, because the document no longer returns cancelled
  // animations.
  const sweeps = document.getAnimations();
  expect(sweeps.length).toBeGreaterThan(0);
  await button.click();
  await expect.poll(() => button.elements()).toHaveLength(0);
  // A cancelled animation is idle, whereas one that was left alone would still be running.
  expect(sweeps.filter(({ playState }) => playState !== 'idle')).toEqual([]);
});
