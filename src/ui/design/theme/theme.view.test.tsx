/*
 * Renders themed views in a real browser and checks what the user gets: computed colours, fonts,
 * widths, line breaks and roles. Before each test, a small in-memory store takes the place of the
 * app's theme store, so a theme chosen in one test doesn't carry over to the next. Tests change
 * the window, the theme or the language and then wait for the views to follow, because rendering
 * and font loading finish later than the call that starts them.
 */
import { View } from 'react-native';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { i18n } from '@/i18n/i18n';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { localeService } from '@/platform/locale';
import { renderView } from '@/testing/renderView';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { ThemeProvider, useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { provideThemeType, useThemeType } from '@/ui/design/theme/themeType';
import type { ThemeType } from '@/ui/design/tokens/names';

/**
 * The colour `text` of the dark theme, `#FDFCF7`, in the form in which browsers report computed
 * colours. The light one below is `#030906`.
 */
const DARK_TEXT = 'rgb(253, 252, 247)';
const LIGHT_TEXT = 'rgb(3, 9, 6)';

/** Stores the chosen theme and notifies its listeners, like the app's store. */
function provideChoice(chosen: ThemeType) {
  let current = chosen;
  const listeners = new Set<() => void>();
  provideThemeType({
    get: () => current,
    set: (themeType) => {
      current = themeType;
      // The value must be set before this loop, because `useSyncExternalStore` reads it again when
      // a listener is called.
      for (const listener of listeners) listener();
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  });
}

function Screen() {
  // Puts one value from each part of the theme into a single text, so that one query shows whether
  // they all changed together.
  const { deviceInfo, dimensions, spacing } = useTheme();
  return (
    <Typography>
      {[deviceInfo.deviceType, deviceInfo.screenType, dimensions.deviceWidth, spacing.m].join()}
    </Typography>
  );
}

// This has to run before a test renders, because `useThemeType` takes the store's functions while
// rendering.
beforeEach(() => provideChoice('dark'));

test('the theme follows the size of the window', async () => {
  await page.viewport(360, 640);
  renderView(<Screen />);
  await expect.element(page.getByText('SMALL,phone,360,16')).toBeVisible();
  // Nothing is rendered again by the test itself, so the new text proves that the provider reacts
  // to the size of the window.
  await page.viewport(700, 800);
  await expect.element(page.getByText('TABLET,foldPhone,700,24')).toBeVisible();
  await page.viewport(390, 844);
  await expect.element(page.getByText('DEFAULT,phone,390,24')).toBeVisible();
});

function Switch() {
  const { setTheme, isLight } = useThemeType();
  return (
    <Typography onPress={() => setTheme('light')}>{isLight ? 'chosen: light' : 'choose light'}</Typography>
  );
}

test('the chosen theme changes all views except those with a fixed theme', async () => {
  renderView(
    <View>
      <Typography>outside</Typography>
      <ThemeProvider themeType="light">
        <Typography>always light</Typography>
        <Typography themeOverride="dark">over a photograph</Typography>
      </ThemeProvider>
      <View testID="picture">
        <ThemeImage source={{ uri: 'data:,' }} width={20} height={20} />
      </View>
      <Switch />
    </View>,
  );
  // Without a provider of their own, these views take the chosen theme, which is dark at the
  // start.
  await expect.element(page.getByText('outside')).toHaveStyle({ color: DARK_TEXT });
  await expect.element(page.getByText('always light')).toHaveStyle({ color: LIGHT_TEXT });
  const picture = page.getByTestId('picture').element().firstElementChild as Element;
  expect(getComputedStyle(picture).filter).toBe('none');

  // The press reaches `setTheme`, the store notifies its listeners, and the views without a fixed
  // theme change colour.
  await page.getByRole('link', { name: 'choose light' }).click();
  await expect.element(page.getByText('chosen: light')).toHaveStyle({ color: LIGHT_TEXT });
  await expect.element(page.getByText('outside')).toHaveStyle({ color: LIGHT_TEXT });
  // `themeOverride` beats both the chosen theme and the fixed light theme around this text.
  await expect.element(page.getByText('over a photograph')).toHaveStyle({ color: DARK_TEXT });
  expect(getComputedStyle(picture).filter).toBe('brightness(0.8)');
});

test('a nested text inherits missing properties, and one that can be pressed is a link', async () => {
  const onPress = vi.fn();
  renderView(
    <Typography variant="title1" color="warning">
      Try <Typography mode="bold">again</Typography> or{' '}
      <Typography color="primary" onPress={onPress}>
        change it
      </Typography>
    </Typography>,
  );
  const run = page.getByText('again', { exact: true });
  // The inner text sets only a mode, so its own style has just a font family. Colour and size come
  // from the text around it.
  await expect
    .element(run)
    .toHaveStyle({ color: 'rgb(252, 122, 32)', fontSize: '28px', fontFamily: 'Torvel-Bold' });

  const link = page.getByRole('link', { name: 'change it' });
  await link.click();
  // The click was the first call. Return on the focused link must cause the second one, which
  // `Link` handles in its own key handler.
  (link.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  expect(onPress).toHaveBeenCalledTimes(2);
});

test("texts have a font of the computer until the app's font has loaded", async () => {
  // A temporary font has the same family name as the one that replaces it. If it weren't removed,
  // its name would be listed twice.
  const listFamilies = () => [...document.fonts].map(({ family }) => family).sort();
  await expect.poll(listFamilies).toEqual(['Torvel-Bold', 'Torvel-Medium', 'Torvel-Regular']);
});

test('a limit of lines cuts nothing off a text that fits, and shortens a longer one', async () => {
  // `alignItems` keeps the box as narrow as the text, so the edge of the last letter lies beyond
  // the box, where a limit of lines could cut it off. The padding leaves room to show that edge.
  const draw = (numberOfLines?: number) => (
    <View testID={`limit ${numberOfLines}`} style={{ width: 200, padding: 8, alignItems: 'flex-start' }}>
      <Typography variant="h1" color="danger" numberOfLines={numberOfLines}>
        Roof
      </Typography>
    </View>
  );
  renderView(
    <View>
      {draw()}
      {draw(1)}
      {draw(2)}
      <View testID="row" style={{ width: 200, flexDirection: 'row' }}>
        <Typography numberOfLines={1} style={{ flexShrink: 1 }}>
          A name much longer than its row is wide
        </Typography>
        <Typography>end</Typography>
      </View>
    </View>,
  );
  // Without a limit, both test IDs end in "undefined", so this finds the text that serves as the
  // standard.
  const photograph = async (limit?: number) =>
    (await page.getByTestId(`limit ${limit}`).screenshot({ base64: true, save: false })) as unknown;
  const whole = await photograph();
  // Comparing to a boolean keeps the long encoded pictures out of the message if the test fails.
  expect((await photograph(1)) === whole).toBe(true);
  expect((await photograph(2)) === whole).toBe(true);

  const row = page.getByTestId('row').element();
  const [name, end] = row.children as unknown as [HTMLElement, HTMLElement];
  // The content is wider than the visible box, so the name was really shortened and didn't just
  // fit.
  expect(name.scrollWidth).toBeGreaterThan(name.clientWidth);
  // The neighbour must stay within the row. One pixel is allowed for rounding.
  expect(end.getBoundingClientRect().right).toBeLessThanOrEqual(row.getBoundingClientRect().right + 1);
});

test('no line ends within "Wi-Fi", in any spelling', async () => {
  // With an icon next to the text, the children are a list and not a single string, so the second
  // text takes the other path through `Typography`.
  const icon = <View />;
  // A width of 30 is too narrow for the word, so the browser would use any chance to break it.
  renderView(
    <View style={{ width: 30 }}>
      <Typography>Wi-Fi</Typography>
      <Typography>NO WI-FI{icon}</Typography>
    </View>,
  );
  for (const word of ['Wi-Fi', 'WI-FI']) {
    const run = page.getByText(word, { exact: true });
    await expect.element(run).toBeVisible();
    // An inline element has one rectangle per line, so a single one means that the word wasn't
    // broken.
    expect(run.element().getClientRects()).toHaveLength(1);
  }
});

test('a letter with countless accents doesn’t keep the app busy, because any user can write one', async () => {
  renderView(<Typography testID="comment">{`a${'\u0301'.repeat(200_000)}`}</Typography>);
  await expect.element(page.getByTestId('comment')).toBeVisible();
  // Of the 200,001 characters 5,000 remain, the letter and 4,999 accents, followed by the
  // ellipsis.
  expect(page.getByTestId('comment').element().textContent).toMatch(/^a\u0301{4999}…$/);
});

test("letters are closer together than the font's own spacing, but words are not", async () => {
  // Overrides both spacings, which gives the widths to compare with.
  const asInFont = { letterSpacing: 0, wordSpacing: 0 } as object;
  const draw = (text: string, style?: object) => (
    <Typography testID={style ? `${text} as in the font` : text} alignSelf="flex-start" style={style}>
      {text}
    </Typography>
  );
  renderView(
    <View>
      {draw('nnn')}
      {draw('n n')}
      {draw('nnn', asInFont)}
      {draw('n n', asInFont)}
    </View>,
  );
  // Waits for the last of the four texts, so that all of them exist when they are measured.
  await expect.element(page.getByTestId('n n as in the font')).toBeVisible();
  const measure = (id: string) => page.getByTestId(id).element().getBoundingClientRect().width;
  const getWidthReduction = (text: string) => measure(`${text} as in the font`) - measure(text);
  // Three letters lose 0.04 em each, which is 2.04 pixels at a font size of 17. With a space in
  // the middle only 0.68 pixels may be missing, so the extra word spacing has to give back the
  // other 1.36.
  expect(getWidthReduction('nnn')).toBeCloseTo(3 * 0.04 * 17, 1);
  // The reduced letter spacing also applies after the last letter.
  expect(getWidthReduction('n n')).toBeCloseTo(0.04 * 17, 1);
});

function AccessibleName() {
  const getAccessibleName = useAccessibilityNames();
  return <Typography style={{ textTransform: 'capitalize' }}>{getAccessibleName('close')}</Typography>;
}

// Languages without texts show the English texts. French outside Canada is one of them.
test.each([
  ['en-US', 'Close', 'capitalize'],
  ['fr-CA', 'Fermer', 'none'],
  ['fr-FR', 'Close', 'capitalize'],
  ['de-DE', 'Close', 'capitalize'],
])(
  'in a browser set to %s, a control is called "%s", with the text transform "%s"',
  async (tag, name, textTransform) => {
    const language = vi.spyOn(navigator, 'language', 'get').mockReturnValue(tag);
    // Changing the mocked value alone notifies nobody, so the service is told to look at the
    // language again.
    localeService.checkLanguageChange();
    // The real language must be back before the service checks again. The wait is needed because
    // the texts change later, and the next test would otherwise start in the wrong language.
    onTestFinished(async () => {
      language.mockRestore();
      localeService.checkLanguageChange();
      await vi.waitFor(() => expect(i18n.language).toBe('en'));
    });
    renderView(<AccessibleName />);
    // For Canadian French `Typography` capitalises the text itself and turns the transform off,
    // since the browser would capitalise every word. In the other cases the browser does the work
    // and the transform stays.
    await expect.element(page.getByText(name)).toHaveStyle({ textTransform });
  },
);
