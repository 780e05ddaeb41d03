import { useState } from 'react';
import { View } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { wait } from '@/base/wait';
import { putFinger } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { settle } from '@/testing/waitUntil';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { OverlayHost } from '@/ui/design/controls/drawer/Overlay';
import ScrollSelector from './ScrollSelector';

const titles = ['Rare', 'Medium Rare', 'Medium', 'Well Done', 'BBQ Tender'];
const told = vi.fn();

function Owner({ names = titles, first = 2, isDeaf = false }) {
  const [index, setIndex] = useState(first);
  return (
    <ScrollSelector
      tabs={names.map((title) => ({ id: title, title }))}
      selectedIndex={index}
      onTabSelection={(next) => {
        told(next);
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
/** Once nothing moves. */
const isInMiddle = async (title: string) => {
  const tab = page.getByText(title, { exact: true }).element();
  return Math.abs(await settle(() => Math.round(middleOf(tab) - middleOf(selector())))) <= 1;
};

async function open(view: React.ReactNode) {
  told.mockClear();
  renderView(view);
  await expect.poll(() => page.getByRole('slider').query()).not.toBeNull();
  await isInMiddle(titles[0] ?? '');
}

async function drag(...ways: number[]) {
  const finger = await putFinger(selector());
  for (const way of ways) await finger.moveTo(way);
  // A person who rests before lifting the finger doesn't flick.
  await wait(120);
  await finger.lift();
}

test('the selected tab stands in the middle, also when its owner chooses another', async () => {
  await open(<Owner />);
  await expect.poll(() => isInMiddle('Medium')).toBe(true);
  selector().focus();
  await userEvent.keyboard('{End}');
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
  expect(told.mock.calls).toEqual([[4]]);
});

test('a key that is pressed before the tabs are measured counts', async () => {
  told.mockClear();
  // A slow phone measures them late.
  const measure = vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(0);
  renderView(<Owner />);
  await expect.poll(() => page.getByRole('slider').query()).not.toBeNull();
  selector().focus();
  await userEvent.keyboard('{ArrowRight}');
  expect(told.mock.calls).toEqual([[3]]);
  measure.mockRestore();
});

test('a drag tells each tab that it reaches, and comes to rest on the last', async () => {
  await open(<Owner />);
  // Not yet halfway.
  await drag(-10, -30);
  expect(told).not.toHaveBeenCalled();
  await expect.poll(() => isInMiddle('Medium')).toBe(true);
  await drag(-10, -60, -120, -180, -240);
  expect(told.mock.calls).toEqual([[3], [4]]);
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
});

test('a flick moves on by one, and never beyond the ends', async () => {
  await open(<Owner first={3} />);
  // On a busy machine the finger would rest before it is lifted.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  await (await putFinger(selector())).flick(-40);
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
  await (await putFinger(selector())).flick(-40);
  await expect.poll(() => isInMiddle('BBQ Tender')).toBe(true);
  await (await putFinger(selector())).flick(40);
  await expect.poll(() => isInMiddle('Well Done')).toBe(true);
  expect(told.mock.calls).toEqual([[4], [3]]);
});

test('a press chooses a tab, and the selected one says nothing', async () => {
  await open(<Owner />);
  await page.getByText('Medium', { exact: true }).click();
  await page.getByText('Medium Rare').click();
  await expect.poll(() => isInMiddle('Medium Rare')).toBe(true);
  expect(told.mock.calls).toEqual([[1]]);
});

test('an owner that doesn’t follow can be asked again', async () => {
  await open(<Owner isDeaf={true} />);
  await page.getByText('Medium Rare').click();
  await page.getByText('Medium Rare').click();
  await expect.poll(() => isInMiddle('Medium')).toBe(true);
  expect(told.mock.calls).toEqual([[1], [1]]);
});

test('one tab alone only stretches', async () => {
  await open(<Owner names={['Rare']} first={0} />);
  const finger = await putFinger(selector());
  await finger.moveTo(-10);
  await finger.moveTo(-100);
  const pulled = middleOf(page.getByText('Rare').element()) - middleOf(selector());
  expect(pulled).toBeLessThan(-35);
  expect(pulled).toBeGreaterThan(-45);
  await finger.lift();
  await expect.poll(() => isInMiddle('Rare')).toBe(true);
  expect(told).not.toHaveBeenCalled();
});

test('in a drawer it moves sideways, and the drawer goes down with a finger that does', async () => {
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
  const risen = await settle(top);
  await drag(-10, -50, -90);
  expect(told.mock.calls).toEqual([[3]]);
  expect(await settle(top)).toBe(risen);
  const finger = await putFinger(selector());
  for (const way of [20, 80, 160, 240]) await finger.moveTo(0, way);
  await finger.lift();
  await expect.poll(() => onClose.mock.calls.length).toBe(1);
  expect(told).toHaveBeenCalledTimes(1);
});
