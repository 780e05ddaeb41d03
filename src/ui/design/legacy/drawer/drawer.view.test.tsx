/*
 * Renders the older drawers in a real browser and checks when they open and close, how high the
 * sheet becomes and whether a large title keeps its words whole. The height is checked in two
 * ways: on the page, where the measured parts determine it, and by calling `getSheetHeight` with
 * plain numbers. The positions assume a page 844 points high, so a test that changes the viewport
 * has to set it back when it ends.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { renderView } from '@/testing/renderView';
import { setAppInForeground } from '@/testing/setAppInForeground';
import { enlargeTexts, findBrokenWords } from '@/testing/textSize';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedDrawer, type DrawerProps } from './DeprecatedDrawer';
import { DeprecatedDrawerHeader } from './DeprecatedDrawerHeader';
import DrawerPanel from './DrawerPanel';
import { PortalDrawer } from './PortalDrawer';
import { getSheetHeight } from './sheetHeight';

/**
 * Keeps the open state as a calling screen does. `isOpen` only becomes false in `onClosed`;
 * without that, a second press on the button would change nothing and the drawer couldn't open
 * again.
 */
const Screen = (props: DrawerProps) => {
  const [isOpen, setOpen] = useState(false);
  return (
    <OverlayHost>
      <DeprecatedButton onPress={() => setOpen(true)}>Open</DeprecatedButton>
      <DeprecatedDrawer
        {...props}
        isOpen={isOpen}
        onClosed={() => {
          setOpen(false);
          props.onClosed?.();
        }}
      />
    </OverlayHost>
  );
};

const topOf = (text: string) => page.getByText(text).element().getBoundingClientRect().top;

test('a drawer that should open behind a permission dialog opens when the app is active again', async () => {
  const onClosed = vi.fn();
  renderView(<Screen title="Choose a probe" onClosed={onClosed} />);
  setAppInForeground(false);
  await page.getByText('Open').click();
  // Without this wait, the next check could pass merely because the dialog hasn't had time to
  // appear.
  await wait(100);
  expect(page.getByRole('dialog').query()).toBeNull();
  setAppInForeground(true);
  await expect.element(page.getByText('Choose a probe')).toBeVisible();

  await expect.poll(() => topOf('Choose a probe')).toBeLessThan(844 * 0.5);
  await page.getByRole('button', { name: 'Close' }).click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(onClosed).toHaveBeenCalledOnce();

  await page.getByText('Open').click();
  await expect.element(page.getByText('Choose a probe')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('a drawer that should close while it is still loading never opens', async () => {
  // Run idle tasks immediately, so that the drawer closes before the sheet has loaded.
  vi.stubGlobal('requestIdleCallback', queueMicrotask);
  const [onOpened, onClosed] = [vi.fn(), vi.fn()];
  renderView(<DrawerPanel isOpen={false} title="Too late" {...{ onOpened, onClosed }} />);
  // Wait for `onClosed` first. Directly after rendering, `onOpened` would be uncalled in any case
  // and the next check would prove nothing.
  await expect.poll(() => onClosed.mock.calls.length).toBe(1);
  expect(onOpened).not.toHaveBeenCalled();
  vi.unstubAllGlobals();
});

/** Distance from the top of the sheet to the bar of its handle, in points. */
const BAR_INSET = 10;

test('no word of a large title is broken on a small phone with enlarged texts', async () => {
  await page.viewport(360, 640);
  onTestFinished(() => page.viewport(390, 844));
  renderView(<DeprecatedDrawerHeader headerVariant="header3" title="INGREDIENTS" />);
  await expect.element(page.getByRole('heading')).toBeVisible();
  enlargeTexts(2);
  expect(findBrokenWords()).toEqual([]);
});

// The screen is 844 points high. The size "small" is 295 points, "medium" 506.
test.each([
  ['has the height of its size', 50, 295],
  ['grows with its content', 300, 340],
  ['scrolls if its content is too high', 2000, 506],
])('a drawer %s', async (_name, height, expected) => {
  // There is no header or button, so the handle and the padding of the footer add 40 points to the
  // content. 50 + 40 is below the minimum of 295, 300 + 40 gives 340, and 2000 + 40 is limited to
  // 506.
  renderView(
    <PortalDrawer size="small" overflowSize="medium" customHeader={null}>
      <View testID="content" style={{ height }} />
    </PortalDrawer>,
  );
  const handle = page.getByRole('button', { name: 'Close' });
  await expect.element(handle).toBeInTheDocument();
  await expect
    .poll(() => Math.round(844 - handle.element().getBoundingClientRect().top))
    .toBe(expected - BAR_INSET);
});

// The minimum is 300 in all cases. In the last one there is no maximum, so the minimum is also the
// limit: content of exactly 300 isn't below it and already scrolls.
test.each([
  [280, 500, 300, false],
  [420, 500, 420, false],
  [620, 500, 500, true],
  [300, undefined, 300, true],
])(
  'content of %i points, with a maximum of %s, gives a height of %i; scrolling: %s',
  (content, overflowHeight, height, isScrolling) => {
    expect(getSheetHeight({ content, drawerHeight: 300, overflowHeight })).toEqual({ height, isScrolling });
  },
);
