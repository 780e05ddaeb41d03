/*
 * Checks what the older icons really draw in a browser: whether each shape stays within its
 * square, where the badge of a count lies and which theme the colours come from. The tests read
 * the rendered SVG paths, boxes and computed styles instead of props. Where colours or the theme
 * matter, `show` sets the theme before anything is rendered.
 */
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { IconList } from '@/assets/icons/iconList';
import { renderView } from '@/testing/renderView';
import { enlargeTexts, setTextSize } from '@/testing/textSize';
import { DeprecatedIcon, iconNames } from '@/ui/design/legacy/DeprecatedIcon';
import { provideThemeType } from '@/ui/design/theme/themeType';
import { colors } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';

/**
 * Replaces the source of the theme with a fixed one: `set` is ignored and `subscribe` never
 * reports a change. Call this before rendering, because a mounted view isn't told about a later
 * call.
 */
const show = (themeType: ThemeType) =>
  provideThemeType({ get: () => themeType, set: () => undefined, subscribe: () => () => undefined });

const GALLERY = '../../../../.cache/gallery';

/** This test also saves a screenshot of all icons in two sizes. Look at it after changing an icon. */
test.each(['dark', 'light'] as const)(
  'every icon has a drawing within its square in the %s theme',
  async (theme) => {
    show(theme);
    await page.viewport(1400, 1500);
    // Names that are in both lists are taken only once. A duplicate would give two views the same
    // React key.
    const names = [
      ...iconNames,
      ...Object.keys(IconList).filter((name) => !iconNames.includes(name as never)),
    ];
    renderView(
      <View
        testID="gallery"
        style={{ flexDirection: 'row', flexWrap: 'wrap', width: 1400, backgroundColor: colors[theme].bgMain }}
      >
        {names.map((name) => (
          <View key={name} style={{ width: 100, height: 74, alignItems: 'center' }}>
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
              <DeprecatedIcon name={name as never} size={24} color="text" testID={name} />
              <DeprecatedIcon name={name as never} size={48} color="text" />
            </View>
            <span style={{ font: '10px sans-serif', color: colors[theme].text }}>{name}</span>
          </View>
        ))}
      </View>,
    );
    // Each name is drawn at 24 and 48 points, hence two SVGs per name. The screenshot and the
    // measurements below need all of them.
    await vi.waitFor(() => expect(document.querySelectorAll('svg').length).toBe(names.length * 2));
    await page.getByTestId('gallery').screenshot({ path: `${GALLERY}/icons-${theme}.png` });

    // `getBBox` measures in the units of the drawing, not in points, so the same limits suit both
    // sizes. They allow one unit beyond 0 and 256. An SVG without paths is reported too: its
    // minimum is Infinity and its maximum -Infinity, so its width can't exceed 30.
    const outside = [...document.querySelectorAll('svg')].flatMap((svg, i) => {
      const boxes = [...svg.querySelectorAll('path')].map((path) => path.getBBox());
      const [left, top] = [Math.min(...boxes.map((box) => box.x)), Math.min(...boxes.map((box) => box.y))];
      const right = Math.max(...boxes.map((box) => box.x + box.width));
      const bottom = Math.max(...boxes.map((box) => box.y + box.height));
      const isGood = left > -1 && top > -1 && right < 257 && bottom < 257 && right - left > 30;
      // Two SVGs in a row belong to one name, so 6 and 7 both lead to `names[3]`.
      return isGood ? [] : [`${names[i >> 1]} ${left} ${top} ${right} ${bottom}`];
    });
    expect(outside).toEqual([]);
  },
);

const boxOf = (element: Element | null | undefined) => element?.getBoundingClientRect();

test('a count shows a badge at the right edge, but zero or no count shows none', async () => {
  show('dark');
  renderView(
    <View style={{ flexDirection: 'row', gap: 50 }}>
      <DeprecatedIcon name="basket" size={24} count={3} testID="three" />
      <DeprecatedIcon name="basket" size={24} count={0} testID="zero" />
      <DeprecatedIcon name="closeX" size={24} count={3} testID="other" />
    </View>,
  );
  // The locator must match exactly one element, so this also proves that `closeX` shows no badge
  // despite its count of 3.
  await expect.element(page.getByText('3', { exact: true })).toBeVisible();
  const icon = page.getByTestId('three').element();
  const badge = boxOf(icon.lastElementChild);
  expect(badge?.width).toBeCloseTo(24 / 1.3, 1);
  // The centre of the badge lies on the right edge of the icon, so half of the badge, about 9
  // points, sticks out.
  expect((badge?.left ?? 0) + (badge?.width ?? 0) / 2).toBeCloseTo(boxOf(icon)?.right ?? 0, 1);
  expect(page.getByTestId('zero').element().childElementCount).toBe(1);
});

test('an enlarged count fits into its badge', async () => {
  setTextSize(2);
  renderView(<DeprecatedIcon name="basket" size={24} count={128} testID="many" />);
  const count = page.getByText('128');
  await expect.element(count).toBeVisible();
  enlargeTexts(2);
  const text = boxOf(count.element());
  const badge = boxOf(page.getByTestId('many').element().lastElementChild);
  // If the text had no box, the fallback to Infinity would make this fail instead of letting it
  // pass unnoticed.
  expect(badge?.width).toBeGreaterThanOrEqual(text?.width ?? Infinity);
  expect(badge?.height).toBeGreaterThanOrEqual(text?.height ?? Infinity);
});

test('only the tint follows another theme, and an icon without a tint keeps its own colour', async () => {
  show('dark');
  renderView(
    <View>
      <DeprecatedIcon
        name="lock"
        color="text"
        themeOverride="light"
        hasDot={true}
        dotColor="text"
        testID="preview"
      />
      <DeprecatedIcon name="leftCircleGreen" color="text" noTint={true} testID="green" />
    </View>,
  );
  await expect.element(page.getByTestId('preview')).toBeVisible();
  const inside = (id: string, selector: string) =>
    page.getByTestId(id).element().querySelector(selector) as Element;
  expect(inside('preview', 'path').getAttribute('fill')).toBe(colors.light.text);
  // Computed styles return colours as `rgb()`, so the expected value has that form. `:scope`
  // restricts the search to direct children; otherwise a last child inside the drawing could match
  // before the dot.
  expect(getComputedStyle(inside('preview', ':scope > :last-child')).backgroundColor).toBe(
    'rgb(253, 252, 247)',
  );
  expect(inside('green', 'path').getAttribute('fill')).toBe(colors.dark.surfaceAccent);
});
