/*
 * Renders the presets' navigation bar alone, with a test store and a navigation container, and
 * checks its title, its buttons and what they do. `openBar` fills in props for the plain list of
 * presets, and a test overrides those that its case needs. Presses are checked through the spies
 * that `openBar` returns. Saving is checked by replacing the modal portal and reading the props
 * that the bar hands to the save drawer.
 */
import { NavigationContainer } from '@react-navigation/native';
import { Provider } from 'react-redux';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { getNodes, hubState, steakDonenesses, steakNodes } from '../testing';
import { PresetsNavBar } from './PresetsNavBar';

type Props = Parameters<typeof PresetsNavBar>[0];
type SaveDrawer = DialogProps['SaveCookingSettingsDrawer'];

/**
 * Pairs each doneness with the node of its first child, which holds the cooking results. A
 * doneness without children would get the key '' here.
 */
const foods = steakDonenesses.map((donenessNode) => ({
  donenessNode,
  resultNode: steakNodes[donenessNode.children?.[0] ?? ''],
}));
/**
 * Wraps each food in a list of its own, because `multiPresetResults` takes a list. `rare` and
 * `medium` are therefore results with one food, and depend on the order of `steakDonenesses`.
 */
const [rare, medium] = foods.map((food) => [food]);
const selectedNodes = getNodes(['root|beef', 'root|beef|steak', 'root|beef|steak|Medium']);

/**
 * The texts and sounds of an alert come from the device state. The test of saving expects this
 * description and this clip in the favorite.
 */
const notificationCategories = [
  {
    notification_category: Category.REMOVE_FROM_HEAT,
    description: 'Take it off',
    audio_clips: ['probe_{probe_number}'],
  },
];

function openBar(props: Partial<Props>) {
  // New spies for each call, so that calls from one test can't count in another.
  const callbacks = { openSearch: vi.fn(), onSelectedTagPress: vi.fn() };
  const { store } = startTestStore({ state: { Device: { ...hubState.Device, notificationCategories } } });
  // `props` are spread last, so a test can replace a default or even a callback.
  renderView(
    <Provider store={store}>
      <NavigationContainer>
        <PresetsNavBar
          deviceId="hub"
          showSearch={false}
          showResults={false}
          selectedNodes={selectedNodes}
          presetsDeviceType="thermometer"
          multiPresetResults={[]}
          {...callbacks}
          {...props}
        />
      </NavigationContainer>
    </Provider>,
  );
  return callbacks;
}

/** Returns the names of the buttons that the user can press. */
const getButtons = () =>
  page
    .getByRole('button')
    .elements()
    .filter((button) => !button.closest('[inert]'))
    .map((button) => button.ariaLabel ?? button.textContent);

// Each row has the name of the view, the props that lead to it, the title and the complete list of
// buttons. "Save to Favorites" is expected for one food on the thermometer, but not for several
// foods or for the oven.
test.each<[string, Partial<Props>, string, string[]]>([
  ['the list of presets', {}, 'Presets', ['Close', 'Search']],
  ['the search', { showSearch: true }, 'Presets Search', ['Close']],
  [
    'one food',
    { showResults: true, multiPresetResults: medium },
    'Steak',
    ['Close', 'Steak', 'Save to Favorites'],
  ],
  ['several foods', { showResults: true, multiPresetResults: foods }, 'Steak', ['Close', 'Steak']],
  [
    'an oven’s food',
    { showResults: true, presetsDeviceType: 'toaf', resultNode: medium?.[0]?.resultNode },
    'Steak',
    ['Close', 'Steak'],
  ],
])('the bar shows the right title and buttons for %s', async (_view, props, title, buttons) => {
  openBar(props);
  // Without `exact`, the name "Presets" would also match the heading "Presets Search".
  await expect.element(page.getByRole('heading', { name: title, exact: true })).toBeVisible();
  // `getButtons` reads the page once and doesn't wait, so it is polled until the list fits. The
  // order of the buttons counts too.
  await expect.poll(getButtons).toEqual(buttons);
});

test('pressing a preset’s title shows the choices that led to it, which can be reverted', async () => {
  const { onSelectedTagPress } = openBar({ showResults: true, multiPresetResults: foods });
  // A locator is looked up again at each use. This one matches only while the title is collapsed,
  // so the second press below also proves that Escape has closed the choices.
  const title = page.getByRole('button', { name: 'Steak', expanded: false });
  await title.click();
  await expect.element(page.getByText('Multiple Doneness')).toBeInViewport();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('Multiple Doneness')).not.toBeInViewport();
  await title.click();
  await page.getByRole('button', { name: 'Beef' }).click();
  // The bar reports the path of the pressed choice, not its name. Reverting to it is left to the
  // parent.
  expect(onSelectedTagPress).toHaveBeenCalledExactlyOnceWith('root|beef');
  await expect.element(page.getByText('Beef')).not.toBeInViewport();
});

test('if all foods have the same doneness, it is shown as the last choice', async () => {
  // The same food twice gives two results with one doneness. With `foods`, whose donenesses
  // differ, the bar shows "Multiple Doneness" instead.
  openBar({ showResults: true, multiPresetResults: [...(rare ?? []), ...(rare ?? [])] });
  await page.getByRole('button', { name: 'Steak', expanded: false }).click();
  await expect.element(page.getByText('Medium')).toBeInViewport();
});

test('a preset is saved with its times, its alerts and the choices that led to it', async () => {
  // No drawer opens in this test. The spy records the call and returns a modal whose promise is
  // already resolved.
  const show = vi
    .spyOn(modalPortal, 'show')
    .mockReturnValue({ modalID: 1, promise: Promise.resolve({}) } as never);
  openBar({ showResults: true, multiPresetResults: medium });
  await page.getByRole('button', { name: 'Save to Favorites' }).click();
  // The portal gets the dialog's name first and its props second.
  const [name, drawer] = show.mock.lastCall as unknown as ['SaveCookingSettingsDrawer', SaveDrawer];
  expect(name).toBe('SaveCookingSettingsDrawer');
  expect(drawer.defaultName).toBe('Steak');
  expect(drawer.defaultIcon).toMatch(/\/ico_me_be_05\.png$/);
  // The total is the cooking time plus the rest: 1200 + 300 = 1500. The target of 145 appears
  // again as the condition of the alert. The description is a JSON string, with the choices in the
  // order of `selectedNodes`.
  expect(drawer.favoriteData).toEqual({
    target_temp: 145,
    estimated_cooking_time: 1200,
    rest_time: 300,
    total_time: 1500,
    cooking_time: 1200,
    description: '["category:Beef","cut:Steak","doneness:Medium"]',
    notifications: [
      {
        notification_id: expect.any(String),
        notification_category: Category.REMOVE_FROM_HEAT,
        condition: { internal_temp: { gte: 145 } },
        description: 'Take it off',
        // A favourite can be cooked with any probe, so the probe's number stays a placeholder.
        audio_clips: ['probe_{probe_number}'],
      },
    ],
  });
  // Plays the part of the drawer after a successful save. The bar must then offer to remove the
  // favorite, without being rendered anew by the test.
  drawer.onSaveSuccess('f1');
  await expect.element(page.getByRole('button', { name: 'Remove Favorite' })).toBeVisible();
});
