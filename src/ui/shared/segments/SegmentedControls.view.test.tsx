/*
 * Renders the control at a fixed width, operates it by mouse, key or parent state, and compares
 * the rounded left edge and width of the pill with numbers that follow from the layout. The gap is
 * 4, so three options in 300 are (300 - 4 × 4) / 3 = 94.67 wide and start at 4, 102.67 and 201.33.
 * A collapsed pill is 96 wide and ends at the right, so it starts at 204. Expected positions are
 * polled where real animations need time, while the test of the closing delays advances fake
 * timers instead.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { type Locator, page, userEvent } from 'vitest/browser';
import { startMouseDrag } from '@/testing/finger';
import { holdTimers } from '@/testing/holdTimers';
import { renderView } from '@/testing/renderView';
import { awaitStillPage } from '@/testing/stillPage';
import { enlargeTexts, findBrokenWords, setTextSize } from '@/testing/textSize';
import { nextFrame, waitUntil } from '@/testing/waitUntil';
import SegmentedControls, { type SegmentedControlsProps } from './SegmentedControls';

/**
 * The given props come last, so a test can replace the three default options. The returned mocks
 * record the calls of the control.
 */
function renderControl(props: SegmentedControlsProps, width = 300) {
  const handlers = { onChange: vi.fn(), onOpen: vi.fn(), onClose: vi.fn() };
  renderView(
    <View style={{ width }}>
      <SegmentedControls options={['Lent', 'Moyen', 'Vite']} {...handlers} {...props} />
    </View>,
  );
  return handlers;
}

const option = (name: string) => page.getByRole('radio', { name });
/**
 * Returns the left edge and the width. They are rounded because thirds of the row are not whole
 * pixels: 94.67 becomes 95.
 */
const place = (view: Element) => {
  const { left, width } = view.getBoundingClientRect();
  return [Math.round(left), Math.round(width)];
};
/**
 * While the control is collapsed, its radio group is hidden from accessibility queries, hence
 * `includeHidden`. The parent of the group is the strip.
 */
const strip = () => page.getByRole('radiogroup', { includeHidden: true }).element().parentElement as Element;
/**
 * Relies on the pill being the first child of the strip, before the radio group.
 */
const pill = () => place(strip().firstElementChild as Element);
afterEach(() => void vi.useRealTimers());

test('a tap or a key selects an option, and selecting it again changes nothing', async () => {
  const { onChange } = renderControl({ options: ['°F', '°C'] }, 200);
  await expect.poll(pill).toEqual([4, 94]);
  await option('°C').click();
  await expect.poll(pill).toEqual([102, 94]);
  // The option is already selected, so no second call may follow. This click is synchronous, which
  // allows the check right after it.
  (option('°C').element() as HTMLElement).click();
  expect(onChange.mock.calls).toEqual([[1]]);
  (option('°F').element() as HTMLElement).focus();
  await userEvent.keyboard(' ');
  await expect.poll(pill).toEqual([4, 94]);
  expect(onChange.mock.calls).toEqual([[1], [0]]);
});

// Each row holds the disabled state, the expected calls of onChange and the option that is checked
// at the end.
test.each([
  [false, [[1], [2]], 'Vite'],
  [true, [], 'Lent'],
])(
  'a drag selects one option after the other, unless the control is disabled (%s)',
  async (disabled, expectedCalls, end) => {
    // 500 ms is also the delay after which the end of a drag collapses a collapsible control. This
    // one is not collapsible, so onClose must stay unused.
    const release = holdTimers(500);
    const { onChange, onClose } = renderControl({ disabled });
    await expect.poll(pill).toEqual([4, 95]);
    const finger = await startMouseDrag(page.getByTestId('dragArea').element());
    await finger.moveTo(5);
    // The pill starts at 4 and an option takes up 100, so 20 gives 24 and stays at index 0, 110
    // gives 114 and index 1, and 210 gives 214 and index 2. 400 is beyond the row and is limited
    // to index 2. Two moves within one option cause only one call.
    for (const x of [10, 20, 110, 120, 210, 400]) await finger.moveTo(x);
    await finger.lift();
    expect(onChange.mock.calls).toEqual(expectedCalls);
    release();
    expect(onClose).not.toHaveBeenCalled();
    await expect.element(option(end)).toBeChecked();
  },
);

test('the collapsed control opens for a while, and closes sooner after a choice', async () => {
  const { onChange, onOpen, onClose } = renderControl({ collapsible: true, selectedIndex: 1 });
  // Wait for the layout before the timers are replaced, because it needs them.
  await expect.poll(() => place(strip())).toEqual([0, 300]);
  expect(pill()).toEqual([204, 96]);
  const open = page.getByRole('button', { name: 'Moyen' });
  // Click synchronously: the test library's own click would advance the timers.
  const press = async (button: Locator) => {
    await nextFrame();
    (button.element() as HTMLElement).click();
  };

  // Also replace the timers that animations use in tests.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  // The second press comes while the row is opening and must be ignored, so onOpen is called once.
  await press(open);
  await press(open);
  expect(onOpen).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(400);
  // The control is still opening, so the other options can't be pressed yet.
  expect(option('Vite').query()).toBeNull();
  // Now 600 ms have passed, more than the 500 ms of the opening animation, whose end makes the
  // options available.
  vi.advanceTimersByTime(200);
  await waitUntil(() => option('Vite').query());
  expect(pill()).toEqual([103, 95]);
  // 400 + 200 + 4399 = 4999 ms since the press, 1 ms before the control collapses by itself.
  vi.advanceTimersByTime(4399);
  expect(onClose).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onClose).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(600);
  await waitUntil(() => open.query());
  expect(pill()).toEqual([204, 96]);

  await press(open);
  vi.advanceTimersByTime(600);
  await waitUntil(() => option('Vite').query());
  await press(option('Vite'));
  expect(onChange.mock.calls).toEqual([[2]]);
  // The choice replaces the pending delay of 5000 ms with one of 500 ms.
  vi.advanceTimersByTime(499);
  expect(onClose).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(1);
  expect(onClose).toHaveBeenCalledTimes(2);
  await waitUntil(() => page.getByRole('button', { name: 'Vite' }).query());
  // Long enough for the replaced delay to run out. A third call would mean that it had not been
  // cancelled.
  vi.advanceTimersByTime(10_000);
  expect(onClose).toHaveBeenCalledTimes(2);
});

/**
 * Gives the tests access to the state of the mounted Owner. The functions do nothing until its
 * first render replaces them.
 */
const owner = { choose: (_index: number): void => undefined, resize: (_width: number): void => undefined };

function Owner() {
  const [index, setIndex] = useState(0);
  const [width, setWidth] = useState(300);
  Object.assign(owner, { choose: setIndex, resize: setWidth });
  return (
    <View style={{ width }}>
      <SegmentedControls
        collapsible={true}
        autoCollapse={false}
        options={['Lent', 'Moyen', 'Vite']}
        selectedIndex={index}
      />
    </View>
  );
}

test('the control opens at the option that its parent has selected meanwhile', async () => {
  renderView(<Owner />);
  await expect.poll(pill).toEqual([204, 96]);
  (page.getByRole('button', { name: 'Lent' }).element() as HTMLElement).click();
  // Comes before the opening has finished, so the running animation must turn to the new option.
  owner.choose(2);
  await expect.element(option('Vite')).toBeChecked();
  await expect.poll(pill).toEqual([201, 95]);
});

test('a control whose width changes while it is opening still opens', async () => {
  renderView(<Owner />);
  await expect.poll(() => place(strip())).toEqual([0, 300]);
  (page.getByRole('button', { name: 'Lent' }).element() as HTMLElement).click();
  // The new layout puts the pill back in its collapsed place, which cancels the animation, so the
  // opening has to start again. It ends with options (240 - 16) / 3 = 74.67 wide.
  owner.resize(240);
  await expect.element(option('Lent')).toBeVisible();
  await expect.poll(pill).toEqual([4, 75]);
});

test('without options there is an empty strip', async () => {
  renderControl({ options: [] });
  await expect.element(page.getByRole('radiogroup')).toBeInTheDocument();
  // Without options the width is 0 instead of a division by zero, and only the gap of 4 remains.
  await expect.poll(pill).toEqual([4, 0]);
});

test.each([
  ['four words', ['Élevé', 'Moyen', 'Bas', 'Arrêt']],
  ['two units', ['°F', '°C']],
])('with doubled text size, none of %s touches its edge or is broken', async (_, options) => {
  setTextSize(2);
  renderControl({ options, size: 'small' }, 296);
  await awaitStillPage();
  enlargeTexts(2);
  expect(findBrokenWords()).toEqual([]);
  for (const radio of page.getByRole('radio').elements()) {
    const text = document.createRange();
    // A range encloses the text itself, whereas the box of its element can be wider and would hide
    // how close the text is to the edge.
    text.selectNodeContents(radio.querySelector('[dir="auto"]') ?? radio);
    const [radioBox, textBox] = [radio, text].map((place) => place.getBoundingClientRect());
    expect(textBox?.left).toBeGreaterThanOrEqual((radioBox?.left ?? 0) + 4);
    expect(textBox?.right).toBeLessThanOrEqual((radioBox?.right ?? 0) - 4);
  }
});
