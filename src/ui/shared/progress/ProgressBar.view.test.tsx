import { useState } from 'react';
import { View } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startMouseDrag } from '@/testing/finger';
import { renderView } from '@/testing/renderView';
import { disableAnimations } from '@/testing/stillPage';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { ProgressBar, type ProgressBarProps } from './ProgressBar';
import { SlideButton } from './SlideButton';
import { useAutoPress } from './useAutoPress';

afterEach(() => vi.useRealTimers());

/** Filled part of each segment, in percent. */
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
])('with %o, the segments are filled by %j percent', async (props, fills) => {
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

test('the bar advances while the time is running, and doesn’t count a pause', async () => {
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

const countdown: { fill?: ReturnType<typeof useAutoPress>; end?: () => void } = {};

function Countdown() {
  const [isRunning, setIsRunning] = useState(true);
  countdown.end = () => setIsRunning(false);
  countdown.fill = useAutoPress({ durationMs: 60_000, isRunning, onFull: () => undefined });
  return null;
}

test('the fill of a button shows the remaining time, even with reduced motion', async () => {
  disableAnimations();
  renderView(<Countdown />);
  await expect.poll(() => countdown.fill?.value).toBeGreaterThan(0);
  expect(countdown.fill?.value).toBeLessThan(100);
});

test('a button whose countdown ends early no longer shows it', async () => {
  renderView(<Countdown />);
  await expect.poll(() => countdown.fill?.value).toBeGreaterThan(0);
  countdown.end?.();
  await expect.poll(() => countdown.fill?.value).toBe(0);
});

test('a slide button only reacts if the finger is lifted at the other end, not if the touch is cancelled', async () => {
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
  const slide = async (distance: number) => {
    const finger = await startMouseDrag(button);
    await finger.moveTo(5);
    // Move the finger out of the view first, because browsers skip that movement.
    await finger.moveTo(5, 30);
    await finger.moveTo(distance, 30);
    return finger;
  };
  const canceledDrag = await slide(170);
  button.dispatchEvent(new PointerEvent('pointercancel', { pointerId: 1, bubbles: true }));
  await expect.poll(() => calls).toEqual(['back']);
  await canceledDrag.lift();
  await (await slide(100)).lift();
  await (await slide(170)).lift();
  await expect.poll(() => calls).toEqual(['back', 'back', 'over']);
});
