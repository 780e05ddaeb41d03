import { Dimensions, type ViewInstance } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { watchVisibility } from './watchVisibility.ts';

const finger = vi.hoisted(() => ({ touch: () => {} }));
vi.mock('@/platform/gestures', () => ({
  watchTouches(onTouch: () => void) {
    finger.touch = onTouch;
    return () => {
      finger.touch = () => {};
    };
  },
}));

const HEIGHT = 800;

/** A page with a card and with a video that plays while all of it is visible. Both are 200 points high. */
function openPage() {
  vi.useFakeTimers();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: HEIGHT, scale: 1, fontScale: 1 });
  let scrolled = 0;
  const createViewAt = (top: number) =>
    ({
      getBoundingClientRect: () => ({ top: top - scrolled, bottom: top - scrolled + 200 }),
    }) as ViewInstance;
  const shown: string[] = [];
  const recordVisibility = (name: string) => (isInWindow: boolean) =>
    void shown.push(`${name} ${isInWindow ? 'comes' : 'goes'}`);
  const stops = [
    watchVisibility(createViewAt(100), recordVisibility('card')),
    watchVisibility(createViewAt(700), recordVisibility('film'), true),
  ];
  onTestFinished(() => {
    for (const stop of stops) stop();
    expect(vi.getTimerCount()).toBe(0);
    vi.useRealTimers();
  });
  return {
    takeShown: () => shown.splice(0),
    scrollTo(y: number) {
      scrolled = y;
    },
  };
}

test('visibility is updated at once after a touch, and while the page continues to scroll', () => {
  const page = openPage();
  expect(page.takeShown()).toEqual(['card comes', 'film goes']);
  vi.advanceTimersByTime(600_000);
  finger.touch();
  vi.advanceTimersByTime(20_000);
  page.scrollTo(150);
  vi.advanceTimersByTime(100);
  expect(page.takeShown()).toEqual(['film comes']);
  for (let y = 150; y <= 310; y += 10) {
    page.scrollTo(y);
    vi.advanceTimersByTime(1000);
  }
  expect(page.takeShown()).toEqual(['card goes']);
});

test('while nothing moves, the checks are so rare that the phone can sleep', () => {
  const page = openPage();
  vi.advanceTimersByTime(60_000);
  let wakes = 0;
  for (const end = Date.now() + 60_000; Date.now() < end; wakes += 1) vi.advanceTimersToNextTimer();
  expect(wakes).toBeLessThan(3);
  // Move the page without a touch, as if a card above had grown.
  page.scrollTo(-900);
  page.takeShown();
  vi.advanceTimersByTime(60_000);
  expect(page.takeShown()).toEqual(['card goes']);
});
