/*
 * Tests how a user picks a doneness in a real browser page: in the temperature guide, in the
 * dialog that changes a cook's level, and by typing a temperature into the picker. The first two
 * are opened through `modalPortal` on a `DialogStage`, so `openScreen` has to run before anything
 * is shown. Each test then acts by visible names and checks what the callbacks receive.
 * Temperatures are passed on in Fahrenheit, whatever unit is displayed.
 */
import { View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { temperatureUnitSetting } from '@/state/settings/settings';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { DonenessPicker } from './DonenessPicker';

// The open dialogs and the unit setting live outside the rendered screen. Without this reset, the
// Celsius case would carry over into later tests, which look for texts such as '125°'.
afterEach(() => {
  dialogs.hideAll();
  temperatureUnitSetting.setAppValue('fahrenheit');
});

function openScreen(screen: React.ReactNode = <View />) {
  const { store } = startTestStore();
  renderView(<DialogStage store={store}>{screen}</DialogStage>);
}

const dialog = page.getByRole('dialog');
const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * Reads the attribute once, without retrying, so call it after an awaited expectation has shown
 * that the slider is up to date.
 */
const readLevel = (name: string) =>
  page.getByRole('slider', { name }).element().getAttribute('aria-valuetext');

// Beef's Medium is 145 °F, shown in Celsius as (145 − 32) × 5 / 9 = 62.8, rounded to 63. The
// expected callback value is 145 in both cases.
test.each([
  ['fahrenheit', '145°'],
  ['celsius', '63°'],
] as const)('the guide shows temperatures in %s and returns them in Fahrenheit', async (unit, shown) => {
  openScreen();
  temperatureUnitSetting.setAppValue(unit);
  const onSelect = vi.fn();
  modalPortal.show('TempGuideDrawer', { onSelect });
  // Open another food first: each food starts at its own level.
  await press('Veal');
  // The list must have gone before going back, or the next presses could hit a page that is still
  // changing.
  await expect.element(page.getByRole('button', { name: 'Veal' })).not.toBeInTheDocument();
  await press('Back');
  await press('Beef');
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible();
  expect(readLevel('Beef')).toBe('Medium');
  // Wait until the first food's page has faded out.
  await expect.poll(() => page.getByRole('button', { name: 'Next' }).elements()).toHaveLength(1);
  await press('Next');
  expect(onSelect).toHaveBeenCalledExactlyOnceWith({
    targetTemp: 145,
    removeTemp: 140,
    icon: 'ico_me_be_05',
    name: 'Beef',
    description: 'Medium',
  });
  await expect.element(dialog).not.toBeInTheDocument();
});

test('a food with one level is chosen at once', async () => {
  openScreen();
  const onSelect = vi.fn();
  modalPortal.show('TempGuideDrawer', { onSelect });
  await press('Poultry - Dark');
  // There is no press on 'Next' here: choosing the food is already the answer. With just one level
  // there is no doneness to name, so no `description` is expected.
  expect(onSelect).toHaveBeenCalledExactlyOnceWith({
    targetTemp: 180,
    icon: 'ico_pu_tu_05',
    name: 'Poultry - Dark',
  });
});

/**
 * The levels differ in their badges, so that moving from Rare to Medium makes 'USDA' appear. The
 * last one has no data and thus no temperature.
 */
const levels = [
  { name: 'Rare', data: { target_temp: 125 } },
  { name: 'Medium', data: { target_temp: 145, is_usda_approved: true, is_chef_pick: true } },
  { name: 'Well Done', data: { target_temp: 165, is_usda_approved: true } },
  { name: 'BBQ Tender' },
].map((level) => ({ node_id: level.name, ...level }));

test('another doneness is saved for one cook or for all', async () => {
  openScreen();
  const onSelectDoneness = vi.fn();
  const onRemoveSession = vi.fn();
  modalPortal.show('SelectDonenessModal', {
    donenessOptions: levels,
    initialSelectedIndex: 0,
    hasRemoveOption: true,
    applyAllText: 'Apply Changes To All Cooks',
    onSelectDoneness,
    onRemoveSession,
  });
  await expect.element(page.getByText('125°')).toBeVisible();
  await expect.element(page.getByText('USDA')).not.toBeInTheDocument();
  // The slider needs the focus for the arrow key to reach it. One step right goes from index 0
  // (125°) to index 1 (145°).
  page.getByRole('slider').element().focus();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(page.getByText('145°')).toBeVisible();
  await expect.element(page.getByText('USDA')).toBeVisible();
  await expect.element(page.getByText('Chef’s Pick').or(page.getByText("Chef's Pick"))).toBeVisible();
  await page.getByRole('checkbox').click();
  await press('Remove Session');
  expect(onRemoveSession).toHaveBeenCalledOnce();
  // The dialog stays open, because its parent first asks for confirmation.
  await expect.element(dialog).toBeVisible();
  await press('Save Changes');
  // The arguments are the index of the new level and whether the checkbox for all cooks was
  // ticked.
  expect(onSelectDoneness).toHaveBeenCalledExactlyOnceWith(1, true);
  await expect.element(dialog).not.toBeInTheDocument();
});

test('the middle level is selected if the cook’s level no longer exists', async () => {
  openScreen();
  const onSelectDoneness = vi.fn();
  // An index of -1 stands for a level that isn't among the options. Index 1 is expected in its
  // place, which is Medium with 145°. Neither `applyAllText` nor `hasRemoveOption` is given, so
  // the checkbox and the remove button must be absent, and the second argument is false.
  modalPortal.show('SelectDonenessModal', {
    donenessOptions: levels,
    initialSelectedIndex: -1,
    onSelectDoneness,
  });
  await expect.element(page.getByText('145°')).toBeVisible();
  await expect.element(page.getByRole('checkbox')).not.toBeInTheDocument();
  await expect.element(page.getByText('Remove Session')).not.toBeInTheDocument();
  await press('Save Changes');
  expect(onSelectDoneness).toHaveBeenCalledExactlyOnceWith(1, false);
});

test('the user can type a temperature between the levels if the picker allows it', async () => {
  const onCustomTemp = vi.fn();
  openScreen(
    <DonenessPicker
      donenessOptions={[{ name: 'Rare', temp: 125 }]}
      selectedDonenessIndex={0}
      onChangeDoneness={vi.fn()}
      hasCustomTemp={true}
      onCustomTemp={onCustomTemp}
      accessibilityLabel="Beef"
    />,
  );
  await press('125°');
  await expect.element(page.getByText(/isn’t part of our tested presets/)).toBeVisible();
  // Backspace turns 125 into 12, and the 0 makes it 120. That is below the picker's single level,
  // so the value can't have come from a preset.
  await userEvent.keyboard('{Backspace}0{Enter}');
  await expect.element(dialog).not.toBeInTheDocument();
  expect(onCustomTemp).toHaveBeenCalledExactlyOnceWith(120);
});
