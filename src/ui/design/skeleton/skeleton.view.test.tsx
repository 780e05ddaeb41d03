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

/** Look at the pictures after you changed a layout. */
test.each([
  ['dark', true],
  ['light', true],
  ['light', false],
] as const)('all placeholders are drawn: %s, in one shimmer: %s', async (theme, isShimmering) => {
  provideThemeType({ get: () => theme, set: () => {}, subscribe: () => () => {} });
  await page.viewport(390, 3600);
  renderView(<Gallery isShimmering={isShimmering} />);
  const look = isShimmering ? 'shimmer' : 'alone';
  await expect.poll(() => document.getAnimations().length).toBe(79);
  // The band is caught in the middle of the screen.
  for (const sweep of document.getAnimations()) {
    sweep.pause();
    sweep.currentTime = 1500;
  }
  await page.screenshot({ path: `${GALLERY}/skeletons-${theme}-${look}.png` });
  await page.viewport(390, 844);
});

test('a screen reader hears that something is loading', async () => {
  renderView(
    <SkeletonLoader>
      <Loader variant="text" numberOfLines={3} />
    </SkeletonLoader>,
  );
  await expect.element(page.getByRole('progressbar', { name: 'Loading' })).toBeVisible();
});

function Awaited() {
  const [isThere, setThere] = useState(false);
  if (isThere) return null;
  return (
    <PressableOpacity aria-label="Load" onPress={() => setThere(true)}>
      <Loader variant="text" numberOfLines={3} />
    </PressableOpacity>
  );
}

test('placeholders that have gone move no more: browsers would keep them for it', async () => {
  renderView(<Awaited />);
  const button = page.getByRole('button', { name: 'Load' });
  await button.findElement();
  const sweeps = document.getAnimations();
  expect(sweeps.length).toBeGreaterThan(0);
  await button.click();
  await expect.poll(() => button.elements()).toHaveLength(0);
  expect(sweeps.filter(({ playState }) => playState !== 'idle')).toEqual([]);
});
