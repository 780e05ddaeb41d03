/*
 * Renders a thickness card and two kinds of list row in a browser page and checks what the browser
 * makes of them: computed styles, click targets and measured widths. Each test mounts its own view
 * with renderView and then looks elements up by role or text, so the checks depend on the rendered
 * result and not on component internals.
 */
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { ListItemResults } from './ListItemResults';
import { PresetListItem } from './PresetListItem';
import { ProbeThicknessCard } from './ProbeThicknessCard';

test('the gauge fills up to the chosen thickness, and only rows with an option can be chosen', async () => {
  const onSelect = vi.fn();
  const thicknessOptions = [1, 1.5, 2, 7].map((thickness) => ({ thickness, text: `${thickness} inch` }));
  renderView(
    <ProbeThicknessCard thicknessOptions={thicknessOptions} selectedIndex={1} onSelect={onSelect} />,
  );
  const card = page.getByRole('radiogroup');
  await expect.element(card).toBeVisible();
  // The options are passed as 1, 1.5, 2, 7, but the first five rows run from thick to thin: blank,
  // 2, 1.5, 1, blank. The 7 inch option gets no row with text here.
  const rows = [...card.element().children].slice(0, 5).map((row) => {
    const { backgroundColor, opacity } = getComputedStyle(row);
    return { text: row.textContent, backgroundColor, opacity };
  });
  // The row below the thinnest option is filled, so its colour serves as the reference and the
  // test needs no theme colour.
  const filled = rows[4]?.backgroundColor;
  expect(
    rows.map(({ text, backgroundColor, opacity }) => [text, backgroundColor === filled, opacity]),
  ).toEqual([
    ['', false, '0.5'],
    ['2 inch', false, '1'],
    ['1.5 inch', true, '1'],
    ['1 inch', true, '1'],
    ['', true, '1'],
  ]);
  expect(page.getByRole('radio').elements()).toHaveLength(3);
  await page.getByRole('radio', { name: '2 inch' }).click();
  // The callback gets the position in thicknessOptions, which is 2 for 2 inch, although that row
  // is second from the top.
  expect(onSelect.mock.calls).toEqual([[2]]);
});

test.each([false, true])('the icon of a row can have its own action: %s', async (hasOwn) => {
  const onPress = vi.fn();
  const onRightIconPress = vi.fn();
  renderView(
    <ListItemResults
      title="Salmon"
      rightIcon={{ name: 'closeX' }}
      rightIconLabel="Remove"
      onPress={onPress}
      onRightIconPress={hasOwn ? onRightIconPress : undefined}
    />,
  );
  const row = page.getByText('Salmon');
  await row.click();
  expect(onPress).toHaveBeenCalledOnce();
  const { right } = document.body.getBoundingClientRect();
  const { top } = row.element().getBoundingClientRect();
  // The point lies 12 pixels from the right edge, where the icon is. The event has to bubble, or a
  // row without an icon action would never receive it.
  document.elementFromPoint(right - 12, top + 5)?.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  // The press on the text already counts as one. The icon then adds a call either to its own
  // handler, or to the row's, which makes two.
  expect([onPress.mock.calls.length, onRightIconPress.mock.calls.length]).toEqual(hasOwn ? [1, 1] : [2, 0]);
});

test('on a narrow phone, a long time doesn’t cut off the name of a dish', async () => {
  renderView(
    <View style={{ width: 304 }}>
      <PresetListItem title="Whole Chicken" topRightIconName="time" topRightText="1h - 1h 15m" />
    </View>,
  );
  const name = page.getByText('Whole Chicken');
  await expect.element(name).toBeVisible();
  const { scrollWidth, clientWidth } = name.element();
  // Text that is cut off has a scrollWidth larger than its clientWidth.
  expect(scrollWidth).toBe(clientWidth);
});
