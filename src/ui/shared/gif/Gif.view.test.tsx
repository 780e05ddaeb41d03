/*
 * Renders `Gif` in a real browser and measures its frame, since scaled sizes show only after
 * layout.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { Gif, type GifProps } from './Gif';

// Each row gives props, the expected frame and whether a picture appears. On a screen 390 wide,
// `xLarge` grows by 390 / 375 = 1.04, so 221 becomes 229.84.
test.each<[string, GifProps, [number, number], boolean]>([
  ['with a size in points', { name: 'insertProbe', size: 'medium', isStaticSize: true }, [240, 120], true],
  ['as wide as the screen', { name: 'fwReady', size: 'xLarge' }, [390, 229.84], true],
  ['of an unknown size', { name: 'fwReady', size: 'huge' as never, isStaticSize: true }, [240, 240], true],
  ['without a picture', { name: 'missing' as never, size: 'small', isStaticSize: true }, [120, 120], false],
])('the frame of an animation %s', async (_, props, [width, height], hasPicture) => {
  renderView(<Gif {...props} testID="gif" />);
  const picture = () => page.getByTestId('gif').element().firstElementChild as Element;
  await expect.element(page.getByTestId('gif')).toBeInTheDocument();
  expect(picture().getBoundingClientRect().width).toBeCloseTo(width, 1);
  expect(picture().getBoundingClientRect().height).toBeCloseTo(height, 1);
  // Polls because the `svg` may be drawn after the frame is in place.
  await expect.poll(() => picture().querySelector('svg') !== null).toBe(hasPicture);
});
