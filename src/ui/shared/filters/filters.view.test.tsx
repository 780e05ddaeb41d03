/*
 * Tests the sort header, the filter drawer and the row of selected tags in a real browser. Small
 * parents keep the order or the selection, as a screen would, so a press travels through the
 * callback into the state and back into the props. Elements are found by role and displayed name,
 * which also checks what assistive technology gets.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { DialogStage } from '@/testing/DialogStage';
import { renderView } from '@/testing/renderView';
import { startTestStore } from '@/testing/testStore';
import { enlargeTexts, setTextSize } from '@/testing/textSize';
import { FilterDrawer } from './FilterDrawer';
import { SelectedTags } from './SelectedTags';
import { SortHeader } from './SortHeader';
import type { FilterTag } from './types';

// Load this module before the first test, so that a later import of it needn't wait.
await import('@/ui/design/legacy/drawer/DrawerPanel');

const button = (name: string) => page.getByRole('button', { name, exact: true });
const chip = (name: string) => page.getByRole('checkbox', { name, exact: true });

/**
 * Provides the name for the category id '3', so the tag '3' is displayed as "Thermometer".
 */
const openStage = () =>
  startTestStore({
    state: { Device: { categories: { 3: { category_id: '3', name: 'Thermometer' } } } },
  }).store;

const sortOptions = ['Newest', 'Oldest', 'Popular'].map((display) => ({ display, value: display }));

function SortedList({ onSort }: { onSort: (index: number) => void }) {
  const [index, setIndex] = useState(1);
  // Reports the index and also stores it, so the header's text and the wheel's start follow the
  // applied order.
  const sort = (next: number) => {
    onSort(next);
    setIndex(next);
  };
  const { display } = sortOptions[index] ?? {};
  return (
    <SortHeader
      title="12 RESULTS"
      actionText={display}
      selectedValue={index}
      {...{ sortOptions }}
      onSort={sort}
    />
  );
}
/**
 * Used both as the initial selection and as the disabled tags, so "Clear All" has nothing to clear
 * at first.
 */
const fixed = [{ section: 'diets', tag: 'Vegan' }];

function FilteredList({ onClearAll }: { onClearAll: () => void }) {
  const [tags, setTags] = useState<FilterTag<unknown>[]>(fixed);
  const toggle = (pressed: FilterTag<unknown>) =>
    setTags((now) => {
      // If removing the tag shortens the list, it was selected and is now gone. Otherwise it is
      // appended: "Vegan" becomes "Vegan", "3" after one press on '3', and "Vegan" again after the
      // next.
      const others = now.filter(({ tag }) => tag !== pressed.tag);
      return others.length < now.length ? others : [...now, pressed];
    });
  return (
    <View style={{ flex: 1 }}>
      <SelectedTags selectedTags={tags} onPressTag={toggle} />
      <FilterDrawer
        isOpen={true}
        selectedTags={tags}
        disabledTags={fixed}
        onPressTag={toggle}
        onClearAll={onClearAll}
        data={[
          { key: 'device_category_id', title: 'Appliance', tags: [{ name: '3' }] },
          { key: 'diets', title: 'Diets', tags: [{ name: 'Vegan' }] },
          { key: 'devices', title: 'Models', tags: [{ name: 'Old' }] },
        ]}
      />
    </View>
  );
}
test('a new order only counts when it is applied, and the wheel starts at the current order', async () => {
  const onSort = vi.fn();
  renderView(
    <DialogStage store={openStage()}>
      <SortedList onSort={onSort} />
    </DialogStage>,
  );
  const wheel = page.getByRole('slider', { name: 'Sort by' });
  await button('Oldest').click();
  await expect.element(wheel).toHaveAttribute('aria-valuetext', 'Oldest');
  (wheel.element() as HTMLElement).focus();
  // Moves the wheel from index 1 to index 0, without applying the choice.
  await userEvent.keyboard('{ArrowUp}');
  await expect.element(wheel).toHaveAttribute('aria-valuetext', 'Newest');
  await button('cancel').click();
  await expect.element(wheel).not.toBeInTheDocument();
  expect(onSort).not.toHaveBeenCalled();

  await button('Oldest').click();
  // The cancelled "Newest" is forgotten, because opening the dialog copies the current order to
  // the wheel again.
  await expect.element(wheel).toHaveAttribute('aria-valuetext', 'Oldest');
  await button('apply').click();
  // Applying an unchanged order still calls `onSort`, here with index 1.
  expect(onSort.mock.calls).toEqual([[1]]);
});

test('tags are selected in the drawer and removed in the row, by their displayed names', async () => {
  const onClearAll = vi.fn();
  renderView(
    <DialogStage store={openStage()}>
      <FilteredList onClearAll={onClearAll} />
    </DialogStage>,
  );
  await expect.element(chip('Vegan')).toBeChecked();
  await expect.element(chip('Vegan')).toBeDisabled();
  await expect.element(button('Clear All')).toBeDisabled();
  // The group with the key 'devices' is in the data but must not be drawn. Its title would appear
  // in capitals.
  expect(page.getByText('MODELS').elements()).toEqual([]);

  await chip('Thermometer').click();
  await expect.element(chip('Thermometer')).toBeChecked();
  // The callback is a mock that leaves the selection alone, so "Thermometer" is still selected for
  // the next steps.
  await button('Clear All').click();
  expect(onClearAll).toHaveBeenCalledOnce();
  // Find the tag in the row by its text: while the drawer is open, the page below it has no roles.
  await expect.element(page.getByText('Thermometer').first()).toBeInTheDocument();
  // Presses the tag in the drawer a second time. The one in the row is labelled "Thermometer,
  // remove", which an exact search doesn't match.
  await chip('Thermometer').click();
  await expect.element(button('Clear All')).toBeDisabled();
});

test('with large texts, the drawer’s title and its button don’t overlap on a small phone', async () => {
  await page.viewport(320, 640);
  setTextSize(2);
  // Searches the text in the document, which is "filters" in lower case: only the style shows it
  // in capitals.
  const boxOf = (text: string) => page.getByText(text, { exact: true }).element().getBoundingClientRect();
  renderView(
    <DialogStage store={openStage()}>
      <FilteredList onClearAll={vi.fn()} />
    </DialogStage>,
  );
  await expect.element(button('Clear All')).toBeVisible();
  enlargeTexts(2);
  // The distance from the title's bottom to the button's top is negative if they share a line.
  // Poll it, because the layout may change only after the texts have grown.
  await expect.poll(() => boxOf('Clear All').top - boxOf('filters').bottom).toBeGreaterThanOrEqual(0);
});
