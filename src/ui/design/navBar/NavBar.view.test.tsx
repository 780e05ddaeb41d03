/*
 * Renders the bar in a browser and checks it as a user meets it: buttons are found by their
 * accessible names, and layout is checked by measured rectangles. Only the first test has a
 * navigator. The others show the bar alone, so leaving the screen depends on the handler they
 * pass.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderView } from '@/testing/renderView';
import { setTextSize } from '@/testing/textSize';
import { NAV_BAR_HEIGHT, NavBar, type NavBarProps } from './NavBar';

const Stack = createNativeStackNavigator();
const Probe = () => <NavBar title="Probe" leftComponent="backButton" />;

test('the back button returns to the previous screen', async () => {
  // Starts with two routes in the history, because going back needs a screen below the current
  // one.
  renderView(
    <NavigationContainer initialState={{ routes: [{ name: 'Hub' }, { name: 'Probe' }] }}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="Hub">{() => <Text>All probes</Text>}</Stack.Screen>
        <Stack.Screen name="Probe" component={Probe} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  // Proves that the upper route is showing before the button is pressed.
  await expect.element(page.getByRole('heading', { name: 'Probe' })).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.element(page.getByText('All probes')).toBeVisible();
});

test('in a dialog, the close button calls the handler of the dialog', async () => {
  const hide = vi.fn();
  renderView(<NavBar leftComponent="closeButtonAlt" onBackButtonPress={hide} />);
  await page.getByRole('button', { name: 'Close' }).click();
  expect(hide).toHaveBeenCalledOnce();
});

test('only the first two buttons of a list are shown, and an icon replaces the text', async () => {
  const share = vi.fn();
  renderView(
    <NavBar
      rightComponent={[
        { icon: 'share', accessibilityLabel: 'Share', text: 'Hidden', onPress: share },
        { text: 'Edit', onPress: vi.fn() },
        { text: 'Third', onPress: vi.fn() },
      ]}
    />,
  );
  await page.getByRole('button', { name: 'Share' }).click();
  expect(share).toHaveBeenCalledOnce();
  // A count of two shows that the third entry is dropped.
  expect(page.getByRole('button').elements()).toHaveLength(2);
  await expect.element(page.getByText('Hidden')).not.toBeInTheDocument();
});

const share = { icon: 'share', accessibilityLabel: 'Share', onPress: vi.fn() } as const;

test.each<[string, NavBarProps]>([
  ['a back button', { leftComponent: 'backButton' }],
  ['a button on the right', { rightComponent: share }],
  ['both', { leftComponent: 'backButton', rightComponent: share }],
])('a title beside %s is centred', async (_, parts) => {
  renderView(<NavBar title="Appliances" {...parts} />);
  const title = page.getByText('Appliances');
  await expect.element(title).toBeVisible();
  const { left, right } = title.element().getBoundingClientRect();
  // Half of this sum is the distance between the centres of title and window. In a window of 400,
  // edges at 150 and 252 give 2 / 2 = 1, which passes.
  expect(Math.abs(left + right - window.innerWidth) / 2).toBeLessThan(2);
});

test.each([1, 2])('the buttons are in the same place at every text size: %i', async (size) => {
  setTextSize(size);
  const parts: NavBarProps = {
    leftComponent: 'closeButton',
    onBackButtonPress: vi.fn(),
    rightComponent: share,
  };
  // Without a border, the whole minimum height is left for the buttons. A border of 0.5 would take
  // space from it and could move their centre.
  renderView(<NavBar title="Appliances" hasBorderBottom={false} {...parts} />);
  for (const name of ['Close', 'Share']) {
    const button = page.getByRole('button', { name });
    await expect.element(button).toBeVisible();
    const { top, bottom } = button.element().getBoundingClientRect();
    // The expected centre is 62 / 2 = 31, measured from the top of the window. An exact match
    // needs a top inset of 0, since the bar adds that inset as padding.
    expect((top + bottom) / 2).toBe(NAV_BAR_HEIGHT / 2);
  }
});
