import { useState } from 'react';
import { View } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { awaitStableValue } from '@/testing/waitUntil';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import ScrollSelector from './ScrollSelector';

const titles = ['Rare', 'Medium Rare', 'Medium', 'Well Done', 'BBQ Tender'];
const onSelect = vi.fn();

function Owner({ names = titles, first = 2, isDeaf = false }) {
  const [index, setIndex] = useState(first);
  return (
    <ScrollSelector
      tabs={names.map((title) => ({ id: title, title }))}
      selectedIndex={index}
      onTabSelection={(next) => {
        onSelect(next);
        if (!isDeaf) setIndex(next);
      }}
      accessibilityLabel="Doneness"
    />
  );
}

const selector = () => page.getByRole('slider', { name: 'Doneness' }).element() as HTMLElement;
const middleOf = (element: Element) => {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
};
/** Waits until nothing moves, then checks whether the tab is in the middle. */
const isInMiddle = async (title: string) => {
  const tab = page.getByText(title, { exact: true }).element();
  return Math.abs(await awaitStableValue(() => Math.round(middleOf(tab) - middleOf(selector())))) <= 1;
};

async function open(view: React.ReactNode) {
  onSelect.mockClear();
  renderView(view);
  await expect.poll(() => page.getByRole('slider').query()).not.toBeNull();
  await isInMiddle(titles[0] ?? '');
}

async function drag(...offsets: number[]) {
  const finger = await startMouseDrag(selector());
  for (const offset of offsets) await finger.moveTo(offset);
  // Let the finger rest briefly before it is lifted. Otherwise this would be a flick.
  await wait(120);
  await finger.lift();
}

test('the selected tab is in the middle, also after a key has selected another one', async () => {
  await open(<Owner />);
  await expect.poll(() => isInMiddle('Medium')).toBe(true);
  selector().focus();
  await userEvent.keyboard('{End}');
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
  expect(onSelect.mock.calls).toEqual([[4]]);
});

test('a key counts even if the tabs haven’t been measured yet', async () => {
  onSelect.mockClear();
  // Simulates a slow phone that measures the tabs late.
  const measure = vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(0);
  renderView(<Owner />);
  await expect.poll(() => page.getByRole('slider').query()).not.toBeNull();
  selector().focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(onSelect.mock.calls).toEqual([[3]]);
  measure.mockRestore();
});

test('a drag reports each tab that it reaches, and stops at the last one', async () => {
  await open(<Owner />);
  // Drag the row less than halfway to the next tab.
  await drag(-10, -30);
  expect(onSelect).not.toHaveBeenCalled();
  await expect.poll(() => isInMiddle('Medium')).toBe(true);
  await drag(-10, -60, -120, -180, -240);
  expect(onSelect.mock.calls).toEqual([[3], [4]]);
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
});

test('a flick moves by one tab, and never beyond the ends', async () => {
  await open(<Owner first={3} />);
  // Stop the clock. On a busy machine, the finger would otherwise count as resting before it is lifted.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  await (await startMouseDrag(selector())).flick(-40);
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
  await (await startMouseDrag(selector())).flick(-40);
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
  await (await startMouseDrag(selector())).flick(40);
  await expect.poll(() => isInMiddle('Well Done')).toBe(true);
  expect(onSelect.mock.calls).toEqual([[4], [3]]);
});

test('a press selects a tab, and pressing the selected tab isn’t reported', async () => {
  await open(<Owner />);
  await page.getByText('Medium', { exact: true }).click();
  await page.getByText('Medium Rare').click();
  await expect.poll(() => isInMiddle('Medium Rare')).toBe(true);
  expect(onSelect.mock.calls).toEqual([[1]]);
});

test('if the parent ignores a selected tab, the user can select it again', async () => {
  await open(<Owner isDeaf={true} />);
  await page.getByText('Medium Rare').click();
  await page.getByText('Medium Rare').click();
  await expect.poll(() => isInMiddle('Medium')).toBe(true);
  expect(onSelect.mock.calls).toEqual([[1], [1]]);
});

test('a single tab follows a drag only a little, and then returns', async () => {
  await open(<Owner names={['Rare']} first={0} />);
  const finger = await startMouseDrag(selector());
  await finger.moveTo(-10);
  await finger.moveTo(-100);
  const pulled = middleOf(page.getByText('Rare').element()) - middleOf(selector());
  expect(pulled).toBeLessThan(-35);
  expect(pulled).toBeGreaterThan(-45);
  await finger.lift();
  await expect.poll(() => isInMiddle('Rare')).toBe(true);
  expect(onSelect).not.toHaveBeenCalled();
});

test('in a drawer, a sideways drag moves the tabs, and a downward drag moves the drawer', async () => {
  const onClose = vi.fn();
  await open(
    <OverlayHost>
      <Drawer isOpen={true} onClose={onClose}>
        <View style={{ height: 300, justifyContent: 'center' }}>
          <Owner />
        </View>
      </Drawer>
    </OverlayHost>,
  );
  const top = () => selector().getBoundingClientRect().top;
  const risen = await awaitStableValue(top);
  await drag(-10, -50, -90);
  expect(onSelect.mock.calls).toEqual([[3]]);
  expect(await awaitStableValue(top)).toBe(risen);
  const finger = await startMouseDrag(selector());
  for (const offset of [20, 80, 160, 240]) await finger.moveTo(0, offset);
  await finger.lift();
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
  expect(onSelect).toHaveBeenCalledTimes(1);
});
