import { useState } from 'react';
import { View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { putFinger } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { askForLessMotion } from '@/testing/rest';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { ProgressBar, type ProgressBarProps } from './ProgressBar';
import { SlideButton } from './SlideButton';
import { useFillingButton } from './useFillingButton';

afterEach(() => vi.useRealTimers());

/** How much of each segment is filled, in percent. */
const getFills = () =>
  [...page.getByTestId('bar').element().querySelectorAll('*')]
    .filter((view) => getComputedStyle(view).overflow === 'hidden')
    .map((track) => {
      const { left, width } = track.getBoundingClientRect();
      const fill = track.firstElementChild?.getBoundingClientRect();
      return Math.round((((fill?.right ?? left) - left) / width) * 100);
    });

const Bar = (props: ProgressBarProps) => (
  <View testID="bar" style={{ width: 300 }}>
    <ProgressBar {...props} />
  </View>
);

test.each([
  [{ currentIndex: 1, currentProgress: 40 }, [100, 40, 0]],
  [{ currentIndex: 3, currentProgress: 1 }, [100, 100, 100]],
  [{ currentIndex: 0, currentProgress: 130 }, [100, 0, 0]],
  [{ currentIndex: 0, currentProgress: -5 }, [0, 0, 0]],
  [{ currentProgress: 50 }, [0, 0, 0]],
])('%o fills %j', async (props, fills) => {
  renderView(<Bar segments={[1, 2, 1]} {...props} />);
  await expect.poll(getFills).toEqual(fills);
});

function PausedCook() {
  const [isEnabled, setEnabled] = useState(true);
  return (
    <>
      <Bar segments={[1]} currentIndex={0} currentProgress={40} remainingTime={600} isEnabled={isEnabled} />
      <PressableOpacity
        accessibilityLabel="Pause"
        onPress={() => setEnabled(!isEnabled)}
        style={{ width: 44, height: 44 }}
      />
    </>
  );
}

test('the fill advances while the time runs, and a pause is not made up for', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] });
  renderView(<PausedCook />);
  const press = () => (page.getByRole('button').element() as HTMLElement).click();
  await vi.waitFor(() => expect(getFills()).toEqual([40]));
  await vi.advanceTimersByTimeAsync(200_000);
  await vi.waitFor(() => expect(getFills()).toEqual([55]));

  press();
  await vi.waitFor(() => expect(getFills()).toEqual([40]));
  await vi.advanceTimersByTimeAsync(3_600_000);
  press();
  await vi.advanceTimersByTimeAsync(2000);
  await vi.waitFor(() => expect(getFills()).toEqual([40]));
});

const countdown: { fill?: ReturnType<typeof useFillingButton>; end?: () => void } = {};

function Countdown() {
  const [isRunning, setIsRunning] = useState(true);
  countdown.end = () => setIsRunning(false);
  countdown.fill = useFillingButton({ durationMs: 60_000, isRunning, onFull: () => undefined });
  return null;
}

test('a button that will press itself tells how much time is left, also to those who want less motion', async () => {
  askForLessMotion();
  renderView(<Countdown />);
  await expect.poll(() => countdown.fill?.value).toBeGreaterThan(0);
  expect(countdown.fill?.value).toBeLessThan(100);
});

test('a button whose time has ended early shows no time any more', async () => {
  renderView(<Countdown />);
  await expect.poll(() => countdown.fill?.value).toBeGreaterThan(0);
  countdown.end?.();
  await expect.poll(() => countdown.fill?.value).toBe(0);
});

test('only a finger that lets go at the other end has slid, not one whose touch the phone takes away', async () => {
  const calls: string[] = [];
  const label = 'Skip';
  renderView(
    <View style={{ width: 200 }}>
      <SlideButton onSwipeSuccess={() => calls.push('over')} onSwipeFail={() => calls.push('back')}>
        {label}
      </SlideButton>
    </View>,
  );
  await expect.element(page.getByRole('slider')).toBeVisible();
  const button = page.getByRole('slider').element();
  const slide = async (way: number) => {
    const finger = await putFinger(button);
    await finger.moveTo(5);
    // Browsers skip the move in which the finger leaves the view.
    await finger.moveTo(5, 30);
    await finger.moveTo(way, 30);
    return finger;
  };
  const taken = await slide(170);
  button.dispatchEvent(new PointerEvent('pointercancel', { pointerId: 1, bubbles: true }));
  await expect.poll(() => calls).toEqual(['back']);
  await taken.lift();
  await (await slide(100)).lift();
  await (await slide(170)).lift();
  await expect.poll(() => calls).toEqual(['back', 'back', 'over']);
});
