/*
 * Drives the slider in a browser by mouse, touch, keyboard and clicks, and checks where the thumb
 * goes and what the parent is told. On a slider 340 px wide with four snap points, the 40 px thumb
 * has 300 px to travel, so the points lie at offsets 0, 100, 200 and 300. Offsets are read at once
 * during a drag, when the thumb follows the finger directly, but polled after a lift, press or
 * key, when a spring moves it.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { startMouseDrag, startTouchDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { Typography } from '@/ui/design/theme/Typography';
import { CustomSlider } from './CustomSlider';
import Slider, { type SliderProps } from './Slider';
import { SliderArea } from './SliderArea';

const labels = ['Bleu', 'Saignant', 'À point', 'Bien cuit'].map((text) => ({ text }));

/** Renders a slider. Returns a list of its callbacks and vibrations, in the order in which they happen. */
function renderSlider(props: Partial<SliderProps> = {}) {
  // Tests empty this array with `calls.length = 0` instead of replacing it, because the callbacks
  // keep pushing to the same one.
  const calls: string[] = [];
  vi.spyOn(navigator, 'vibrate').mockImplementation(() => !!calls.push('tick'));
  renderView(
    <View style={{ width: 340 }}>
      <Slider
        snapPoints={4}
        snapPointsText={labels}
        accessibilityLabel="Cuisson"
        onIndexChange={(index) => calls.push(`index ${index}`)}
        onSliderMove={(position) => calls.push(`move ${position}`)}
        {...props}
      />
    </View>,
  );
  return calls;
}

const thumb = () => page.getByTestId('thumb').element();
/**
 * Measures from the thumb's centre, because a dragged thumb is enlarged by 1.1 around it. At 250,
 * it is 44 px wide with its left edge at 248, and 248 + 22 - 20 is still 250.
 */
function getOffset() {
  const { left, width } = thumb().getBoundingClientRect();
  return Math.round(left + width / 2 - 20);
}

/**
 * Starts a drag on the thumb. The first movement only starts the gesture. The second one leaves the view, because
 * browsers skip that movement.
 */
async function startDrag() {
  const finger = await startMouseDrag(thumb());
  await finger.moveTo(SLOP);
  await finger.moveTo(SLOP, BESIDE);
  // Distances count from where the gesture began, 5 px beside the press: `moveTo(150)` puts the
  // finger at 155 and shifts the thumb by 150.
  return { ...finger, moveTo: (x: number) => finger.moveTo(SLOP + x, BESIDE) };
}
const SLOP = 5;
const BESIDE = 30;

test('the thumb follows the finger, vibrates at each snap point and stops at the nearest one', async () => {
  const calls = renderSlider({ selectedIndex: 1 });
  await expect.poll(getOffset).toBe(100);
  const finger = await startDrag();
  calls.length = 0;
  await finger.moveTo(150);
  expect(getOffset()).toBe(250);
  // Offset 250 is position 2.5. Coming from index 1, the thumb has passed 2 but not reached 3. The
  // move is reported at once, the index and the vibration only in an effect after the render.
  expect(calls).toEqual(['move 2.5', 'index 2', 'tick']);
  calls.length = 0;
  await finger.lift();
  expect(calls).toEqual(['move 3', 'index 3', 'tick']);
  await expect.poll(getOffset).toBe(300);
});

test('a drag that returns or leaves the track ends at the nearest snap point', async () => {
  const calls = renderSlider({ selectedIndex: 3 });
  await expect.poll(getOffset).toBe(300);
  let finger = await startDrag();
  await finger.moveTo(-50);
  await finger.lift();
  // Offset 250 is position 2.5 again, but coming from 3, the index stays 3 until the thumb reaches
  // 2. The lift rounds 2.5 up to 3, so no change is reported.
  expect(calls).not.toContain('tick');
  expect(calls.at(-1)).toBe('move 3');
  await expect.poll(getOffset).toBe(300);

  finger = await startDrag();
  await finger.moveTo(-290);
  await finger.moveTo(-400);
  // 300 - 400 would be left of the track. The slider skips such an offset and keeps the last valid
  // one, 300 - 290 = 10.
  expect(getOffset()).toBe(10);
  await finger.lift();
  await expect.poll(getOffset).toBe(0);
  expect(calls.slice(-3)).toEqual(['move 0', 'index 0', 'tick']);
});

test.each([false, true])('the thumb follows a quick drag, inside a SliderArea: %s', async (hasArea) => {
  const slider = <Slider snapPoints={4} selectedIndex={3} accessibilityLabel="Cuisson" />;
  renderView(<View style={{ width: 340 }}>{hasArea ? <SliderArea>{slider}</SliderArea> : slider}</View>);
  await expect.poll(getOffset).toBe(300);
  const finger = await startMouseDrag(thumb());
  for (const x of [-60, -120, -180, -240]) await finger.moveTo(x);
  await finger.lift();
  // The result is the same whether or not the first movement counts towards the distance: offset
  // 60 is position 0.6, offset 120 is 1.2, and both round to 1.
  await expect.poll(getOffset).toBe(100);
});

const ownerCallbacks = {
  setIndex: (_index: number): void => undefined,
  onIndexChange: vi.fn(),
  onSliderMove: vi.fn(),
};

/** A parent as most screens are. Passes the reported values back to the slider. */
function Owner() {
  const [selectedIndex, setSelectedIndex] = useState(0);
  const [position, setPosition] = useState(0);
  // Lets a test change the selected index from outside, as a parent would without any input on the
  // slider.
  ownerCallbacks.setIndex = setSelectedIndex;
  return (
    <View style={{ width: 340 }}>
      <Slider
        snapPoints={4}
        snapPointsText={labels}
        selectedIndex={selectedIndex}
        onIndexChange={(index) => {
          ownerCallbacks.onIndexChange(index);
          setSelectedIndex(index);
        }}
        onSliderMove={(next) => {
          ownerCallbacks.onSliderMove(next);
          // Renders the parent at every move, with new callbacks for the slider.
          setPosition(next);
        }}
      />
      <Typography testID="position">{position}</Typography>
    </View>
  );
}

test('a press on a tick or a label, a key and the parent can move the thumb', async () => {
  renderView(<Owner />);
  await page.getByText('À point').click();
  await expect.poll(getOffset).toBe(200);
  // The thumb now covers 200 to 240, so a click at 300 misses it. The 12 px track is centred in a
  // 40 px row and starts 14 px down, so 5 px down only a tick's enlarged press area can be hit.
  const { top } = thumb().getBoundingClientRect();
  // Click beside the last tick, where a finger may land.
  (document.elementFromPoint(300, top + 5) as HTMLElement).click();
  await expect.poll(getOffset).toBe(300);

  const slider = page.getByRole('slider').element() as HTMLElement;
  slider.focus();
  await userEvent.keyboard('{ArrowLeft}{Home}');
  await expect.poll(getOffset).toBe(0);
  expect(slider.getAttribute('aria-valuetext')).toBe('Bleu');

  ownerCallbacks.setIndex(1);
  await expect.poll(getOffset).toBe(100);
  // The last 1 comes from the parent itself: the slider reports that change back, too. Each value
  // appears once, because an index that the parent merely returns doesn't move the thumb again.
  expect(ownerCallbacks.onIndexChange.mock.calls.flat()).toEqual([2, 3, 2, 0, 1]);
  expect(ownerCallbacks.onSliderMove.mock.calls.flat()).toEqual([2, 3, 2, 0, 1]);
});

test('a render of the parent doesn’t interrupt a drag', async () => {
  renderView(<Owner />);
  const position = () => page.getByTestId('position').element().textContent;
  await expect.element(page.getByTestId('position')).toBeVisible();
  const finger = await startDrag();
  for (const distance of [50, 120, 210]) {
    await finger.moveTo(distance);
    await expect.poll(position).toBe(String(distance / 100));
  }
  await finger.lift();
  await expect.poll(position).toBe('2');
});

test('the thumb stays at its snap point when the width of the window changes', async () => {
  await page.viewport(390, 844);
  renderView(<Slider snapPoints={4} selectedIndex={1} accessibilityLabel="Cuisson" />);
  await expect.poll(getOffset).toBe(Math.round((390 - 40) / 3));
  await page
    .getByRole('slider')
    .element()
    .dispatchEvent(new KeyboardEvent('keydown', { key: 'End', bubbles: true }));
  await expect.poll(getOffset).toBe(350);
  await page.viewport(700, 844);
  // The selected index is still 1 here. The slider multiplies its own index, 3, by the new
  // distance: 3 * (700 - 40) / 3 = 660.
  await expect.poll(getOffset).toBe(660);
  await page.viewport(390, 844);
  await expect.poll(getOffset).toBe(350);
});

test('if the finger that touches a slider scrolls the page, the value doesn’t change', async () => {
  const onSlidingComplete = vi.fn();
  renderView(
    <ScrollView testID="page">
      <View style={{ height: 400 }} />
      <CustomSlider value={10} onSlidingComplete={onSlidingComplete} accessibilityLabel="Volume" />
      <View style={{ height: 2000 }} />
    </ScrollView>,
  );
  const slider = page.getByRole('slider');
  await expect.element(slider).toBeVisible();
  // Negative distances move the finger up, which scrolls the page down. The first step goes
  // further sideways than up, so only the later ones show a scroll.
  const finger = await startTouchDrag(slider.element());
  // Move the finger a little sideways, too: users rarely scroll exactly vertically.
  for (const [down, aside] of [
    [-3, 5],
    [-12, 7],
    [-40, 9],
    [-120, 10],
  ] as const)
    await finger.moveDown(down, aside);
  await finger.lift();
  // Proves that the touch really scrolled. Otherwise the unchanged value would say nothing.
  await expect.poll(() => page.getByTestId('page').element().scrollTop).toBeGreaterThan(50);
  await expect.element(slider).toHaveAttribute('aria-valuenow', '10');
  expect(onSlidingComplete).not.toHaveBeenCalled();
});
