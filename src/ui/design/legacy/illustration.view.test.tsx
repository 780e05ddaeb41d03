/*
 * Checks which picture an illustration shows and how much space it takes, by reading the `img`
 * element that the browser renders.
 */
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { illustrationImages } from '@/assets/illustrations/illustrationImages';
import { renderView } from '@/testing/renderView';
import { DeprecatedIllustration, type DeprecatedIllustrationProps } from './DeprecatedIllustration';

const picture = () => document.querySelector('img') as HTMLImageElement;
const dot = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

test.each([
  ['a named picture, which is large by default', { name: 'missing1' }, illustrationImages.missing1, 240, 240],
  ['a given picture instead of a named one', { name: 'missing1', image: dot, size: 'medium' }, dot, 240, 120],
] as const)('shows %s', async (_case, props, source, width, height) => {
  renderView(<DeprecatedIllustration {...props} fixedSize={true} />);
  // `naturalWidth` stays 0 until the picture has loaded, so this also proves that its source is a
  // usable image.
  await vi.waitFor(() => expect(picture()?.naturalWidth).toBeGreaterThan(0));
  expect(picture().src).toContain(source);
  expect(picture().getBoundingClientRect()).toMatchObject({ width, height });
});

// Every plain object inherits `toString`, so a lookup that doesn't check for own properties would
// find a function under this name instead of nothing.
test('an unknown name shows nothing and takes no space', async () => {
  renderView(
    <View testID="place">
      <DeprecatedIllustration name={'toString' as DeprecatedIllustrationProps['name']} />
    </View>,
  );
  await expect.element(page.getByTestId('place')).toBeInTheDocument();
  expect(page.getByTestId('place').element().childElementCount).toBe(0);
});
