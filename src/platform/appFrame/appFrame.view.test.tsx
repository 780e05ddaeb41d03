import { useWindowDimensions } from 'react-native';
import { afterEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { Typography } from '@/ui/design/theme/Typography';
import { appFrame } from '.';

const { innerWidth, innerHeight } = window;
afterEach(() => page.viewport(innerWidth, innerHeight));

function Width() {
  return <Typography>{useWindowDimensions().width} wide</Typography>;
}

test.each([
  ['phone', 390, 390, 0],
  ['tablet', 1024, 1024, 0],
  ['computer', 1440, 640, 400],
])(
  'on a %s %i points wide, the app is %i points wide and starts %i points from the left',
  async (_, windowWidth, width, left) => {
    await page.viewport(windowWidth, 900);
    await renderView(<Width />);
    await expect.element(page.getByText(`${width} wide`)).toBeVisible();
    expect(appFrame.getLeft()).toBe(left);
  },
);
